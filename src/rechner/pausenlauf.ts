/*
 * Measures the loudness of a stretch of a file section by section, derives thresholds from the
 * levels and looks for pauses with them. The pauses are moved to file time and, if wanted and
 * words are stored, fitted to word boundaries. A stretch without measurable sound throws; one
 * whose loudness hardly varies gives no pauses but a reason.
 */
import type { Arbeit } from '../lib/arbeit.ts';
import type { Dateistelle } from '../lib/rechnen/tabelle.ts';
import { inDateizeit } from '../lib/sprache/abschnitt.ts';
import {
  anWortgrenzen,
  PAUSEN_VORGABE,
  type Pausenbefund,
  type Pausenwahl,
  pausenFinden,
  pausenSchwellen,
  pegelRahmen,
  STILLE_DB,
} from '../lib/sprache/pausen.ts';
import { RATE, tonLesen } from './ton.ts';
import { woerterImSpeicher } from './transkripte.ts';

/** Levels that are measured from one read: a minute of sound. */
const RAHMEN_JE_ABSCHNITT = 3000;

/** The levels of a range, read section by section, so that memory stays small for files of any length. */
async function pegelMessen(
  { datei, von, bis }: Dateistelle,
  rahmen: number,
  { signal, melden }: Arbeit,
): Promise<Float32Array> {
  const abschnitt = (RAHMEN_JE_ABSCHNITT * rahmen) / RATE;
  // The small deduction keeps a rounding error from adding an empty section: 120.00000001 s in
  // sections of 60 s stay 2, not 3.
  const anzahl = Math.max(1, Math.ceil((bis - von) / abschnitt - 1e-6));
  const pegel = new Float32Array(anzahl * RAHMEN_JE_ABSCHNITT).fill(STILLE_DB);
  let gemessen = 0;
  for (let i = 0; i < anzahl; i++) {
    signal.throwIfAborted();
    melden({ text: 'Hört sich die Aufnahme an…', prozent: 5 + (35 * i) / anzahl });
    const ab = von + i * abschnitt;
    const proben = await tonLesen({ datei, von: ab, bis: Math.min(bis, ab + abschnitt) });
    if (!proben) break;
    if (proben.length < rahmen) continue;
    // The cap keeps a surplus level from spilling into the next section, or past the array's end,
    // where set would throw.
    const werte = pegelRahmen(proben, rahmen).subarray(0, RAHMEN_JE_ABSCHNITT);
    pegel.set(werte, i * RAHMEN_JE_ABSCHNITT);
    // Counted from the section's start, so a skipped section before it stays as silence and later
    // levels keep their time.
    gemessen = i * RAHMEN_JE_ABSCHNITT + werte.length;
  }
  return pegel.subarray(0, gemessen);
}

/** Where nobody speaks in a range of a file, by its loudness; no pause cuts into a word that is known, if it may not. */
export async function pausenImClipLokal(
  stelle: Dateistelle,
  opt: Partial<Pausenwahl>,
  hilfe: Arbeit,
): Promise<Pausenbefund> {
  const wahl = { ...PAUSEN_VORGABE, ...opt };
  const rahmen = Math.max(1, Math.round(RATE * wahl.fenster));
  const pegel = await pegelMessen(stelle, rahmen, hilfe);
  if (pegel.length === 0) throw new Error('Hier hat die Datei keinen Ton, in dem sich Pausen finden ließen.');

  const schwellen = pausenSchwellen(pegel, wahl);
  if (schwellen.spanne < wahl.mindestSpanne) {
    const grund =
      `Zwischen leisesten und lautesten Stellen liegen nur ${schwellen.spanne.toFixed(1)} dB. In dieser Aufnahme ` +
      'gibt es keine Pausen, die sich vom Rest abheben — hier ist nichts wegzunehmen.';
    return { ...schwellen, pausen: [], wortquelle: null, grund };
  }
  hilfe.melden({ text: 'Sucht Pausen…', prozent: 45 });
  const { datei, von, bis } = stelle;
  // Takes the frame's length after rounding to whole samples, not wahl.fenster, or times would
  // drift over a long stretch.
  let pausen = pausenFinden(pegel, rahmen / RATE, schwellen, wahl).map((pause) => inDateizeit(pause, von));
  const gehoert = wahl.anWorten ? await woerterImSpeicher(datei, von, bis) : null;
  // An empty word list counts as no source, and the pauses stay as loudness gave them.
  const wortquelle = gehoert?.woerter.length ? gehoert.modell : null;
  if (gehoert && wortquelle) {
    hilfe.melden({ text: 'Legt die Schnitte an die Wortgrenzen…', prozent: 92 });
    pausen = anWortgrenzen(pausen, gehoert.woerter);
  }
  hilfe.melden({ text: 'Fertig.', prozent: 100 });
  return { ...schwellen, pausen, wortquelle };
}
