/*
 * Holds which sign of speech decides first: the same peaks, three quarters of them 0, count as
 * speech by their pauses until beats are given, which settle it before any peak is read.
 */
import { expect, it } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { klingtNachRede } from './rede.ts';

/** A drum on every fourth look, and silence between. */
const peaks = Array.from({ length: 400 }, (_, i) => (i % 4 ? 0 : 1));

it.each([
  ['nothing yet, while nobody has heard it', {}, null],
  ['speech, since it pauses', { peaks }, true],
  ['music, once its beat was found', { peaks, beats: [0.5, 1, 1.5] }, false],
])('a recording is taken for %s', (_was, felder, rede) => {
  expect(klingtNachRede(medium('a', 'audio', felder))).toBe(rede);
});
