import type { Linkart } from '../../../src/lib/link/typen.ts';
import type { Probeergebnis } from '../../../src/lib/medien/typen.ts';
import { fehlertext } from '../../ablage/fehlertext.ts';
import { nachsehen } from '../../dateien/nachsehen.ts';
import { durchzaehlen } from '../../medien/ffprobe.ts';
import { probe } from '../../medien/probe.ts';

const MINDESTENS_BYTES = 2048;
const GRUND_HOECHSTENS = 120;
/** Shorter lengths are too coarse to compare. */
const VERGLEICHBAR_AB = 3;
/** Part of the length that the file itself promises. The last frames may count a little short. */
const GANZ = 0.95;

/**
 * Checks a downloaded file, for a program that ends well proves no whole one. Fails with a sentence that says what is
 * wrong with it.
 */
export async function ergebnisPruefen(
  datei: string,
  art: Linkart,
  erwartet: number,
): Promise<Probeergebnis & { bytes: number }> {
  const stand = await nachsehen(datei);
  if (!stand) throw new Error('Die Datei ist nicht entstanden.');
  if (stand.size < MINDESTENS_BYTES) throw new Error(`Die Datei ist leer geblieben (${stand.size} Bytes).`);
  const gelesen = await probe(datei).catch((fehler) => {
    const grund = fehlertext(fehler).slice(0, GRUND_HOECHSTENS);
    throw new Error(`Die heruntergeladene Datei ist nicht lesbar: ${grund}`);
  });
  if (art === 'audio' && !gelesen.hasAudio) throw new Error('In der Datei ist keine Tonspur.');
  if (art === 'video' && !gelesen.hasVideo) throw new Error('In der Datei ist kein Bild.');
  if (!(gelesen.duration > 0)) throw new Error('Die Datei hat keine Laufzeit.');

  if (erwartet > VERGLEICHBAR_AB && gelesen.duration < erwartet / 2)
    throw unvollstaendig(gelesen.duration, erwartet);
  // A file that tells its length at its beginning still tells it when the end is missing.
  const wirklich = (await durchzaehlen(datei)).dauer;
  if (gelesen.duration > VERGLEICHBAR_AB && wirklich < gelesen.duration * GANZ)
    throw unvollstaendig(wirklich, gelesen.duration);
  return { ...gelesen, bytes: stand.size };
}

const unvollstaendig = (dauer: number, erwartet: number) =>
  new Error(
    `Die Datei ist nur ${dauer.toFixed(1)} s lang, erwartet waren etwa ${erwartet.toFixed(0)} s – der Download ist unvollständig.`,
  );
