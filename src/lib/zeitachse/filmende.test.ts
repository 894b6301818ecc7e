/*
 * Checks up to which time a still may be stretched, given the films that overlap or touch it.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { medienClip } from '../clip/bauen.ts';
import { filmEndeUnter } from './filmende.ts';

const assets = { film: medium('film', 'video'), ton: medium('ton', 'audio'), bild: medium('bild', 'image') };
const clip = (was: keyof typeof assets, start: number) =>
  medienClip(assets, assets[was], { trackId: 'v1', start });

test.each([
  ['the film that plays with it', [clip('film', 3), clip('film', 0)], 13],
  ['one that begins where the still ends', [clip('film', 10)], 20],
  ['no film that ends where it begins', [{ ...clip('film', 0), out: 2 }], null],
  ['no film that comes later', [clip('film', 10.5)], null],
  ['neither sound nor another still', [clip('ton', 3), clip('bild', 3)], null],
])('a still can last as long as %s', (_, andere, ende) => {
  // The still runs from 2 to 10 and an uncut film lasts 10 s. Films that end at 13 and 10 give 13,
  // since the latest end counts; a start at 10.5 exceeds the tolerance of 0.01 s.
  const bild = { ...clip('bild', 2), out: 8 };
  expect(filmEndeUnter({ clips: [bild, ...andere], assets }, bild)).toBe(ende);
});
