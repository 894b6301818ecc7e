/*
 * Checks what a try at background removal does to the clip when it ends well, badly or too late. A
 * stub on window stands in for the calculation, and each test settles its promise, so settings can
 * change between start and end. The tests share one editor store, which is loaded with a new
 * project and one video clip before each of them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { medium } from '../../../../tests/schnittplatz.ts';
import { clipMitId } from '../../../lib/clip/finden.ts';
import { neuesProjekt } from '../../../lib/projekt/neu.ts';
import { editorStore } from '../../store/store.ts';
import { freistellenStarten, freistellung, freistellwerte, probeVergessen } from './freistellungslauf.ts';

/**
 * Serves for its actions only; clip() asks the store again because this state is a snapshot.
 */
const a = editorStore.getState();
let clipId: string;
const clip = () => clipMitId(editorStore.getState().project.clips, clipId)!;
const urteil = (gut: boolean) => ({ urteil: { gut, text: 'Urteil', anteil: 0.3, saum: 0 } });

beforeEach(() => {
  a.loadProject({ ...neuesProjekt('Film'), assets: { v: medium('v', 'video') } }, null);
  clipId = a.addClip('v', 'v1', 0)!;
});
afterEach(() => vi.unstubAllGlobals());

/** A try that ends when the test says so. */
function probe() {
  // The Promise constructor runs its callback at once, so enden is the real resolver before probe
  // returns.
  let enden = (_: ReturnType<typeof urteil>) => {};
  const ergebnis = new Promise<ReturnType<typeof urteil>>((weiter) => {
    enden = weiter;
  });
  vi.stubGlobal('window', { __velmoFreistellen: () => ergebnis });
  const lauf = freistellenStarten(clip());
  // Waits for the run itself too, so its result is in the store before anything is expected.
  return async (gut: boolean) => {
    enden(urteil(gut));
    await lauf;
  };
}

test('a good try takes the background away, with the edge as it was set meanwhile', async () => {
  const beenden = probe();
  a.freistellungSetzen(clipId, { weichheit: 0.5 });
  await beenden(true);
  expect(freistellwerte(clip())).toMatchObject({ an: true, weichheit: 0.5 });
  // Two undos, one for the result and one for the edge, lead back to a clip without kiMaske.
  a.undo();
  a.undo();
  expect(clip().kiMaske).toBeUndefined();
});

test('a poor try changes nothing', async () => {
  await probe()(false);
  expect(clip().kiMaske).toBeUndefined();
  expect(freistellung.getState().ergebnis?.text).toBe('Urteil');
});

test('a try with a method that was given up meanwhile changes nothing, and the next one can begin', async () => {
  const beenden = probe();
  // The same order as in the method chips: forget first, then change the method.
  probeVergessen(clipId);
  a.freistellungSetzen(clipId, { verfahren: 'objekt' });
  await beenden(true);
  expect(freistellwerte(clip()).an).toBe(false);
  await probe()(true);
  expect(freistellwerte(clip())).toMatchObject({ an: true, verfahren: 'objekt' });
});
