import type { Wunsch } from '../../../src/lib/arbeit.ts';
import { aufMillisekunden } from '../../../src/lib/medien/zeit.ts';
import type { Sekunden } from '../../../src/lib/sekunden.ts';
import { ausschnitt } from '../ausschnitt.ts';
import { BILDSPUR } from '../spuren.ts';
import { type Dateibereich, laufen, mitRand } from './durchgang.ts';

/** Share of change, 0..1, from which a picture counts as a new scene. */
export const EMPFINDLICHKEIT = 0.3;

/** Times of a file's picture changes. Reports the second that it has reached. Fails without a picture. */
export async function szenenFinden(
  datei: string,
  empfindlichkeit: number = EMPFINDLICHKEIT,
  { signal, melden }: Wunsch<number> = {},
  bereich: Dateibereich = {},
): Promise<Sekunden<'datei'>[]> {
  const { von: ab, bis } = mitRand(bereich);
  const szenen: Sekunden<'datei'>[] = [];
  await laufen(
    [
      ...[...(await ausschnitt(datei, { von: ab, bis })), '-map', `0:${BILDSPUR}`],
      // Microseconds, because seconds come with six digits only. All pictures pass, since FFmpeg counts what it writes.
      '-filter:v',
      `select='gte(scene,0)',settb=1/1000000,metadata=print:key=lavfi.scene_score:function=greater:value=${empfindlichkeit}`,
      ...['-f', 'null', '-'],
    ],
    (zeile) => {
      const mikrosekunden = /\bpts:\s*(\d+)\s+pts_time:/.exec(zeile)?.[1];
      if (mikrosekunden) szenen.push(aufMillisekunden(ab + Number(mikrosekunden) / 1e6));
    },
    (sekunden) => melden?.(ab + sekunden),
    signal,
  );
  return szenen;
}
