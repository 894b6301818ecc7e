/*
 * Checks that tempoSetzen keeps sound, picture and title together when ripple is on. The store is
 * shared, so the test sets up its own project and puts the ripple switch back at the end.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { editorStore } from '../store/store.ts';
import { tempoSetzen } from './tempo.ts';

test('a whole talk at another tempo stays in step, whichever of its clips came first', () => {
  const a = editorStore.getState();
  a.newProject();
  a.addAsset(medium('recorder', 'audio'));
  a.addAsset(medium('kamera', 'video'));
  a.addClip('recorder', 'a1', 0);
  a.addTextClip('v2', 4);
  a.addClip('kamera', 'v1', 0);
  a.select([]);
  a.setPlayhead(4);
  a.splitAllAtPlayhead();
  a.toggleRipple();
  const { project, past } = editorStore.getState();
  // The ids go in as the project holds them, with the recorder added first; tempoSetzen has to
  // sort the film to the front itself.
  tempoSetzen(
    project.clips.map(({ id }) => id),
    2,
  );
  const danach = editorStore.getState();
  const lage = danach.project.clips.map((clip) => [clip.trackId, clip.start, clipEnde(clip)]);
  // At double speed the cut at 4 moves to 2, and the title that began there moves along. Sorting
  // makes the comparison independent of the order of clips in the project.
  expect(lage.sort()).toEqual([
    ['a1', 0, 2],
    ['a1', 2, 5],
    ['v1', 0, 2],
    ['v1', 2, 5],
    ['v2', 2, 4],
  ]);
  expect(danach.past).toHaveLength(past.length + 1);
  a.toggleRipple();
});
