import { expect, test } from 'vitest';
import { medium } from '../../../../tests/schnittplatz.ts';
import { editorStore } from '../../store/store.ts';
import { alleShortsUebernehmen } from './uebernahme.ts';

const jetzt = () => editorStore.getState();

test('shorts that came into the film before stay there once when new ones follow', () => {
  jetzt().newProject();
  jetzt().addAsset(medium('vortrag', 'video', { duration: 100 }));
  jetzt().addClip('vortrag', null, 0);
  const [aufnahme] = jetzt().project.clips;
  const short = (name: string, von: number) =>
    jetzt().shortAnlegen({
      name,
      clips: [{ ...aufnahme!, id: name, in: von, out: von + 10, shortsGruppe: name, shortsZone: 0 }],
    });
  short('A', 20);
  alleShortsUebernehmen();
  expect(jetzt().playhead).toBe(100);
  short('B', 40);
  alleShortsUebernehmen();
  expect(jetzt().project.clips.map((clip) => [clip.start, clip.in])).toEqual([
    [0, 0],
    [100, 20],
    [110, 40],
  ]);
  expect(jetzt().statusMessage).toContain('Nicht übernommen: A (liegt schon dort).');
});
