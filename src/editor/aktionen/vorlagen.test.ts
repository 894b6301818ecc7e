/*
 * Places titles, templates and appended files through the store's actions, then reads back from
 * the project when they start and end and on which track they lie. Every test gets its store from
 * its own call of `schnittplatz`.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { clipDauer, clipEnde } from '../../lib/tempo/dauer.ts';

test('a lower third is three clips on three tracks over the film, and one undo takes it back', () => {
  const { store, a } = schnittplatz();
  a.patchClip(a.addClip('video', 'v2', 8)!, { trackId: 'v2' });
  const vorher = store.getState().project;
  // The role is only a blank, so the placeholder text is expected in its place.
  const ids = a.vorlageEinsetzen('bb-klassisch', 10, { name: 'Ada', rolle: ' ' }, '#00ff00');
  const { clips, tracks } = store.getState().project;
  const teile = clips.filter(({ id }) => ids.includes(id));
  // The starts are staggered but the ends agree: 10 + 5, 10.22 + 4.78 and 10.34 + 4.66 are all 15.
  expect(teile.map((clip) => [clip.start, clipDauer(clip)])).toEqual([
    [10, 5],
    [10.22, expect.closeTo(4.78)],
    [10.34, expect.closeTo(4.66)],
  ]);
  expect(teile.map(({ text, sticker }) => text?.content ?? sticker?.farbe)).toEqual([
    '#00ff00',
    'Ada',
    'Was die Person macht',
  ]);
  const hoehen = teile.map(({ trackId }) => tracks.find(({ id }) => id === trackId)!.index);
  expect(hoehen).toEqual([2, 3, 4]);
  a.undo();
  // Identity, not equality: one undo has to bring back the very project object from before.
  expect(store.getState().project).toBe(vorher);
});

test('a name goes with the shot that it was set on, which a cut doesn’t end', () => {
  const { store, a } = schnittplatz();
  const erster = a.addClip('video', 'v1', 0)!;
  a.patchClip(erster, { out: 4 });
  a.addClip('image', 'v1', 4);
  a.select([]);
  a.setPlayhead(2);
  // Cuts the shot into 0–2 and 2–4; an end at 2 below would mean that the cut was taken for the
  // end of the shot.
  a.splitAtPlayhead();
  const ende = (id: string) => clipEnde(store.getState().project.clips.find((clip) => clip.id === id)!);
  for (const id of a.vorlageEinsetzen('bb-klassisch', 0)) expect(ende(id)).toBeCloseTo(4);
  expect(ende(a.addTextClip(null, 1, {}, true))).toBe(4);
  // Nobody could read it in what is left of the shot.
  for (const id of a.vorlageEinsetzen('bb-klassisch', 3)) expect(ende(id)).toBeCloseTo(8);
  // Only 2 s of the shot are left here, so the title runs on over the edge at 4.
  for (const id of a.vorlageEinsetzen('titel-gross', 2)) expect(ende(id)).toBeCloseTo(6);
});

test('a title that nobody gave a track lies over the film, not behind it', () => {
  const { store, a } = schnittplatz();
  a.addClip('video', 'v2', 0);
  const id = a.addTextClip(null, 1);
  const { clips, tracks } = store.getState().project;
  const spur = clips.find((clip) => clip.id === id)!.trackId;
  expect(tracks.find((eine) => eine.id === spur)).toMatchObject({ kind: 'video', index: 2 });
});

test('a file that is appended lies behind the whole film; a sound only behind those of its track', () => {
  const { a, legen, clip } = schnittplatz();
  legen('v1', 0);
  legen('v2', 25);
  a.addClip('audio', 'a1', 0);
  // The clip on v2 runs from 25 to 35, so the image has to wait for 35 though v1 is free long
  // before.
  expect(clip(a.appendToTimeline('image')!)).toMatchObject({ trackId: 'v1', start: 35 });
  expect(clip(a.appendToTimeline('audio')!)).toMatchObject({ trackId: 'a1', start: 10 });
});
