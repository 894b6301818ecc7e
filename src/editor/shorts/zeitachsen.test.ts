/*
 * Plays one session through the shared editor store: two recordings, a short made from the second,
 * and an ad copied from a clip of the open timeline. The steps depend on their order, since the
 * store keeps the open timeline and the selection between them.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { editorStore } from '../store/store.ts';
import { setShortsEntwurf } from './entwurf.ts';
import { layoutAnwenden } from './layoutanwenden.ts';
import { studioquelle } from './quelle.ts';
import { gespeicherteShorts, offenerShort, zurQuelle } from './zeitachsen.ts';

const jetzt = () => editorStore.getState();

test('ads are no shorts, and from a short the way back leads to the recording that it shows', async () => {
  jetzt().newProject();
  for (const id of ['intro', 'vortrag']) jetzt().addAsset(medium(id, 'video', { duration: 100 }));
  jetzt().addClip('intro', null, 0);
  const vortrag = jetzt().addClip('vortrag', null, 100)!;
  jetzt().select([vortrag]);
  setShortsEntwurf({ layout: 'solo', zonen: [], maxDauer: 60 });
  await layoutAnwenden();
  const short = offenerShort(jetzt())!;
  const [clip] = jetzt().project.clips;
  // Without shortsGruppe but with a shortsZone, even 0, the copy counts as an ad.
  const anzeige = jetzt().shortAnlegen({
    name: 'Anzeige',
    clips: [{ ...clip!, id: 'ad', shortsGruppe: undefined, shortsZone: 0 }],
  });
  expect(gespeicherteShorts(jetzt().project).map(({ id }) => id)).toEqual([short.id]);

  // Empties the selection, so that the recording found below can't stem from the earlier select.
  jetzt().select([]);
  zurQuelle();
  expect(studioquelle()!.clip.id).toBe(vortrag);
  jetzt().sequenzOeffnen(anzeige);
  expect(offenerShort(jetzt())).toBeUndefined();
});
