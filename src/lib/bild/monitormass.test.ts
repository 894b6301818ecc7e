/*
 * Checks how shown width, screen density and quality together decide the monitor's drawing size.
 */
import { expect, test } from 'vitest';
import { monitormass } from './monitormass.ts';

// For a density of 4, 1500 counts threefold as 4500, and the quality then caps it at twice the
// frame, 3840.
test.each([
  { fall: 'as large as the screen shows it', gezeigt: 800, dichte: 2, qualitaet: 'halb', b: 1600 },
  { fall: 'no finer than the quality', gezeigt: 1500, dichte: 2, qualitaet: 'halb', b: 1920 },
  { fall: 'twice as fine as the frame at best', gezeigt: 1500, dichte: 4, qualitaet: 'voll', b: 3840 },
  { fall: 'coarser on request', gezeigt: 1500, dichte: 2, qualitaet: 'viertel', b: 960 },
  { fall: 'small while nobody sees it', gezeigt: 0, dichte: 1, qualitaet: 'voll', b: 320 },
] as const)('the monitor draws $fall', ({ gezeigt, dichte, qualitaet, b }) => {
  expect(monitormass({ b: 1920, h: 1080 }, gezeigt, dichte, qualitaet)).toEqual({ b, h: (b * 9) / 16 });
});
