/*
 * Runs the keyframe command on a real editor store and checks the clip's keyframe lists, the
 * status message and that a single undo restores the lists.
 */
import { expect, test } from 'vitest';
import { neuerEditorStore } from '../store/store.ts';
import { keyframesAmKopf } from './keyframes.ts';

test('one press of the key sets all properties that move, and one undo takes them back', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  const id = a.addTextClip(null, 0);
  const kf = { scale: [{ t: 0, v: 1 }], posX: [{ t: 0, v: 0.5 }] };
  a.patchClips([{ id, patch: { kf } }]);
  a.select([id]);
  a.setPlayhead(2);

  keyframesAmKopf(store.getState());
  // A function, so that each check reads the store's current state and not a clip fetched before
  // the undo.
  const clip = () => store.getState().project.clips[0];
  expect(clip()?.kf).toEqual({
    scale: [...kf.scale, { t: 2, v: 1 }],
    posX: [...kf.posX, { t: 2, v: 0.5 }],
  });
  expect(store.getState().statusMessage).toBe('Keyframe gesetzt (Größe, Position waagerecht).');
  a.undo();
  expect(clip()?.kf).toEqual(kf);
});
