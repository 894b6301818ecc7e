import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { medienClip, textClip } from '../../lib/clip/bauen.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { neuerEditorStore } from '../store/store.ts';

const podcast = medium('podcast', 'video', { duration: 60 });

/** An editor with a long recording, and clips that show zones of it. */
function studio() {
  const store = neuerEditorStore();
  const a = store.getState();
  a.addAsset(podcast);
  a.setSettings({ fps: 50 });
  const zone = (id: string, start: number, shortsZone: number, bis = start + 5): Clip => ({
    ...medienClip({ podcast }, podcast, { trackId: '', start }),
    ...{ id, in: start, out: bis, shortsZone },
  });
  const lage = () => {
    const { tracks, clips } = store.getState().project;
    return Object.fromEntries(clips.map((c) => [c.id, tracks.find(({ id }) => id === c.trackId)!.name]));
  };
  return { store, a, zone, lage };
}

test('a short lies in a timeline of its own, from its first moment, in the source’s frame rate', () => {
  const { store, a, zone, lage } = studio();
  const paar = { type: 'fade', duration: 0.2 };
  const haupt = store.getState().project.clips;
  const id = a.shortsInSequenz(
    'Short',
    { width: 1080, height: 1920 },
    [zone('oben', 20, 0), zone('unten', 20, 1), zone('danach', 25, 0)],
    2,
    undefined,
    [
      { ...paar, aClipId: 'oben', bClipId: 'danach' },
      { ...paar, aClipId: 'unten', bClipId: 'danach' },
    ],
  );
  const { project, selectedClipIds } = store.getState();
  expect(project).toMatchObject({
    aktiveSequenz: id,
    settings: { width: 1080, height: 1920, fps: 50 },
    transitions: [{ aClipId: 'oben', bClipId: 'danach' }],
  });
  expect(project.clips.map(({ start }) => start)).toEqual([0, 0, 5]);
  expect([lage(), selectedClipIds]).toEqual([
    { oben: 'Video 1', unten: 'Video 2', danach: 'Video 1' },
    ['oben'],
  ]);
  a.undo();
  expect(store.getState().project.clips).toEqual(haupt);
  expect(store.getState().project.sequenzen?.some((eine) => eine.id === id) ?? false).toBe(false);
});

test('a short can be made while another timeline is being cut', () => {
  const { store, a, zone } = studio();
  const { clips } = store.getState().project;
  const id = a.shortAnlegen({ name: 'Short', clips: [zone('neu', 7, 0)] });
  const { project } = store.getState();
  expect(project.clips).toEqual(clips);
  expect(project.aktiveSequenz).not.toBe(id);
  expect(project.sequenzen!.at(-1)).toMatchObject({
    id,
    art: 'short',
    quelleSeqId: project.aktiveSequenz,
    clips: [{ id: 'neu', start: 0 }],
  });
});

test('subtitles stay over the picture when it is laid out in more windows', () => {
  const { a, zone, lage } = studio();
  const titel = { ...textClip({ trackId: '', start: 1 }), id: 'titel', shortsZone: 1 };
  a.shortsInSequenz('Short', {}, [zone('a', 0, 0), titel], 2);
  const ids = a.shortsErsetzen(['a'], [zone('b', 0, 0), zone('c', 0, 1)], 2);
  expect([ids, lage()]).toEqual([['b', 'c'], { titel: 'Video 3', b: 'Video 1', c: 'Video 2' }]);
  a.undo();
  expect(lage()).toEqual({ a: 'Video 1', titel: 'Video 2' });
});
