import { velmo } from '../../bruecke/zugang.ts';
import { beatsWaehlen, type Takt } from '../../lib/ton/beats.ts';
import { einsatzKurve } from '../../lib/ton/einsatzkurve.ts';

/** Finds the beat in the sound of a file; fails with a sentence for the user. */
export async function beatsErkennen(pfad: string, dauer: number): Promise<Takt> {
  if (!velmo) throw new Error('Keine Verbindung zu FFmpeg.');
  const ton = await velmo.pcm(pfad, 0, Math.max(1, dauer));
  if (!ton) throw new Error('Der Ton ließ sich nicht lesen.');
  return beatsWaehlen(einsatzKurve(new Float32Array(ton)));
}
