/*
 * Starts tracking and stabilising in the running program and carries on with other work before
 * they finish: trimming, exporting, stopping, opening another project. The tests share one program
 * and one test video, but each opens its own project through oeffnen, which returns a function for
 * reading what was saved. verfolgen returns while the tracker is still busy, and the tests that
 * use it depend on that.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { medium } from '../schnittplatz.ts';
import { testbild } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

/** Work that takes long, while the user goes on in the real program. */
const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();
const { seite } = velmo;
/**
 * A string must match the whole name, so that a longer label containing it isn't found too; a
 * pattern sets its own limits.
 */
const knopf = (name: string | RegExp) => seite.getByRole('button', { name, exact: typeof name === 'string' });

/** Long enough that a tracker still runs when a slow machine comes to its question. */
const dauer = 8;
let path: string;
beforeAll(() => {
  path = medien.machen(
    'lang.mp4',
    ...testbild('320x180', dauer, 30),
    '-c:v',
    'libx264',
    '-preset',
    'ultrafast',
  );
});

/** Opens a project with one long clip, which is selected. */
async function oeffnen(name: string) {
  const datei = medium('lang', 'video', {
    path,
    name: 'lang',
    duration: dauer,
    width: 320,
    height: 180,
    fps: 30,
  });
  // The name also serves as the clip's id, which is how the click below finds the clip.
  const clip = { ...medienClip({ lang: datei }, datei, { trackId: 'v1', start: 0 }), id: name };
  const gespeichert = await projektOeffnen(velmo, name, { assets: { lang: datei }, clips: [clip] });
  await seite.locator(`[data-clip=${name}]`).click({ force: true });
  return gespeichert;
}

/** Lets a window follow what it shows, and goes back to the cut. */
async function verfolgen(): Promise<void> {
  await seite.getByRole('tab', { name: 'Farbe' }).first().click();
  await seite.getByRole('radio', { name: 'Profi' }).click();
  await seite.getByRole('tab', { name: 'Fenster', exact: true }).click();
  await seite.getByText('aktiv').click();
  await knopf('Motiv verfolgen').click();
  // A percentage in the label shows that the tracker has really begun. The progress bar awaited at
  // the end shows that it outlives the change of tab.
  await knopf(/^Stopp \(\d+ %\)$/).waitFor();
  await seite.getByRole('tab', { name: 'Schnitt' }).click();
  await seite.getByRole('progressbar', { name: 'Motiv verfolgen' }).waitFor();
}

test('an export waits for a tracker, which goes on in a clip that is trimmed meanwhile', async () => {
  const gespeichert = await oeffnen('verfolgt');
  await seite.keyboard.press('Home');
  // Thirty frames at 30 fps put the playhead at one second. The q key later trims the start of the
  // clip to there, which is why in is expected to be 1.
  for (let i = 0; i < 30; i++) await seite.keyboard.press('ArrowRight');
  await verfolgen();
  await seite.keyboard.press('q');
  await seite.keyboard.press('Control+e');
  const dialog = seite.getByRole('dialog', { name: 'Ausgeben' });
  const exportieren = () => dialog.getByRole('button', { name: 'Exportieren' }).click();
  await exportieren();
  await seite.getByText('Die Verfolgung läuft noch.').waitFor();
  await knopf('Nicht exportieren').click();
  // Declining must leave no file. The second attempt gives no answer to the question and simply
  // waits until the film is finished.
  expect(existsSync(join(velmo.ordner, 'Videos', 'verfolgt.mp4'))).toBe(false);
  await exportieren();
  await dialog.getByText('Fertig — gespeichert unter').waitFor();
  await dialog.getByRole('button', { name: 'Schließen' }).last().click();
  const clip = async () => (await gespeichert()).clips[0];
  await expect.poll(async () => (await clip())?.in).toBeCloseTo(1);
  // Times in the track count from the trimmed start: of 8 seconds 7 remain, so the last entry at 7
  // proves that the tracker reached the end of the recording despite the trim.
  expect((await clip())?.grade?.fenster?.verlauf?.at(-1)?.t).toBeCloseTo(dauer - 1);
});

test('a stabilisation that the user stops can begin anew at once', async () => {
  await oeffnen('ruhig');
  const inspektor = seite.locator('[data-teilbereich=insp]');
  await inspektor.getByRole('tab', { name: 'Video', exact: true }).click();
  const stabilisieren = inspektor.getByRole('button', { name: 'Stabilisieren', exact: true });
  await stabilisieren.first().click();
  // Two buttons can carry this name; the last one starts the run, as the Stopp button that follows
  // shows.
  await stabilisieren.last().click();
  await knopf('Stopp').waitFor();
  await knopf('Stopp').click();
  // Clicked straight after the stop, with no wait between. If the stopped run still blocked a new
  // one, the success message would never come.
  await stabilisieren.last().click();
  await seite.getByText('Stabilisiert – die neue Datei liegt unter').waitFor();
});

test('another project waits for work on the open one, which keeps what that has found', async () => {
  const gespeichert = await oeffnen('erstes');
  await verfolgen();
  await oeffnen('zweites');
  // This reader came from the first oeffnen, so it is asked about the first project although the
  // second is open by now. More than one entry means that the results found before the switch were
  // kept.
  const { grade } = (await gespeichert()).clips[0]!;
  expect(grade?.fenster?.verlauf?.length).toBeGreaterThan(1);
});
