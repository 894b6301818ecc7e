/*
 * Hands clips over to After Effects through the dialog and checks the folder that comes of it,
 * with a film, a script and a JSON file. After Effects itself is not needed: the first test plays
 * its part by laying a finished film into that folder. Both tests use one running program, so the
 * second starts from the state in which the first leaves it.
 */
import { execFileSync } from 'node:child_process';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { maskeNeu } from '../../src/lib/bild/masken.ts';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import { medium } from '../schnittplatz.ts';
import { testbild, testton } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

test('a clip is handed over without After Effects, and its result takes its place in one step', async () => {
  const { seite, dialog, ordner } = velmo;
  const path = medien.machen('see.mp4', ...testbild('320x180', 2, 30), ...testton(2));
  const assets = { m: medium('m', 'video', { path, duration: 2, fps: 30, width: 320, height: 180 }) };
  const projekt = neuesProjekt('Übergabe');
  // Project and film have the same size, so the pixel offsets below fit whichever of the two the
  // handed film follows.
  Object.assign(projekt.settings, { width: 320, height: 180 });
  // Label and id are fixed because the folder and the film are named after them: `See.mp4` and
  // `see123` become `See_see123`.
  const clip = {
    ...medienClip(assets, assets.m, { trackId: 'v1', start: 0 }),
    ...{ id: 'see123', label: 'See.mp4', masken: [maskeNeu('m')] },
  };
  const datei = join(ordner, 'a.velmoproj');
  writeFileSync(datei, JSON.stringify({ ...projekt, assets, clips: [clip] }));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  // `force` skips Playwright's check of whether something else lies over the clip.
  await seite.locator('[data-clip=see123]').click({ force: true });
  await seite.getByRole('button', { name: 'After Effects', exact: true }).click();
  await seite.getByRole('button', { name: 'Diesen Clip an After Effects übergeben' }).click();
  const fenster = seite.getByRole('dialog', { name: 'An After Effects übergeben' });
  await fenster.getByText('keine After-Effects-Installation gefunden').waitFor();
  await fenster.getByRole('button', { name: 'Clip übergeben' }).click();
  // The folder already holds the source film, which must not be taken for a result.
  await fenster.getByRole('button', { name: 'Nach Ergebnis sehen' }).click();
  await fenster.getByText('noch kein gerendertes Ergebnis').waitFor();

  const ort = join(ordner, 'Videos', 'Velmo', 'After Effects', 'See_see123');
  const quelle = join(ort, 'See_see123_quelle.mov');
  // Turns the alpha channel of the first frame into one grey byte per pixel, row by row, so the
  // pixel at x and y is byte y * 320 + x.
  const deckung = ['-frames:v', '1', '-vf', 'alphaextract,format=gray', '-f', 'rawvideo', '-'];
  const bild = execFileSync('ffmpeg', ['-v', 'error', '-i', quelle, ...deckung]);
  // Byte 0 is the top left corner; 90 * 320 + 160 = 28960 is the middle of the frame. The new mask
  // leaves out the corner and covers the middle.
  expect(bild[0], 'outside of the mask').toBe(0);
  // Some versions of FFmpeg round full opacity down.
  expect(bild[90 * 320 + 160], 'inside of the mask').toBeGreaterThan(253);
  // The script holds the path as a quoted string, so it is compared in that form, with backslashes
  // escaped.
  expect(readFileSync(join(ort, 'velmo-uebergabe.jsx'), 'utf8')).toContain(JSON.stringify(quelle));
  // The full list, not just a part of it, so that a temporary file left behind would show.
  expect(readdirSync(ort).sort()).toEqual([
    'See_see123_quelle.mov',
    'velmo-uebergabe.json',
    'velmo-uebergabe.jsx',
  ]);

  // A copy of the source film serves as the result, since it surely can be read as a film.
  writeFileSync(join(ort, 'fertig.mov'), readFileSync(quelle));
  // Days may lie between: the dialog finds the result when it opens again.
  await seite.keyboard.press('Escape');
  // Without this wait the locator could still find the old dialog, which has not looked into the
  // folder again.
  await fenster.waitFor({ state: 'detached' });
  await seite.getByRole('button', { name: 'Diesen Clip an After Effects übergeben' }).click();
  await fenster.getByRole('button', { name: /^fertig\.mov/ }).click();
  await fenster.waitFor({ state: 'detached' });
  const clips = seite.locator('[data-clip]');
  // The clip, its result, and its sound, which goes on.
  expect(await clips.count()).toBe(3);
  await seite.keyboard.press('Control+z');
  // A single undo has to lead from three clips back to one, and the count of media below shows
  // that the medium of the result goes with them.
  await expect.poll(() => clips.count()).toBe(1);
  expect(await seite.locator('[data-medium]').count()).toBe(1);
});

test('a clip is handed over to its end while another project is opened', async () => {
  const { seite, ordner } = velmo;
  // Larger and longer than the film of the first test, to leave time for the steps while the
  // handover runs. `ultrafast` only shortens the making of the test film.
  const path = medien.machen('lang.mp4', ...testbild('640x360', 5, 30), '-preset', 'ultrafast');
  const assets = { m: medium('m', 'video', { path, duration: 5, fps: 30, width: 640, height: 360 }) };
  const clip = medienClip(assets, assets.m, { trackId: 'v1', start: 0 });
  await projektOeffnen(velmo, 'Erstes', { assets, clips: [{ ...clip, id: 'lang12', label: 'Lang' }] });
  await seite.locator('[data-clip=lang12]').click({ force: true });
  const abschnitt = seite.getByRole('button', { name: 'After Effects', exact: true });
  // It stays as the test before has left it.
  if ((await abschnitt.getAttribute('aria-expanded')) !== 'true') await abschnitt.click();
  await seite.getByRole('button', { name: 'Diesen Clip an After Effects übergeben' }).click();
  const fenster = seite.getByRole('dialog', { name: 'An After Effects übergeben' });
  await fenster.getByRole('button', { name: 'Clip übergeben' }).click();
  // The handover must be running before Escape is pressed, for only then does the dialog ask
  // whether it should go on.
  await fenster.getByText('Der Clip wird als ProRes abgelegt').waitFor();
  await seite.keyboard.press('Escape');
  await seite.getByRole('button', { name: 'Weiterlaufen lassen' }).click();
  // Behind a dialog that is still on its way out no key reaches the film.
  await expect.poll(() => seite.locator('[data-dialog]').count()).toBe(0);
  // The same medium, but a clip with another id: a folder named `Lang_lang12` can only come from
  // the first project.
  await projektOeffnen(velmo, 'Zweites', { assets, clips: [{ ...clip, id: 'zweites' }] });
  const ort = join(ordner, 'Videos', 'Velmo', 'After Effects', 'Lang_lang12');
  await expect.poll(() => readdirSync(ort)).toContain('Lang_lang12_quelle.mov');
});
