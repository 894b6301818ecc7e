import { aufMillisekunden } from '../../../src/lib/medien/zeit.ts';
import { type Bereich, bereichArgs, laufen, type Positionsmelder } from './durchgang.ts';

/** Share of change, 0..1, from which a picture counts as a new scene. */
export const EMPFINDLICHKEIT = 0.3;

/** Times of the picture changes of a file, in seconds of the file. Fails without a picture. */
export async function szenenFinden(
  datei: string,
  empfindlichkeit: number = EMPFINDLICHKEIT,
  onPosition?: Positionsmelder,
  bereich: Bereich = {},
): Promise<number[]> {
  const { ab, argumente } = bereichArgs(bereich);
  const szenen: number[] = [];
  await laufen(
    [
      ...[...argumente, '-i', datei],
      // Microseconds, because showinfo writes seconds with six digits only.
      ...['-filter:v', `select='gt(scene,${empfindlichkeit})',settb=1/1000000,showinfo=checksum=0`],
      ...['-an', '-f', 'null', '-'],
      // Hardly a picture passes the filter, so progress comes from a copy of the packets. It also keeps
      // the sound in use, without which some formats would count from the first picture.
      ...['-map', '0:V:0', '-map', '0:a:0?', '-c', 'copy', '-f', 'null', '-'],
    ],
    (zeile) => {
      const mikrosekunden = /\bpts:\s*(\d+)\s+pts_time:/.exec(zeile)?.[1];
      if (mikrosekunden) szenen.push(aufMillisekunden(ab + Number(mikrosekunden) / 1e6));
    },
    (sekunden) => onPosition?.(ab + sekunden),
  );
  return szenen;
}
