/*
 * Turns a request into a key and a job for the planner. The job probes the file, refuses a search
 * whose stream is missing, then looks for pauses and afterwards for scenes, each only if wanted.
 * Both searches report seconds of the file, which are converted here into one percentage that runs
 * through both.
 */
import type { Arbeit, Fortschritt, Wunsch } from '../../../src/lib/arbeit.ts';
import type { Analyseoptionen, Schnittfunde } from '../../../src/lib/medien/typen.ts';
import { plane } from '../planer.ts';
import { probe } from '../probe.ts';
import { MIN_PAUSE, SCHWELLE_DB, stilleFinden } from './stille.ts';
import { EMPFINDLICHKEIT, szenenFinden } from './szenen.ts';

/**
 * Looks for the pauses and picture changes of a clip as one job in the background. Equal requests share
 * a run.
 */
export function schnittAnalyse(
  datei: string,
  optionen: Analyseoptionen,
  wunsch: Wunsch<Fortschritt>,
): Promise<Schnittfunde> {
  const { von, bis, pausen = true, szenen = false } = optionen;
  const { schwelleDb = SCHWELLE_DB, minPause = MIN_PAUSE, empfindlichkeit = EMPFINDLICHKEIT } = optionen;
  const suche = `${pausen ? 'p' : ''}${szenen ? 's' : ''}`;
  // Built from the values after their defaults are filled in, so leaving an option out and naming
  // its default share one run. Any option that changes the result must be part of it, or a caller
  // would get the findings of another request.
  const schluessel = [datei, von ?? '-', bis ?? '-', schwelleDb, minPause, suche, empfindlichkeit].join('|');

  const suchen = async ({ signal, melden }: Arbeit<Fortschritt>) => {
    const { duration: dauer, hasAudio, hasVideo } = await probe(datei);
    if (pausen && !hasAudio) throw new Error('Diese Datei hat keinen Ton, in dem sich Pausen finden ließen.');
    if (szenen && !hasVideo) throw new Error('Diese Datei hat kein Bild, in dem sich Szenen finden ließen.');

    // At least 1, so that an empty or reversed range never leads to a division by zero or a
    // negative share.
    const strecke = Math.max(1, (bis ?? dauer) - (von ?? 0));
    /** Turns positions in the file into a share of the bar, and says at once that the work begins. */
    const balken = (text: string, ab: number, laenge: number, hoechstens: number): Arbeit<number> => {
      melden({ text, prozent: ab });
      const position = (sekunde: number) => {
        // The searches begin up to a second before `von` and end after `bis`. For 5 to 9, second 4
        // counts as 0, second 7 as 0.5, and what lies beyond 9 is cut off by `hoechstens`.
        const getan = Math.max(0, sekunde - (von ?? 0)) / strecke;
        melden({ text, prozent: Math.min(hoechstens, ab + getan * laenge) });
      };
      return { signal, melden: position };
    };
    const bereich = { von, bis };
    const funde: Schnittfunde = { stille: [], szenen: [], dauer };
    if (pausen) {
      // Sound fills 5 to 50 and the picture 55 to 98; if only one is wanted, the bar skips the
      // other's part.
      const stand = balken('Ton wird durchgehört…', 5, 45, 50);
      funde.stille = await stilleFinden(datei, schwelleDb, minPause, stand, bereich);
    }
    if (szenen) {
      const stand = balken('Bild wird durchgesehen…', 55, 43, 98);
      funde.szenen = await szenenFinden(datei, empfindlichkeit, stand, bereich);
    }
    melden({ text: 'Fertig.', prozent: 100 });
    return funde;
  };
  return plane('gross', `auto:${schluessel}`, suchen, wunsch);
}
