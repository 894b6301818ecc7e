/*
 * Checks how titles are cut into units and how these arrive: first the splitting, then the state
 * and start order of single units, and last the length of the whole build-up.
 */
import { expect, it } from 'vitest';
import { animatorNach, TEXT_ANIMATOREN } from './animatoren.ts';
import {
  animatorDauer,
  einheitStand,
  NEUTRAL_EINHEIT,
  startVon,
  textAnimDauer,
  zerlege,
} from './einheiten.ts';

const texte = (zeilen: string[], einheit: 'zeichen' | 'wort') =>
  zerlege(zeilen, einheit).map((zeile) => zeile.map(({ text }) => text));

it('takes as one character what people see as one', () => {
  expect(texte(['ja 👨‍👩‍👧', '👍🏽e\u0301'], 'zeichen')).toEqual([
    ['j', 'a', ' ', '👨‍👩‍👧'],
    ['👍🏽', 'e\u0301'],
  ]);
  expect(texte(['  Hallo liebe', 'Welt'], 'wort')).toEqual([['  ', 'Hallo ', 'liebe'], ['Welt']]);
});

it('has every unit in its place when the build-up ends, and some earlier', () => {
  // The first row, "aus", is left out: with no stagger and no duration its units already stand in
  // place at half the end time.
  for (const animator of TEXT_ANIMATOREN.slice(1)) {
    const stand = (zeit: number) =>
      Array.from({ length: 7 }, (_, i) => einheitStand(animator, i, 7, zeit, 100));
    const ende = animatorDauer(animator, 7);
    expect(stand(ende), animator.id).toEqual(Array(7).fill(NEUTRAL_EINHEIT));
    expect(stand(ende / 2), animator.id).not.toEqual(Array(7).fill(NEUTRAL_EINHEIT));
    expect(
      stand(-0.01).every(({ alpha }) => alpha === 0),
      animator.id,
    ).toBe(true);
  }
});

it.each([
  ['hinten', [4, 3, 2, 1, 0]],
  ['mitte', [4, 2, 0, 2, 4]],
  ['zufall', [4, 0, 2, 1, 2]],
] as const)('starts units from "%s" in a fixed order', (reihe, plaetze) => {
  // A stagger of 1 turns start times into places in the order; "zufall" can give two units the
  // same place, as with 2 here.
  const animator = { ...animatorNach('wortPopp')!, staffel: 1, reihe };
  expect(plaetze.map((_, i) => startVon(animator, i, 5))).toEqual(plaetze);
});

// Last start plus arrival plus 0.02 seconds: five words give 4 × 0.09 + 0.34 + 0.02 = 0.72.
it.each([
  [{ animator: 'wortPopp', content: 'Fünf Wörter stehen hier jetzt' }, 0.72],
  [{ animator: 'wortPopp', content: 'Zwei Wörter', animatorStaffel: 0, animatorDauer: 1 }, 1.02],
  [{ animator: 'zeichenAuf', content: 'Hallo' }, 0.408],
  [{ animator: 'aus', content: 'Hallo' }, 0],
  [{ animator: 'wortPopp', content: '' }, 0],
])('says how long a title builds up: %o', (stil, dauer) => {
  expect(textAnimDauer(stil)).toBeCloseTo(dauer, 6);
});
