import type { Lautheitsmessung } from '../../../src/lib/medien/typen.ts';
import { ausschnitt } from '../ausschnitt.ts';
import { runMitFortschritt } from '../lauf.ts';
import { probe } from '../probe.ts';
import { TONSPUR } from '../spuren.ts';

/** Loudness in LUFS at which nothing is left to hear. */
const STILLE = -70;
/** Seconds of sound that a value needs: 0.4 and a rest for odd sample rates. Less is reported as silence. */
const MESSBLOCK = 0.41;

/** Reads the final block of the filter's report; the running values before it use the same words. */
function messungLesen(bericht: string, sekunden: number): Lautheitsmessung {
  const beginn = bericht.lastIndexOf('Summary:');
  if (beginn < 0) throw new Error('Die Lautheit ließ sich nicht messen.');
  const wert = (name: string, einheit: string) => {
    const zahl = new RegExp(`\\b${name}:\\s*(-?[\\d.]+)\\s*${einheit}\\b`).exec(bericht.slice(beginn))?.[1];
    return zahl === undefined ? null : Number(zahl);
  };
  const lufs = wert('I', 'LUFS');
  const bereich = wert('LRA', 'LU');
  const spitze = wert('Peak', 'dBFS');
  const still = lufs !== null && lufs <= STILLE;
  const zuKurz = still && sekunden < MESSBLOCK && spitze !== null && spitze > STILLE;
  return { lufs: zuKurz ? null : lufs, stumm: still && !zuKurz, bereich, spitze };
}

/**
 * Loudness of a range after EBU R128, or null for a file without sound. A `von` of 0 is the start of the
 * file and a `bis` not above `von` its end.
 */
export async function lautheit(datei: string, von = 0, bis = 0): Promise<Lautheitsmessung | null> {
  let sekunden = 0;
  try {
    const { stderr } = await runMitFortschritt(
      [
        ...['-v', 'info', '-hide_banner'],
        ...(await ausschnitt(datei, { von, bis, mindestens: MESSBLOCK, nurTon: true })),
        ...['-map', `0:${TONSPUR}`],
        // Counted from the first sample, the time of the output is the length of the sound.
        ...['-af', 'asetpts=N/SR/TB,ebur128=peak=true:framelog=verbose', '-f', 'null', '-'],
      ],
      (stand) => {
        sekunden = stand;
      },
    );
    return messungLesen(stderr, sekunden);
  } catch (fehler) {
    if (!(await probe(datei)).hasAudio) return null;
    throw fehler;
  }
}
