/*
 * Moves the playhead, selects by side and fits the zoom, each against positions that follow from a
 * few clips with known edges. Two titles end to end serve for most of it; the cut of a film gets
 * clips on a picture track and a sound track.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { neuerEditorStore } from '../store/store.ts';

/** Titles at 1–5 s and 5–9 s. */
function zweiTitel() {
  const store = neuerEditorStore();
  const a = store.getState();
  return { store, a, ids: [a.addTextClip('v1', 1), a.addTextClip('v1', 5)] };
}

test('the playhead jumps from edge to edge and stops at the last one', () => {
  const { store, a } = zweiTitel();
  // The edges are 0, 1, 5 and 9. Both titles share 5, which takes one jump, and beyond 9 or 0 the
  // playhead stays.
  const spruenge = [1, 1, 1, 1, -1, -1, -1, -1].map((richtung) => {
    a.gotoCut(richtung);
    return store.getState().playhead;
  });
  expect(spruenge).toEqual([1, 5, 9, 9, 5, 1, 0, 0]);
});

test('selecting a side takes the clips that reach over the playhead along', () => {
  const { store, a, ids } = zweiTitel();
  // At 5 the first title has just ended and the second only begins, so the left side holds one
  // clip.
  a.setPlayhead(5);
  a.selectSeite('links');
  expect(store.getState()).toMatchObject({
    selectedClipIds: [ids[0]],
    statusMessage: '1 Clip(s) links ausgewählt.',
  });
  // The first title still has 0.1 s to run here, so it belongs to the right side too.
  a.setPlayhead(4.9);
  a.selectSeite('rechts');
  expect(store.getState().selectedClipIds).toEqual(ids);
  a.patchTrack('v1', { locked: true });
  a.selectAll();
  expect(store.getState().selectedClipIds).toEqual([]);
});

test.each([
  { was: 'is heard before he is seen', schnitt: 4 },
  { was: 'goes on speaking behind his picture', schnitt: 6 },
])('at a cut of the film who $was is selected with that', ({ schnitt }) => {
  const { store, a, legen } = schnittplatz();
  const ton = { assetId: 'audio' };
  const davor = [legen('v1', 0, { out: 5 }), legen('a1', 0, { ...ton, out: schnitt })];
  // With the sound cut at 4, this sound runs from 4 to 10 and reaches over the playhead at 5, yet
  // it must go with the right side only.
  const danach = [legen('v1', 5, { out: 5 }), legen('a1', schnitt, { ...ton, out: 10 - schnitt })];
  a.setPlayhead(5);
  const gewaehlt = (['links', 'rechts'] as const).map((seite) => {
    a.selectSeite(seite);
    return store.getState().selectedClipIds;
  });
  expect(gewaehlt).toEqual([davor, danach]);
});

test('the timeline fits into its window, and an empty one gets the largest fit', () => {
  const { store, a } = zweiTitel();
  // (940 − 40) / 9 s gives 100 pixels per second.
  a.zoomToFit(940);
  expect(store.getState().zoom).toBe(100);
  a.newProject();
  expect(store.getState().zoom).toBe(60);
  // A length of 0 counts as 1 s, which would give 960; the upper limit makes it 400.
  a.zoomToFit(1000);
  expect(store.getState().zoom).toBe(400);
  const tage = 48 * 3600;
  a.patchClip(a.addTextClip('v1', 0), { out: tage });
  a.zoomToFit(1000);
  expect(store.getState().zoom * tage).toBeCloseTo(960);
});
