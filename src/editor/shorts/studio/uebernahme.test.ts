/*
 * Runs against the real editor store to check that taking all shorts over twice appends only the
 * new ones.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../../tests/schnittplatz.ts';
import { editorStore } from '../../store/store.ts';
import { alleShortsUebernehmen } from './uebernahme.ts';

/**
 * Reads the store anew on each call, because a state kept from before an action would show the old
 * project.
 */
const jetzt = () => editorStore.getState();

test('shorts that came into the film before stay there once when new ones follow', () => {
  jetzt().newProject();
  jetzt().addAsset(medium('vortrag', 'video', { duration: 100 }));
  jetzt().addClip('vortrag', null, 0);
  const [aufnahme] = jetzt().project.clips;
  const short = (name: string, von: number, zuschnitt = { x: 0, y: 0, b: 0.5, h: 1 }) =>
    jetzt().shortAnlegen({
      name,
      clips: [
        { ...aufnahme!, id: name, in: von, out: von + 10, shortsGruppe: name, shortsZone: 0, zuschnitt },
      ],
    });
  short('A', 20);
  alleShortsUebernehmen();
  expect(jetzt().playhead).toBe(100);
  short('B', 40);
  // Same range as A but another crop, so it must count as a short of its own.
  short('A with another layout', 20, { x: 0.5, y: 0, b: 0.5, h: 1 });
  alleShortsUebernehmen();
  // The film ends at 100 and each short lasts 10. A goes to 100 in the first round; the second
  // skips it and puts the other two at 110 and 120.
  expect(jetzt().project.clips.map((clip) => [clip.start, clip.in])).toEqual([
    [0, 0],
    [100, 20],
    [110, 40],
    [120, 20],
  ]);
  expect(jetzt().statusMessage).toContain('ans Ende. 1 lag schon dort. Rückgängig');
});
