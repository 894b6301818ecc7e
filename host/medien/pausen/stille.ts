import type { Wunsch } from '../../../src/lib/arbeit.ts';
import type { Pausenfund } from '../../../src/lib/medien/typen.ts';
import { aufMillisekunden } from '../../../src/lib/medien/zeit.ts';
import { ausschnitt } from '../ausschnitt.ts';
import { befund } from '../befund.ts';
import { IM_TAKT, TONSPUR } from '../spuren.ts';
import { type Dateibereich, laufen, mitRand } from './durchgang.ts';

/** Level in dB below which sound counts as a pause. */
export const SCHWELLE_DB = -30;
/** Shortest pause in seconds. */
export const MIN_PAUSE = 0.35;

/** How far the last sample may lie behind the reported end; reports have six digits. */
const ENDE_TOLERANZ = 0.05;

/**
 * The pauses of a file, also before its sound begins and after it ends. The picture isn't
 * decoded. Reports the second of the file that it has reached. Fails without sound.
 */
export async function stilleFinden(
  datei: string,
  schwelleDb: number = SCHWELLE_DB,
  minPause: number = MIN_PAUSE,
  { signal, melden }: Wunsch<number> = {},
  bereich: Dateibereich = {},
): Promise<Pausenfund[]> {
  const { von: ab, bis } = mitRand(bereich);
  const { dauer } = await befund(datei);
  const strecke = Math.max(0, Math.min(dauer, bis ?? dauer) - ab);
  const pausen: Pausenfund[] = [];
  let beginn: number | null = null;
  let position = ab;
  await laufen(
    [
      ...[...(await ausschnitt(datei, { von: ab, bis, nurTon: true })), '-map', `0:${TONSPUR}`, '-af'],
      `${IM_TAKT},apad=whole_dur=${strecke},silencedetect=noise=${schwelleDb}dB:d=${minPause}`,
      ...['-f', 'null', '-'],
    ],
    (zeile) => {
      const [, art, zahl] = /silence_(start|end):\s*(-?[\d.]+)/.exec(zeile) ?? [];
      const zeit = ab + Number(zahl);
      if (art === 'start') beginn = Math.max(0, zeit);
      if (art !== 'end' || beginn === null) return;
      if (zeit > beginn) pausen.push({ start: aufMillisekunden(beginn), ende: aufMillisekunden(zeit) });
      beginn = null;
    },
    (sekunden) => {
      position = ab + sekunden;
      melden?.(position);
    },
    signal,
  );
  if (beginn !== null) pausen.push({ start: aufMillisekunden(beginn), ende: null });
  // Some versions end the last pause with the run.
  const letzte = pausen.at(-1);
  if (letzte?.ende && letzte.ende >= position - ENDE_TOLERANZ) letzte.ende = null;
  return pausen;
}
