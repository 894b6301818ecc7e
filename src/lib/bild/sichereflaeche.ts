import { begrenzt } from '../begrenzt.ts';
import type { TextStil } from '../projekt/stile.ts';
import type { Projekteinstellungen } from '../projekt/typen.ts';
import { textStilNormal } from '../text/stil.ts';

/** What apps cover of an upright film with their buttons and words, in shares of the frame. */
export const VERDECKT = { oben: 0.08, unten: 0.17, rechts: 0.13 } as const;

/** Lines that a title may get later without reaching under the buttons. */
const ZEILEN = 3;
const SCHMALSTER_TEXT = 0.4;

/** Half the height, as a share of the frame's, that a title takes with so many lines, or with more if it has them. */
export function halbeTexthoehe(stil: Partial<TextStil>, rahmenhoehe: number, mindestzeilen = ZEILEN): number {
  const { content, size, lineHeight, box, boxPadY } = textStilNormal(stil);
  const zeilen = Math.max(mindestzeilen, content.split('\n').length);
  return (size * ((zeilen * lineHeight) / 2 + (box ? boxPadY : 0))) / rahmenhoehe;
}

/** The look that a new title has in a frame: in an upright one it stands where a phone shows all of it. */
export function inSichererFlaeche<T extends Partial<TextStil>>(
  stil: T,
  { width, height }: Pick<Projekteinstellungen, 'width' | 'height'>,
): T {
  if (height <= width) return stil;
  const { align, x, y, maxBreite } = textStilNormal(stil);
  const halb = halbeTexthoehe(stil, height);
  const [oben, unten] = [VERDECKT.oben + halb, 1 - VERDECKT.unten - halb];
  const rechts = 1 - VERDECKT.rechts;
  const platz = { left: rechts - x, center: 2 * (rechts - x), right: Math.min(x, rechts) }[align];
  return {
    ...stil,
    x: align === 'right' ? Math.min(x, rechts) : x,
    y: oben < unten ? begrenzt(y, oben, unten) : 0.5,
    ...(stil.autoUmbruch && { maxBreite: Math.min(maxBreite, Math.max(SCHMALSTER_TEXT, platz)) }),
  };
}
