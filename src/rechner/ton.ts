import { velmo } from '../bruecke/zugang.ts';
import type { Dateistelle } from '../lib/rechnen/tabelle.ts';

/** Samples a second. */
export const RATE = 16_000;

/**
 * The sound of a range, mono, as far as it goes; null when the file has none at all. What can't be read must not pass
 * for silent: it fails.
 */
export async function tonLesen({ datei, von, bis }: Dateistelle): Promise<Float32Array<ArrayBuffer> | null> {
  if (!velmo) throw new Error('Hier lässt sich kein Ton lesen: Velmo selbst läuft nicht.');
  const ton = await velmo.pcm(datei, von, bis);
  if (ton) return new Float32Array(ton);
  if (!(await velmo.dateiStand(datei)))
    throw new Error(
      'Die Datei ist nicht mehr da. Schließ ihr Laufwerk an oder verknüpfe sie neu, dann versuch es noch einmal.',
    );
  const { hasAudio } = await velmo.probe(datei);
  if (hasAudio) throw new Error('Der Ton dieser Datei ließ sich nicht lesen. Spielt sie sich noch ab?');
  return null;
}
