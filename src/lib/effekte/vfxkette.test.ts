/*
 * Runs one chain of three entries through the functions that pick working effects and their slider
 * values.
 */
import { expect, test } from 'vitest';
import type { VfxGlied } from '../projekt/stile.ts';
import { vfxAktiv, vfxGliedNeu, vfxWerteBei } from './vfxkette.ts';

test('only effects that are on and known work, each with its keyframes before its set values', () => {
  const vfx: VfxGlied[] = [
    { ...vfxGliedNeu('weich', 'aus'), an: false },
    { ...vfxGliedNeu('gibtesnicht', 'fremd'), werte: { x: 1 } },
    {
      ...vfxGliedNeu('gluehen', 'bewegt'),
      werte: { schwelle: 0.3, radius: 'breit' },
      kf: {
        staerke: [
          { t: 0, v: 0 },
          { t: 2, v: 2 },
        ],
        schwelle: [],
      },
    },
  ];
  // Halfway between its keyframes staerke is 1; an empty list leaves schwelle at its set 0.3, and
  // radius, set to text, falls back to its standard.
  expect(vfxWerteBei({ vfx }, 1)).toEqual([
    { art: 'gluehen', werte: { staerke: 1, schwelle: 0.3, radius: 0.3 } },
  ]);
  expect(vfxAktiv({ vfx })).toBe(true);
  // Without the third entry, one is off and the other's art is unknown.
  expect(vfxAktiv({ vfx: vfx.slice(0, 2) })).toBe(false);
});
