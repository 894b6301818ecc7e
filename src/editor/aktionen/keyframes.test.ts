/*
 * Exercises setting, filling in, removing and switching off keyframes at the playhead, against a
 * real store. Each test makes a fresh text clip through one helper, moves the playhead and reads
 * the clip or the status line back. Keyframe times count from the start of the clip, so with the
 * clip at 2 s a playhead at 3 s gives t = 1.
 */
import { expect, test } from 'vitest';
import { neuerEditorStore } from '../store/store.ts';

/** A title from 2 s to 6 s with the playhead at a time of the timeline. */
function titel(playhead: number) {
  const store = neuerEditorStore();
  const a = store.getState();
  const id = a.addTextClip(null, 2);
  a.setPlayhead(playhead);
  return { store, a, id, clip: () => store.getState().project.clips[0]! };
}

// Half a millisecond outside either edge still meets the clip, and the time is pulled to the edge:
// 6.0005 gives 4, 1.9995 gives 0. Two milliseconds past the end are refused.
test.each([
  [6.0005, 'Keyframe gesetzt.', 4],
  [6.002, 'Der Abspielkopf steht nicht über diesem Clip.', undefined],
  [1.9995, 'Keyframe gesetzt.', 0],
  [1, 'Der Abspielkopf steht nicht über diesem Clip.', undefined],
])('with the playhead at %d s: %s', (playhead, status, t) => {
  const { store, a, id, clip } = titel(playhead);
  a.kfSetzen(id, 'scale', 2);
  expect(store.getState().statusMessage).toBe(status);
  expect(clip().kf?.scale?.[0]?.t).toBe(t);
});

test('a keyframe without a value keeps what the picture shows', () => {
  const { a, id, clip } = titel(3);
  a.kfSetzen(id, 'opacity', 0);
  a.setPlayhead(5);
  a.kfSetzen(id, 'opacity', 1);
  a.setPlayhead(4);
  // Without a value the one between the neighbours is taken: halfway from 0 at t = 1 to 1 at t = 3
  // is 0.5.
  a.kfSetzen(id, 'opacity');
  expect(clip().kf?.opacity).toEqual([
    { t: 1, v: 0 },
    { t: 2, v: 0.5 },
    { t: 3, v: 1 },
  ]);
  a.kfAus(id, 'opacity');
  expect(clip()).toMatchObject({ opacity: 0.5 });
  expect(clip()).not.toHaveProperty('kf');
});

test('removing the last keyframe leaves no empty list behind', () => {
  const { store, a, id, clip } = titel(3);
  a.kfSetzen(id, 'posX', 0.1);
  // 0.03 s beside the keyframe still counts as on it.
  a.setPlayhead(3.03);
  a.kfLoeschen(id, 'posX');
  expect(clip()).not.toHaveProperty('kf');
  a.kfLoeschen(id, 'posX');
  expect(store.getState().statusMessage).toBe('Hier liegt kein Keyframe.');
});

test('all keyframes at once: five for the picture, the volume alone on a sound track', () => {
  const { store, a, id, clip } = titel(3);
  expect(a.kfAlleSetzen(id)).toBe(5);
  expect(Object.keys(clip().kf!)).toEqual(['scale', 'posX', 'posY', 'rotation', 'opacity']);
  a.undo();
  a.patchClip(id, { trackId: 'a1' });
  expect(a.kfAlleSetzen(id)).toBe(1);
  expect(clip().kf).toEqual({ volume: [{ t: 1, v: 1 }] });
  expect(store.getState().statusMessage).toBe('Keyframe gesetzt (Lautstärke).');
});
