/*
 * Checks which segments of a file are requested for a visible source range and where thumbnails
 * land on a clip's tile.
 */
import { expect, test } from 'vitest';
import { neuerClip } from '../../../lib/clip/bauen.ts';
import { streifenStuecke, stueckBilder, vorschauPlaetze } from './streifen.ts';

const zehnMinuten = (von: number, bis: number, zoom: number) =>
  streifenStuecke('film', von, bis, 600, zoom, 48);

test('far out the standard strip serves alone; closer in, segments of fixed places are asked for', () => {
  expect(streifenStuecke('film', 0, 60, 60, 6, 48)).toEqual([]);
  // 30 / 48 = 0.625 thumbnails per second, times 1.25, leads to density 1 and segments of 96 s; at
  // zoom 300 it is density 8 and 12 s.
  expect(zehnMinuten(100, 150, 30)).toEqual([{ datei: 'film', von: 96, bis: 192, dichte: 1 }]);
  expect(zehnMinuten(100, 112, 300)).toEqual([
    { datei: 'film', von: 96, bis: 108, dichte: 8 },
    { datei: 'film', von: 108, bis: 120, dichte: 8 },
  ]);
});

test('one look asks for three segments at most, and the last one ends with the file', () => {
  expect(zehnMinuten(0, 600, 300)).toHaveLength(3);
  const letztes = zehnMinuten(590, 600, 30).at(-1)!;
  // The segment starts at 6 * 96 = 576 and is cut at 600, so it holds 24 frames.
  expect([letztes.bis, stueckBilder(letztes)]).toEqual([600, 24]);
});

test('only thumbnails in the window are drawn, each with the time under its middle', () => {
  const clip = neuerClip({
    type: 'media',
    trackId: 'v1',
    start: 10,
    in: 5,
    out: 65,
    label: '',
    color: '',
  });
  // The window covers places 4.2 to 6.8, hence 4, 5 and 6. The middle of place 4 is 225 px or 2.25
  // s into the clip, plus the in point of 5.
  const plaetze = vorschauPlaetze(clip, 6000, 50, 100, { von: 12.1, bis: 13.4 });
  expect(plaetze).toEqual([
    { x: 200, quellzeit: 7.25 },
    { x: 250, quellzeit: 7.75 },
    { x: 300, quellzeit: 8.25 },
  ]);
  expect(vorschauPlaetze(clip, 6000, 50, 100, { von: 0, bis: 9 })).toEqual([]);
});
