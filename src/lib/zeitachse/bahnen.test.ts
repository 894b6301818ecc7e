import { describe, expect, test } from 'vitest';
import { clipsImRahmen } from '../../editor/zeitachse/geometrie/auswahlrahmen.ts';
import { clipBei, uebergangBei } from '../../editor/zeitachse/geometrie/clipbei.ts';
import { jeSpur } from '../../editor/zeitachse/geometrie/jespur.ts';
import { nahtSuchen } from '../../editor/zeitachse/geometrie/naht.ts';
import { neuerClip } from '../clip/bauen.ts';
import { neuesProjekt, standardSpuren } from '../projekt/neu.ts';
import { linealZeiten, rasterSchritt } from './lineal.ts';
import { bahnBei, bahnenBreite, bahnMasse, panelHoehe } from './masse.ts';
import { offeneSequenz } from './sequenzen.ts';
import { zeitcodeText } from './zeitcode.ts';

const clip = (id: string, trackId: string, start: number, laenge: number) => ({
  ...neuerClip({ type: 'media', trackId, start, out: laenge, label: '', color: '' }),
  id,
});

describe('the lanes', () => {
  test('stand with the highest picture on top and music at the bottom', () => {
    const bahnen = bahnMasse(standardSpuren(), 400);
    expect(bahnen.map(({ spur, oben, hoehe }) => [spur.id, oben, hoehe])).toEqual([
      ['v2', 0, 64],
      ['v1', 64, 78],
      ['a1', 142, 56],
      ['a2', 198, 56],
    ]);
    expect([-1, 63, 64, 254].map((y) => bahnBei(bahnen, y)?.spur.id)).toEqual([
      undefined,
      'v2',
      'v1',
      undefined,
    ]);
  });

  test('shrink with the panel, but stay usable', () => {
    expect(bahnMasse(standardSpuren(), 230).map(({ hoehe }) => hoehe)).toEqual([57, 70, 50, 50]);
    expect(bahnMasse(standardSpuren(), 100).map(({ hoehe }) => hoehe)).toEqual([44, 54, 39, 39]);
  });

  test('leave room behind the last clip', () => {
    expect([bahnenBreite(0, 6), bahnenBreite(0, 100), bahnenBreite(60, 100)]).toEqual([1200, 1600, 6600]);
  });

  test('set the height of the panel; the timeline with the most tracks decides for all', () => {
    const tracks = standardSpuren();
    const short = { ...offeneSequenz(neuesProjekt()), id: 'short', tracks: tracks.slice(0, 1) };
    const haupt = { ...short, id: 'haupt', tracks };
    const sequenzen = [haupt, short];
    expect(panelHoehe({ tracks })).toBe(364);
    expect(panelHoehe({ tracks: short.tracks, sequenzen, aktiveSequenz: 'short' })).toBe(364);
    expect([panelHoehe({ tracks: [] }), panelHoehe({ tracks: [...tracks, ...tracks] })]).toEqual([250, 470]);
  });
});

test('the selection rectangle takes every tile that it touches, edges included', () => {
  const clips = [clip('a', 'v1', 0, 2), clip('b', 'v1', 4, 2), clip('c', 'a1', 1, 2)];
  const bahnen = bahnMasse(standardSpuren(), 400);
  const im = (links: number, rechts: number, oben: number, unten: number) =>
    clipsImRahmen(clips, bahnen, { links, rechts, oben, unten }, 10);
  expect(im(20, 40, 100, 110)).toEqual(['a', 'b']);
  expect(im(21, 39, 100, 110)).toEqual([]);
  expect(im(15, 16, 100, 147)).toEqual(['a', 'c']);
  expect(im(15, 16, 100, 146)).toEqual(['a']);
});

test('the hand meets a transition before its clips, and a selected clip before one that covers it', () => {
  const clips = [clip('a', 'v1', 0, 4), clip('b', 'v1', 4, 4), clip('c', 'v1', 7, 3)];
  const bahnen = bahnMasse(standardSpuren(), 400);
  const uebergang = { id: 'u', trackId: 'v1', aClipId: 'a', bClipId: 'b', type: 'fade', duration: 0.5 };
  const bei = (x: number, y = 100) => uebergangBei([uebergang], clips, bahnen, { x, y }, 60)?.id;
  expect([bei(224), bei(225), bei(255), bei(256), bei(240, 10)]).toEqual([
    undefined,
    'u',
    'u',
    undefined,
    undefined,
  ]);

  const unter = (x: number, ...gewaehlt: string[]) => clipBei(clips, bahnen, { x, y: 100 }, 60, gewaehlt)?.id;
  expect([unter(10), unter(450), unter(450, 'b'), unter(700)]).toEqual(['a', 'c', 'b', undefined]);
});

test('a seam is found where two clips nearly touch, the nearest within reach', () => {
  const clips = [clip('c', 'v1', 10.7, 3), clip('a', 'v1', 0, 5), clip('b', 'v1', 5.3, 5)];
  const naht = (zeit: number, zoom = 100) => nahtSuchen(clips, zeit, zoom)?.a.id;
  expect([naht(5.2), naht(5.29), naht(10.4)]).toEqual(['a', undefined, 'b']);
  expect(naht(6.9, 10)).toBe('a');
  expect(nahtSuchen([clip('a', 'v1', 0, 5), clip('b', 'v1', 5.7, 5)], 5, 100)).toBeNull();
});

test('the ruler’s labels keep their distance and fall on whole frames', () => {
  expect([rasterSchritt(6, 30), rasterSchritt(30, 30), rasterSchritt(0.1, 30)]).toEqual([30, 5, 900]);
  expect(rasterSchritt(400, 25)).toBe(10 / 25);
  expect(rasterSchritt(400, 0)).toBe(0.5);
  expect(linealZeiten(7, 21, 5)).toEqual([5, 10, 15, 20]);
});

test('a timecode counts whole frames', () => {
  expect([zeitcodeText(65.5, 30), zeitcodeText(3661, 25), zeitcodeText(-1), zeitcodeText(0.999, 30)]).toEqual(
    ['00:01:05:15', '01:01:01:00', '00:00:00:00', '00:00:01:00'],
  );
});

test('a lane without changes keeps its list, so that nothing draws it anew', () => {
  const [a, b, c] = [clip('a', 'v1', 0, 1), clip('b', 'v1', 2, 1), clip('c', 'a1', 0, 1)];
  const vorher = jeSpur([a, b, c]);
  const danach = jeSpur([a, b, { ...c, start: 5 }], vorher);
  expect(danach.get('v1')).toBe(vorher.get('v1'));
  expect(danach.get('a1')).not.toBe(vorher.get('a1'));
});
