/*
 * Pins down how sliders and quick looks become filter steps, in which order and within which
 * limits, both as CSS text and as FFmpeg filters. Expected numbers come straight from the factors
 * in the table of looks, so a changed factor there needs a change here.
 */
import { expect, test } from 'vitest';
import { schritteFfmpeg } from './filterschritte.ts';
import { effektSchichten, effektSchritte, effektSpiegel, schnellFarbFilter } from './looks.ts';

const BILD = { pixel: 1, deckend: true };

test('looks are written in the order in which they were switched on', () => {
  const filter = (effekte: string[], effektStaerke = {}) =>
    schnellFarbFilter({ effekte, effektStaerke }, { pixel: 1, deckend: false });
  expect(filter(['weich', 'sw'])).toBe('blur(3px) grayscale(1)');
  expect(filter(['sw', 'weich'], { weich: 0.5 })).toBe('grayscale(1) blur(1.5px)');
});

test('a look at no strength does nothing, but a mirror always mirrors', () => {
  // 0.001 still counts as off, as a look has to exceed that strength.
  const staerken = { hell: 0.001, vignette: 0, spiegelh: 0 };
  expect(effektSchritte(['hell', 'vignette', 'spiegelh'], staerken)).toEqual([]);
  expect(effektSchichten(['hell', 'vignette', 'spiegelh'], staerken)).toEqual([]);
  expect(effektSpiegel(['hell', 'spiegelh'])).toEqual({ h: true, v: false });
  expect(effektSchichten(['vhs'], { vhs: 2 })).toEqual([{ art: 'scanlines', staerke: 1.5 }]);
});

test('the sliders come before the looks', () => {
  const farbe = { helligkeit: 0.1, kontrast: 1.2 };
  expect(schnellFarbFilter({ farbe, effekte: ['sw'] }, BILD)).toBe(
    'brightness(1.1) contrast(1.2) grayscale(1)',
  );
  expect(schnellFarbFilter({}, BILD)).toBe('none');
});

test('FFmpeg gets no coefficient above what its mixer takes', () => {
  // At 1.5 this look asks for a saturation of 1 + 0.9 * 1.5 = 2.35.
  const filter = schritteFfmpeg(effektSchritte(['neon'], { neon: 1.5 }), BILD).join();
  const koeffizienten = [...filter.matchAll(/[rgb]{2}=(-?[\d.]+)/g)].map(([, wert]) =>
    Math.abs(Number(wert)),
  );
  // Without this count the next check would pass on no match at all, as the maximum of nothing is
  // -Infinity.
  expect(koeffizienten).toHaveLength(9);
  expect(Math.max(...koeffizienten)).toBeLessThanOrEqual(2);
});
