/*
 * Feeds `grundton` with computed windows of 4000 samples, a quarter of a second at 16 kHz, and
 * checks pitches found as well as pitches refused with 0.
 */
import { describe, expect, it } from 'vitest';
import { grundton } from './grundton.ts';

const RATE = 16_000;
const fenster = (welle: (sekunde: number) => number) =>
  Float64Array.from({ length: 4000 }, (_, i) => welle(i / RATE));
const sinus = (hz: number, phase = 0) => fenster((t) => 0.3 * Math.sin(2 * Math.PI * hz * t + phase));

describe('grundton', () => {
  it('hears every tone of a voice at its own pitch, never at a fraction of it', () => {
    for (let hz = 70; hz <= 400; hz += 1) {
      for (const phase of [0, 1, 2]) {
        expect(Math.abs(grundton(sinus(hz, phase), 4000, RATE) - hz), `${hz} Hz`).toBeLessThan(0.5);
      }
    }
  });

  it('hears the pitch of a voice whose overtones are louder than its fundamental', () => {
    // At half the period only the even partials agree: (0.04 + 0.0025 - 0.01 - 0.0225) / 0.075 is
    // about 0.13, far too little to pass for a shorter period.
    const stimme = fenster((t) =>
      [0.1, 0.2, 0.15, 0.05].reduce((s, a, i) => s + a * Math.sin(2 * Math.PI * 130 * (i + 1) * t), 0),
    );
    expect(grundton(stimme, 4000, RATE)).toBeCloseTo(130, 0);
  });

  it('names no pitch where there is none', () => {
    // A fixed seed gives the same noise in every run.
    let zufall = 1;
    const rauschen = fenster(() => {
      zufall = (zufall * 48271) % 2147483647;
      return zufall / 2147483647 - 0.5;
    });
    expect(grundton(rauschen, 4000, RATE)).toBe(0);
    expect(
      grundton(
        fenster(() => 0.2),
        4000,
        RATE,
      ),
    ).toBe(0);
    // The period of 50 Hz is 80 lags, past the longest one tried, 58. The best match is then the
    // shortest lag, 9, which reads 444 Hz and is dropped as too high.
    expect(grundton(sinus(50), 4000, RATE)).toBe(0);
    // 319 samples fold into 79, one short of the least window of 80.
    expect(grundton(sinus(200), 319, RATE)).toBe(0);
  });
});
