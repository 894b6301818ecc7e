/*
 * Checks which clip, transition or seam a pointer position or rectangle picks on the standard
 * lanes, and that unchanged lanes keep their identity. Each test places clips by start and length
 * in seconds, turns them into pixels with its own zoom, and probes just inside and outside a
 * boundary. The heights used as y depend on the lanes that bahnMasse lays out for a height of 400.
 */
import { expect, test } from 'vitest';
import { geltendeUebergaenge } from '../../../lib/bild/uebergang.ts';
import { neuerClip } from '../../../lib/clip/bauen.ts';
import { standardSpuren } from '../../../lib/projekt/neu.ts';
import { nahtSuchen } from '../../../lib/uebergaenge/naht.ts';
import { bahnMasse } from '../../../lib/zeitachse/masse.ts';
import { clipsImRahmen } from './auswahlrahmen.ts';
import { bahnclips } from './bahnclips.ts';
import { clipBei, uebergangBei } from './clipbei.ts';

const clip = (id: string, trackId: string, start: number, laenge: number) => ({
  ...neuerClip({ type: 'media', trackId, start, out: laenge, label: '', color: '' }),
  id,
});

test('the selection rectangle takes every tile that it touches, edges included', () => {
  const clips = [clip('a', 'v1', 0, 2), clip('b', 'v1', 4, 2), clip('c', 'a1', 1, 2)];
  const bahnen = bahnMasse(standardSpuren(), 400);
  const im = (links: number, rechts: number, oben: number, unten: number) =>
    clipsImRahmen(clips, bahnen, { links, rechts, oben, unten }, 10);
  expect(im(20, 40, 100, 110)).toEqual(['a', 'b']);
  expect(im(21, 39, 100, 110)).toEqual([]);
  // Both clips cover x 15 to 16 at zoom 10, so only the lower side decides: 147 reaches the tile
  // on a1, 146 does not.
  expect(im(15, 16, 100, 147)).toEqual(['a', 'c']);
  expect(im(15, 16, 100, 146)).toEqual(['a']);
});

test('the hand meets a transition where its clips touch, on their track', () => {
  const clips = [clip('a', 'v1', 0, 4), clip('b', 'v1', 4, 4)];
  const bahnen = bahnMasse(standardSpuren(), 400);
  // The transition names v2 although its clips lie on v1; it must still be found at a height on
  // v1.
  const transitions = [{ id: 'u', trackId: 'v2', aClipId: 'a', bClipId: 'b', type: 'fade', duration: 0.5 }];
  const geltende = geltendeUebergaenge({ clips, transitions });
  const bei = (x: number, y = 100) => uebergangBei(geltende, bahnen, { x, y }, 60)?.uebergang.id;
  // The clips meet at 4 * 60 = 240 px and the mark is 0.5 * 60 = 30 px wide, so it reaches 15 px
  // to either side, both ends included.
  expect([224, 225, 255, 256].map((x) => bei(x))).toEqual([undefined, 'u', 'u', undefined]);
  expect(bei(240, 10)).toBeUndefined();
});

test('of clips that cover each other the hand takes the one that it sees, and the edges of a selected one', () => {
  // Long ago "unten" was drawn over by two others; the project still lists them the other way round.
  const clips = [clip('oben', 'v1', 2, 6), clip('unten', 'v1', 0, 6), clip('daneben', 'v1', 9, 2)];
  const bahnen = bahnMasse(standardSpuren(), 400);
  const unter = (zeit: number, y: number, ...gewaehlt: string[]) =>
    clipBei(clips, bahnen, { x: zeit * 60, y }, 60, gewaehlt)?.id;
  // Height 72 falls in the strip that the covering tile leaves free, 100 on the covering tile
  // itself.
  const [streifen, mitte] = [72, 100];
  expect([unter(1, mitte), unter(3, mitte), unter(3, streifen), unter(8.5, mitte)]).toEqual([
    'unten',
    'oben',
    'unten',
    undefined,
  ]);
  // At 5.95 s the pointer is 3 px from the end of "unten", within its 10 px edge, but that counts
  // only while it is selected. At 4 s it is 120 px away, so selection changes nothing.
  expect([unter(5.95, mitte), unter(5.95, mitte, 'unten'), unter(4, mitte, 'unten')]).toEqual([
    'oben',
    'unten',
    'oben',
  ]);
});

test('a seam is found where two clips nearly touch, the nearest within reach', () => {
  const clips = [clip('c', 'v1', 10.7, 3), clip('a', 'v1', 0, 5), clip('b', 'v1', 5.3, 5)];
  const naht = (zeit: number, zoom = 100) => nahtSuchen(clips, zeit, zoom)?.a.id;
  // The seam lies at the end of the left clip: 5.29 is almost at the start of "b" but 0.29 s from
  // 5, out of reach at this zoom.
  expect([naht(5.2), naht(5.29), naht(10.4)]).toEqual(['a', undefined, 'b']);
  expect(naht(6.9, 10)).toBe('a');
  expect(nahtSuchen([clip('a', 'v1', 0, 5), clip('b', 'v1', 5.7, 5)], 5, 100)).toBeNull();
});

test('a lane without changes stays the same, so that nothing draws it anew', () => {
  const [a, b, c] = [clip('a', 'v1', 0, 1), clip('b', 'v1', 2, 1), clip('c', 'a1', 0, 1)];
  const vorher = [a, b, c];
  // A new array with the same objects for v1; only the clip on a1 is replaced by a copy.
  const danach = [a, b, { ...c, start: 5 }];
  const lesen = (clips: typeof vorher) => [bahnclips(clips, 'v1'), bahnclips(clips, 'a1')];
  const [v1, a1] = lesen(vorher);
  expect(lesen(danach)[0]).toBe(v1);
  expect(lesen(danach)[1]).not.toBe(a1);
});
