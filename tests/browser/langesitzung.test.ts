/*
 * Opens, plays and closes a project four times and counts through the browser's debugging protocol
 * how many video elements outside the document are still in memory. The count after the first
 * round is the measure for the last, so only growth from round to round fails the test.
 */
import { expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { medium } from '../schnittplatz.ts';
import { testbild, testton } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

test('monitors that have gone leave no videos behind, also when they shaped the sound', async () => {
  const { seite } = velmo;
  const path = medien.machen('ton.mp4', ...testbild('160x90', 5), ...testton(5));
  const film = medium('ton', 'video', { path, duration: 5, width: 160, height: 90 });
  const assets = { [film.id]: film };
  const cdp = await seite.context().newCDPSession(seite);
  const videos = async () => {
    // Without this, elements that nothing refers to any more but that haven't been collected yet
    // could be counted as left behind.
    await cdp.send('HeapProfiler.collectGarbage');
    const { result } = await cdp.send('Runtime.evaluate', { expression: 'HTMLVideoElement.prototype' });
    const { objects } = await cdp.send('Runtime.queryObjects', { prototypeObjectId: result.objectId! });
    const antwort = await cdp.send('Runtime.callFunctionOn', {
      objectId: objects.objectId!,
      functionDeclaration: 'function () { return this.filter((video) => !video.isConnected).length; }',
      returnByValue: true,
    });
    // The handle refers to an array of all the videos found. Kept, it would hold them in memory
    // itself and spoil the next count.
    await cdp.send('Runtime.releaseObject', { objectId: objects.objectId! });
    return antwort.result.value as number;
  };

  let nachDemErsten = 0;
  for (const mal of [1, 2, 3, 4]) {
    const clip = medienClip(assets, film, { trackId: 'v1', start: 0 });
    // A changed equaliser makes the monitor send the sound through its audio chain, the case in
    // which an element could be held on to.
    const eq = { tief: 6, mitte: 0, hoch: 0 };
    await projektOeffnen(velmo, `Klang${mal}`, { assets, clips: [{ ...clip, id: `clip${mal}`, eq }] });
    await seite.keyboard.press('Space');
    const kopf = seite.getByLabel('Abspielkopf').first();
    // Waits until the last two digits are no longer 00, so playback has really moved on before it
    // is stopped.
    await expect.poll(() => kopf.textContent()).toMatch(/[1-9]$|[1-9]\d$/);
    await seite.keyboard.press('Space');
    await seite.keyboard.press('Control+n');
    await seite.getByRole('button', { name: /^Neues Projekt/ }).waitFor();
    // Taken once the start page is up. With one video left per round, a first count of 1 would
    // grow to 4 and exceed the permitted 2.
    if (mal === 1) nachDemErsten = await videos();
  }
  // The start page still wants the picture of the last monitor.
  await expect.poll(videos).toBeLessThanOrEqual(nachDemErsten + 1);
});
