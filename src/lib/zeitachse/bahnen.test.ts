/*
 * Fixes the numbers by which the timeline is laid out: lane heights and widths, the height of the
 * panel, the steps of the ruler and the text of a timecode. All of it is plain calculation on the
 * default tracks, without a rendered page.
 */
import { describe, expect, test } from 'vitest';
import { neuesProjekt, standardSpuren } from '../projekt/neu.ts';
import { linealZeiten, rasterSchritt } from './lineal.ts';
import { bahnBei, bahnenBreite, bahnMasse, panelHoehe } from './masse.ts';
import { offeneSequenz } from './sequenzen.ts';
import { zeitcodeText } from './zeitcode.ts';

describe('the lanes', () => {
  test('stand with the highest picture on top and music at the bottom', () => {
    const bahnen = bahnMasse(standardSpuren(), 400);
    expect(bahnen.map(({ spur, oben, hoehe }) => [spur.id, oben, hoehe])).toEqual([
      ['v2', 0, 64],
      ['v1', 64, 78],
      ['a1', 142, 56],
      ['a2', 198, 56],
    ]);
    // A lane includes its upper edge but not its lower one: 64 is already v1, and 254, the sum of
    // all heights, lies below the last lane.
    expect([-1, 63, 64, 254].map((y) => bahnBei(bahnen, y)?.spur.id)).toEqual([
      undefined,
      'v2',
      'v1',
      undefined,
    ]);
  });

  test('shrink with the panel, but stay usable', () => {
    expect(bahnMasse(standardSpuren(), 230).map(({ hoehe }) => hoehe)).toEqual([57, 70, 50, 50]);
    // These heights add up to 176, more than the 100 given, so the lanes stop shrinking before
    // they fit.
    expect(bahnMasse(standardSpuren(), 100).map(({ hoehe }) => hoehe)).toEqual([44, 54, 39, 39]);
  });

  test('leave room behind the last clip', () => {
    // 60 times 100 is 6000, which leaves 600 behind the last clip.
    expect([bahnenBreite(0, 6), bahnenBreite(0, 100), bahnenBreite(60, 100)]).toEqual([1200, 1600, 6600]);
  });

  test('set the height of the panel; the timeline with the most tracks decides for all', () => {
    const tracks = standardSpuren();
    const short = { ...offeneSequenz(neuesProjekt()), id: 'short', tracks: tracks.slice(0, 1) };
    const haupt = { ...short, id: 'haupt', tracks };
    const sequenzen = [haupt, short];
    expect(panelHoehe({ tracks })).toBe(364);
    // The open timeline has a single track, yet the four of the other one set the height.
    expect(panelHoehe({ tracks: short.tracks, sequenzen, aktiveSequenz: 'short' })).toBe(364);
    expect([panelHoehe({ tracks: [] }), panelHoehe({ tracks: [...tracks, ...tracks] })]).toEqual([250, 470]);
  });
});

test('the ruler’s labels keep their distance and fall on whole frames', () => {
  expect([rasterSchritt(6, 30), rasterSchritt(30, 30), rasterSchritt(0.1, 30)]).toEqual([30, 5, 900]);
  expect(rasterSchritt(0.02, 30)).toBe(2 * 3600);
  // Ten frames at 25 a second are 0.4 seconds. Without a frame rate there are no frames to fall
  // on, and the step is half a second.
  expect(rasterSchritt(400, 25)).toBe(10 / 25);
  expect(rasterSchritt(400, 0)).toBe(0.5);
  expect(linealZeiten(7, 21, 5)).toEqual([5, 10, 15, 20]);
});

test('a timecode counts whole frames', () => {
  // 0.999 seconds are 29.97 frames, which round to 30 and carry over into a full second.
  expect([zeitcodeText(65.5, 30), zeitcodeText(3661, 25), zeitcodeText(-1), zeitcodeText(0.999, 30)]).toEqual(
    ['00:01:05:15', '01:01:01:00', '00:00:00:00', '00:00:01:00'],
  );
});
