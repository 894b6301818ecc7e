/*
 * Saves three versions of one project file and checks which pictures are taken from its clips, and
 * what stands in when there are no clips.
 */
import { afterAll, expect, test } from 'vitest';
import { medienordner, testbild } from '../../tests/testmedien.ts';
import { projektbilder } from './projektbilder.ts';
import { speichern } from './projektdatei.ts';

const { machen, pfad, aufraeumen } = medienordner();
afterAll(aufraeumen);

test('a project shows itself by the first clips whose files are there', async () => {
  const assets = {
    foto: { kind: 'image', path: machen('foto.jpg', ...testbild()) },
    fort: { kind: 'video', path: pfad('fort.mp4') },
    film: { kind: 'video', path: machen('film.mp4', ...testbild()) },
  };
  const tracks = [{ id: 'v1', kind: 'video', name: 'Video 1', index: 0 }];
  const clip = (assetId: string, start: number, mehr = {}) => ({
    type: 'media',
    trackId: 'v1',
    assetId,
    start,
    ...mehr,
  });
  const projekt = (clips: object[]) => speichern({ assets, tracks, clips }, pfad('Film.velmoproj'));

  await projekt([clip('film', 3), clip('fort', 2), clip('foto', 1), clip('foto', 0, { disabled: true })]);
  // The photo gives one picture, the missing file none, the film three: 1 + 0 + 3 = 4. If the
  // disabled clip took one of the three places, the film would drop out.
  const bilder = await projektbilder(pfad('Film.velmoproj'));
  expect(bilder).toHaveLength(4);
  expect(new Set(bilder).size).toBe(4);

  await projekt([clip('foto', 0), clip('fort', 1), clip('fort', 2), clip('film', 3)]);
  // The film comes fourth by its start, so it isn't tried even though two clips before it give
  // nothing.
  expect(await projektbilder(pfad('Film.velmoproj'))).toEqual([bilder[0]]);

  await projekt([]);
  // Without clips the media themselves are used in their order in the record, the photo first.
  expect((await projektbilder(pfad('Film.velmoproj')))[0]).toBe(bilder[0]);
});
