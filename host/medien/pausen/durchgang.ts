import { aufMillisekunden } from '../../../src/lib/medien/zeit.ts';
import type { Sekunden } from '../../../src/lib/sekunden.ts';
import { runMitFortschritt } from '../lauf.ts';

/** Margin on both sides of an analysed range, in seconds: a pause that reaches over its edge stays whole. */
const RAND_LUFT = 1;

/** A part of a file; what is missing is its start or its end. */
export interface Dateibereich {
  von?: Sekunden<'datei'>;
  bis?: Sekunden<'datei'>;
}

/** The range with its margins: where an analysis begins, and where it ends; no `bis` is the end of the file. */
export function mitRand({ von = 0, bis = 0 }: Dateibereich): { von: number; bis?: number } {
  const ab = von > RAND_LUFT ? aufMillisekunden(von - RAND_LUFT) : 0;
  return { von: ab, ...(bis > ab && { bis: aufMillisekunden(bis + RAND_LUFT) }) };
}

/** Runs `ffmpeg` as an analysis: hands over each line of its report, and the seconds done so far. */
export async function laufen(
  argumente: readonly string[],
  onZeile: (zeile: string) => void,
  onFortschritt: (sekunden: number) => void,
  signal?: AbortSignal,
): Promise<void> {
  let rest = '';
  let fehlerzeile = '';
  const lesen = (zeile: string) => {
    if (/error|Error|Invalid/.test(zeile)) fehlerzeile = zeile.trim();
    onZeile(zeile);
  };
  const onStderr = (text: string) => {
    const zeilen = (rest + text).split(/\r\n|\n|\r/);
    rest = zeilen.pop() ?? '';
    for (const zeile of zeilen) lesen(zeile);
  };
  try {
    await runMitFortschritt(['-hide_banner', ...argumente], onFortschritt, { signal, onStderr });
  } catch (fehler) {
    const code = /beendet mit Code (\S+)/.exec(String(fehler))?.[1];
    if (code === undefined) throw fehler;
    throw new Error(fehlerzeile || `FFmpeg brach ab (Code ${code})`);
  }
  lesen(rest);
}
