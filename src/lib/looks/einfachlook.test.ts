/*
 * Checks how `lookSkalieren` moves the sliders between neutral and a look, and that its results
 * keep to the ranges in `LOOK_REGLER`.
 */
import { expect, test } from 'vitest';
import { EINFACH_NEUTRAL, LOOK_REGLER, lookSkalieren } from './einfachlook.ts';
import { EINFACH_LOOKS } from './tabelle.ts';

function look(id: string) {
  return EINFACH_LOOKS.find((vorlage) => vorlage.id === id)!.werte;
}

test('half strength goes half the way from neutral', () => {
  // Contrast, for example, goes from its neutral 1 towards 1.16: 1 + 0.16 * 0.5 = 1.08.
  expect(lookSkalieren(look('kino'), 0.5)).toEqual({
    ...EINFACH_NEUTRAL,
    kontrast: 1.08,
    saettigung: 0.97,
    waerme: -4,
    lichter: 0.02,
    tiefen: -0.06,
    vignette: 0.12,
  });
  expect(lookSkalieren(look('kino'), -1)).toEqual(EINFACH_NEUTRAL);
  expect(lookSkalieren(look('kino'), 2)).toEqual(lookSkalieren(look('kino'), 1.5));
});

test('every look at every strength stays within what the sliders can show', () => {
  for (const { id, werte } of EINFACH_LOOKS) {
    // At 1.5 the clamping matters: the saturation 0.3 of `noir` would become 1 - 0.7 * 1.5 = -0.05
    // and is held at 0.
    for (const staerke of [0, 0.3, 1, 1.5]) {
      const ergebnis = lookSkalieren(werte, staerke);
      for (const [feld, { min, max }] of Object.entries(LOOK_REGLER)) {
        const wert = ergebnis[feld as keyof typeof ergebnis];
        expect(wert, `${id} ${staerke} ${feld}`).toBeGreaterThanOrEqual(min);
        expect(wert, `${id} ${staerke} ${feld}`).toBeLessThanOrEqual(max);
      }
    }
  }
});
