/*
 * Builds small films at 30 fps, takes them through `filmabschnitte` and `inStrecken`, and checks
 * where the runs end. Their lengths and cuts are chosen so that the limits on frames or work, or
 * the doubled work of a short run, decide the result. Titles are looked at apart, because one that
 * lies on top leaves the sections below it whole.
 */
import { expect, test } from 'vitest';
import { neuerClip, textClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip } from '../projekt/typen.ts';
import { filmabschnitte } from './filmplan.ts';
import { inStrecken } from './strecken.ts';

/**
 * Clips share the recording `m`, so the gaps between them decide what a cut costs. `out` is a
 * place in the file: who moves `in` must move `out` too.
 */
const film = (start: number, dauer: number, felder: Partial<Clip> = {}) =>
  neuerClip({
    type: 'media',
    assetId: 'm',
    trackId: 'v1',
    label: '',
    color: '',
    start,
    out: dauer,
    ...felder,
  });
const titel = (start: number, dauer: number) => ({ ...textClip({ trackId: 'v2', start }), out: dauer });
const strecken = (...clips: Clip[]) =>
  inStrecken(filmabschnitte({ ...neuesProjekt(), clips }, 30), { frames: 300, bilder: 12 });

test('a subtitle for every word cuts nothing below it', () => {
  const worte = Array.from({ length: 20 }, (_, i) => titel(0.3 * i, 0.3));
  const [einzige, ...weitere] = strecken(film(0, 8), ...worte);
  expect(weitere).toEqual([]);
  expect(einzige!.abschnitte).toHaveLength(1);
  // Work comes to 1 + 20 × 0.25 = 6 of 12. The words end at 6 s, so the last two seconds have an
  // overlay without clips.
  expect(einzige!.auflagen.map(({ clips }) => clips.length)).toEqual([...worte.map(() => 1), 0]);
});

test('hundreds of words are shared out among several runs', () => {
  const worte = Array.from({ length: 300 }, (_, i) => titel(0.1 * i, 0.1));
  const jeLauf = strecken(film(0, 30), ...worte).map(({ auflagen }) => auflagen.length);
  // 1 + 44 × 0.25 is exactly 12, so the 45th title begins a new run.
  expect(Math.max(...jeLauf)).toBeLessThan(50);
  expect(jeLauf.length).toBeLessThan(9);
});

test('a run takes on many cuts of one recording, and few of several places', () => {
  const schnitte = (abstand: number) =>
    strecken(
      ...Array.from({ length: 30 }, (_, i) =>
        film(i / 3, 1 / 3, { in: i * abstand, out: i * abstand + 1 / 3 }),
      ),
    );
  // Only 2/3 s of the file is skipped at each cut, so the work is 1 + 29 × 0.25 = 8.25.
  expect(schnitte(1)).toHaveLength(1);
  // Skipping more than 9 s makes every cut cost 1: runs of 12, 12 and 6.
  expect(schnitte(10)).toHaveLength(3);
});

test('a title under a picture stays there', () => {
  const bild = film(1, 1, { trackId: 'v3', scale: 0.3 });
  const projekt = neuesProjekt();
  const tracks = [...projekt.tracks, { ...projekt.tracks[1]!, id: 'v3', index: 2 }];
  const clips = [film(0, 4), titel(0, 3), bild];
  const [strecke] = inStrecken(filmabschnitte({ ...projekt, tracks, clips }, 30), {
    frames: 300,
    bilder: 12,
  });
  expect(strecke!.auflagen.flatMap(({ clips }) => clips)).toEqual([]);
  expect(strecke!.abschnitte.map(({ schichten }) => schichten.length)).toEqual([2, 3, 2, 1]);
});

test('the runs of a film follow each other without a gap, none of them too long', () => {
  const geschnitten = strecken(...Array.from({ length: 40 }, (_, i) => film(i * 0.7, 0.7)), film(28, 35.5));
  expect(geschnitten[0]!.von).toBe(0);
  expect(geschnitten.at(-1)!.bis).toBe(1905);
  for (const [i, { von, bis, abschnitte }] of geschnitten.entries()) {
    expect(von).toBe(geschnitten[i - 1]?.bis ?? 0);
    expect(bis - von).toBeLessThanOrEqual(300);
    expect(abschnitte.length).toBeLessThanOrEqual(12);
    expect([abschnitte[0]!.von, abschnitte.at(-1)!.bis]).toEqual([von, bis]);
  }
});

test('a run holds few pictures, but more rather than being short', () => {
  const laengen = (dauer: number) => {
    const clips = Array.from({ length: 24 }, (_, i) => film(i * dauer, dauer));
    const abschnitte = filmabschnitte({ ...neuesProjekt(), clips }, 30);
    return inStrecken(abschnitte, { frames: 600, bilder: 6, kurz: 120 }).map(({ bis, von }) => bis - von);
  };
  expect(laengen(1)).toEqual([180, 180, 180, 180]);
  // The seventh picture begins at frame 90, where a run may still hold 12. The ninth begins at
  // 120, where 6 counts again.
  expect(laengen(0.5)).toEqual([120, 120, 120]);
});
