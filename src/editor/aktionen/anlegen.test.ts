/*
 * Checks what the actions that add clips put on the timeline: results from After Effects, titles,
 * subtitles and films that find their place taken. Each test works on a fresh schnittplatz() and
 * reads the outcome from the store, partly through bildlage and matteFuer, so picture position and
 * matte are judged by the same functions that compute them.
 */
import { expect, test } from 'vitest';
import { medium, schnittplatz } from '../../../tests/schnittplatz.ts';
import { bildlage } from '../../lib/bild/lage.ts';
import { matteFuer } from '../../lib/bild/spurmatte.ts';
import type { Clip } from '../../lib/projekt/typen.ts';

const BAHN = { posX: [0, 5].map((t) => ({ t, v: t / 10 })) };

test.each<[string, Partial<Clip>]>([
  ['small in a corner', { scale: 0.4, posX: 0.2, posY: -0.3, rotation: 20, opacity: 0.5, kf: BAHN }],
  ['in a cell', { platz: { x: 0, y: 0.5, b: 1, h: 0.5, fuellen: true }, scale: 1.2 }],
])('a result from After Effects lies where its clip was: %s', (_, lage) => {
  const { store, a, legen, clip } = schnittplatz();
  const { width, height } = store.getState().project.settings;
  a.addAsset(medium('fertig', 'video', { width, height, hasAudio: false }));
  const id = legen('v1', 2, { ...lage, volume: 0.5 });
  const ersetzt = { clipId: id, spurId: 'v1', start: 2, dauer: 10 };
  const ergebnis = clip(a.aeErgebnisEinsetzen(ersetzt, 'fertig')!);
  const rahmen = { b: width, h: height };
  for (const u of [0, 4]) {
    // The original is measured with its 1920 × 1080 file and the result with a file of frame size,
    // yet both must fill the same box. Second 4 lies between the keyframes of `BAHN`, so the
    // movement is checked too.
    const soll = bildlage(clip(id), u, rahmen, { b: 1920, h: 1080 });
    const ist = bildlage(ergebnis, u, rahmen, rahmen);
    for (const feld of ['x', 'y', 'b', 'h'] as const) expect(ist.kasten[feld]).toBeCloseTo(soll.kasten[feld]);
    expect([ist.drehung, ist.deckkraft]).toEqual([soll.drehung, soll.deckkraft]);
  }

  // Its sound goes on, once, however many results follow.
  const toene = () =>
    store.getState().project.clips.filter((einer) => !einer.disabled && !einer.muted && einer.id !== id);
  expect(toene()).toMatchObject([{ assetId: 'video', start: 2, volume: 0.5 }]);
  a.aeErgebnisEinsetzen(ersetzt, 'fertig');
  expect(toene()).toHaveLength(1);
  // One undo for each of the two insertions; after them the original is alone again and audible.
  a.undo();
  a.undo();
  expect(store.getState().project.clips).toMatchObject([{ id, muted: false }]);
});

test('titles and subtitles fill the same part of a frame with more lines', () => {
  const { store, a, clip } = schnittplatz();
  const groessen = () => {
    const titel = clip(a.addTextClip(null, 0)).text!;
    a.untertitelEinsetzen([{ start: 0, ende: 1, text: 'Hallo' }], {}, true);
    // Takes the first subtitle in the list, so the line from the smaller frame must not still
    // stand before the new one.
    const zeile = store.getState().project.clips.find(({ istUntertitel }) => istUntertitel)!;
    return [titel.size, titel.boxRadius, zeile.text!.size].map(Number);
  };
  a.setSettings({ width: 1920, height: 1080 });
  const hd = groessen();
  a.setSettings({ width: 3840, height: 2160 });
  expect(groessen()).toEqual(hd.map((laenge) => 2 * laenge));
});

test('a film that finds no room comes neither between a picture and its matte nor onto the matte’s track', () => {
  const { store, a, legen, clip } = schnittplatz();
  const film = legen('v1', 0, { spurmatte: 'alpha' });
  const titel = a.addTextClip('v2', 0);
  const matten = () => {
    const { project } = store.getState();
    return [1, 6].map((zeit) => matteFuer(project, clip(film), zeit)?.id ?? null);
  };
  expect(matten()).toEqual([titel, null]);
  // `v1` is taken at both times. At 1 the new film must not slip between picture and title; at 6
  // `v2` is free, but a film there would become the matte where none was.
  for (const start of [1, 6]) {
    a.addClip('video', 'v1', start);
    expect(matten()).toEqual([titel, null]);
  }
});
