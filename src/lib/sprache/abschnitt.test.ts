/*
 * Pins down how `inAbschnitte` spreads ranges over sections of limited length, first on small
 * hand-made cases, then on many starts that binary fractions can't hold exactly.
 */
import { expect, it } from 'vitest';
import { inAbschnitte } from './abschnitt.ts';

it.each<[string, [number, number][], [number, number][][]]>([
  ['a long range is cut where a section is full', [[10, 40]], [[[10, 20]], [[20, 30]], [[30, 40]]]],
  [
    'short pieces share one, and none is cut that fits into the next',
    [
      [0, 3],
      [5, 10],
      [20, 24],
      [30, 31],
    ],
    [
      [
        [0, 3],
        [5, 10],
      ],
      [
        [20, 24],
        [30, 31],
      ],
    ],
  ],
])('%s', (_was, stellen, soll) => {
  const abschnitte = inAbschnitte(
    stellen.map(([von, bis]) => ({ von, bis })),
    10,
  );
  expect(abschnitte.map((teile) => teile.map(({ von, bis }) => [von, bis]))).toEqual(soll);
});

it('ranges that begin at any frame end, and nothing of them is lost', () => {
  for (let bild = 0; bild < 300; bild++) {
    const von = bild / 30;
    const teile = inAbschnitte([{ von, bis: von + 300 }], 28).flat();
    // 300 s in sections of 28 s are ten full ones and 20 s over. A sliver left by rounding would
    // make a twelfth.
    expect(teile).toHaveLength(11);
    expect(teile.at(-1)!.bis).toBe(von + 300);
  }
});
