/*
 * Checks that text styles are moved clear of the covered margins in an upright frame and left
 * alone in a wide one.
 */
import { expect, test } from 'vitest';
import type { Clip } from '../projekt/typen.ts';
import { TEXT_VORLAGEN } from '../textvorlagen/tabelle.ts';
import { vorlageStil } from '../textvorlagen/vorlage.ts';
import { inSichererFlaeche, VERDECKT } from './sichereflaeche.ts';
import { textKasten } from './textlage.ts';

const HOCH = { width: 1080, height: 1920 };

test.each(TEXT_VORLAGEN.map((vorlage) => [vorlage.name, vorlage] as const))(
  'a new title "%s" isn\'t covered by the buttons of a phone',
  (_, vorlage) => {
    const text = inSichererFlaeche(vorlageStil(vorlage, HOCH.width, HOCH.height), HOCH);
    const clip = { id: 'a', type: 'text', start: 0, in: 0, out: 4, speed: 1, scale: 1, text } as Clip;
    // `x` and `y` are the middle of the text's box, so half its size is added or taken away to
    // reach the edges.
    const { x, y, b, h } = textKasten(clip, HOCH.width, HOCH.height);
    expect(y - h / 2).toBeGreaterThanOrEqual(VERDECKT.oben);
    expect(y + h / 2).toBeLessThanOrEqual(1 - VERDECKT.unten);
    expect(x + b / 2).toBeLessThanOrEqual(1 - VERDECKT.rechts + 0.001);
  },
);

test('in a wide frame a look keeps its place', () => {
  const stil = { y: 0.9 };
  // The very same object has to come back, not an equal copy.
  expect(inSichererFlaeche(stil, { width: 1920, height: 1080 })).toBe(stil);
});
