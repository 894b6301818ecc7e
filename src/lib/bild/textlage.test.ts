/*
 * Feeds boxes in shares of the frame, and boxes measured from real title clips, to the check for
 * upright films, and compares the place found, the suggested move and the warning sentence.
 */
import { expect, test } from 'vitest';
import { neuerClip } from '../clip/bauen.ts';
import type { Clip } from '../projekt/typen.ts';
import { textKasten, textLagenPruefen, textWarnung } from './textlage.ts';

const kasten = (felder: object) => ({ id: 'a', text: 'Hallo', x: 0.5, y: 0.5, b: 0.4, h: 0.06, ...felder });

// The box is 0.4 wide, so x 0.80005 puts its right edge at 1.00005, within the tolerance of
// 0.0001, and 0.801 puts it at 1.001, beyond it. The suggestion 0.67 is 1 - 0.13 - 0.2.
test.each([
  ['in the middle', {}, undefined, undefined],
  ['under the buttons of the phone', { y: 0.9 }, 'randnah', { x: 0.5, y: 0.8, b: 0.4 }],
  ['at the edge, by a rounding', { x: 0.80005 }, 'randnah', { x: 0.67, y: 0.5, b: 0.4 }],
  ['over the edge', { x: 0.801 }, 'angeschnitten', { x: 0.67, y: 0.5, b: 0.4 }],
  ['outside', { y: 1.2 }, 'draussen', { x: 0.5, y: 0.8, b: 0.4 }],
])('a text %s', (_, felder, lage, vorschlag) => {
  expect(textLagenPruefen([kasten(felder)])[0]).toEqual(lage && expect.objectContaining({ lage, vorschlag }));
});

test('several texts are told in one sentence', () => {
  // The first in the list is quoted, though the second lies fully outside.
  const befunde = textLagenPruefen([kasten({ y: 0.9 }), kasten({ y: 1.2 })]);
  expect(textWarnung(befunde)).toBe(
    '2 Texte stehen nicht sicher im Bild — der erste: „Hallo" liegt im Randbereich — auf dem Telefon verdecken ihn dort oft die Bedienelemente',
  );
});

test.each<[string, Partial<Clip>]>([
  ['moved', { posY: 0.46 }],
  ['enlarged', { scale: 5 }],
])('a title that was %s in the inspector is seen where it stands', (_, felder) => {
  // Nine letters count as 9 × 80 × 0.5 = 360 pixels; five times that exceeds the 1080 of the
  // frame.
  const text = { content: 'Ein Titel', size: 80, x: 0.5, y: 0.5 };
  const clip = neuerClip({
    type: 'text',
    assetId: null,
    trackId: 'v',
    start: 0,
    out: 3,
    label: '',
    color: '',
    text,
  });
  expect(textLagenPruefen([textKasten(clip, 1080, 1920)])).toEqual([]);
  expect(textLagenPruefen([textKasten({ ...clip, ...felder }, 1080, 1920)])).toHaveLength(1);
});
