/*
 * Checks the waveform's bars against where their sound is heard, using made-up peaks and clips
 * that differ from one base clip in a few fields. The tests collect what `wellenBalken` hands to
 * its callback and turn pixels back into timeline time, so zoom and clip start must match those of
 * the call.
 */
import { expect, test } from 'vitest';
import { neuerClip } from '../clip/bauen.ts';
import type { Clip } from '../projekt/typen.ts';
import { BALKEN_ABSTAND, wellenBalken, wellenVerstaerkung } from './wellen.ts';

// Ten peaks a second; one loud moment at 5 s.
const peaks = Array.from({ length: 100 }, (_, i) => (i === 50 ? 0.5 : 0.01));
const clip = (felder: Partial<Clip>) => ({
  ...neuerClip({ type: 'media', trackId: 'a1', start: 2, in: 0, out: 10, label: '', color: '' }),
  ...felder,
});

/** Timeline time of the loud moment as the waveform shows it. */
function lauteStelle(felder: Partial<Clip>, zoom: number): number | undefined {
  // The loudest peak, 0.5, gives a factor of 1.84, so its bar is 0.92 high and the quiet ones
  // about 0.02. The first bar above 0.9 counts.
  const einer = clip(felder);
  let stelle: number | undefined;
  wellenBalken(einer, peaks, 10, zoom, 0, 20, (x, hoehe) => {
    if (hoehe > 0.9) stelle ??= einer.start + x / zoom;
  });
  return stelle;
}

test.each([
  ['a plain clip', {}, 7],
  ['a clip that begins later in its file', { in: 3, start: 2 }, 4],
  ['a fast clip', { speed: 2 }, 4.5],
  ['a ramp', { tempoKurve: [[0, 2] as [number, number], [1, 2] as [number, number]] }, 4.5],
])('the waveform of %s shows a sound where it is heard', (_, felder, zeit) => {
  for (const zoom of [10, 60, 300]) {
    const stelle = lauteStelle(felder, zoom);
    // A bar may begin almost its whole spacing before the sound it holds.
    expect(stelle).toBeGreaterThan(zeit - (BALKEN_ABSTAND + 1) / zoom);
    expect(stelle).toBeLessThan(zeit + 0.1);
  }
});

test('a bar keeps its place while the clip’s left edge moves', () => {
  const bei = (einer: Clip) => {
    const stellen: number[] = [];
    // Rounded to microseconds, as the two clips reach the same place by different sums.
    wellenBalken(einer, peaks, 10, 60, 8, 8.2, (x) => stellen.push(Math.round((einer.start + x / 60) * 1e6)));
    return stellen[0];
  };
  expect(bei(clip({ start: 2.37, in: 0.37 }))).toBe(bei(clip({})));
});

test('a bar on the seam of two drawn stretches belongs to both', () => {
  const balken = (von: number, bis: number) => {
    const stellen: number[] = [];
    wellenBalken(clip({ start: 0 }), peaks, 10, 60, von, bis, (x) => stellen.push(x));
    return stellen;
  };
  // 100 pixels: one into a bar, which begins at 99.
  expect(balken(0, 100 / 60).at(-1)).toBe(99);
  expect(balken(100 / 60, 5)[0]).toBe(99);
});

test('quiet sound is drawn larger, silence is not', () => {
  // 0.92 / 0.46 is 2; 0.05 would give 18.4 and is capped at 4; 0.01 counts as silence.
  expect([wellenVerstaerkung([0.46]), wellenVerstaerkung([0.05]), wellenVerstaerkung([0.01])]).toEqual([
    2, 4, 1,
  ]);
});
