/*
 * Checks that an edit reaches the disk however the program ends: by its own button, by that button
 * behind a dialog, or by a log-out. Each test sets a marker with `m`, ends the program and then
 * counts the markers in the project file. Since the program is gone afterwards, every test starts
 * its own with a new project.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Locator } from 'playwright-core';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Projekt } from '../../src/lib/projekt/typen.ts';
import { projektAnlegen } from '../treiber/projekt.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

let velmo: Velmo;

beforeEach(async () => {
  velmo = await velmoStarten();
  await projektAnlegen(velmo);
});

afterEach(() => velmo?.beenden());

/** The only project file, as it lies on the disk. */
function gespeichert(): Projekt {
  const ordner = join(velmo.ordner, 'Documents', 'Velmo');
  const [datei = ''] = readdirSync(ordner).filter((name) => name.endsWith('.velmoproj'));
  return JSON.parse(readFileSync(join(ordner, datei), 'utf8'));
}

test('closing right after an edit saves it and asks nothing', async () => {
  const { seite, dialog } = velmo;
  await seite.keyboard.press('m');
  // The wait begins before the click, because the page may already be closed by the time the click
  // returns.
  const zu = seite.waitForEvent('close');
  await seite.getByRole('button', { name: 'Schließen', exact: true }).click();
  await zu;
  expect(gespeichert().markers).toHaveLength(1);
  expect(dialog.gezeigt).toEqual([]);
});

test('behind a dialog the window has its title bar and buttons, and the film hears no key', async () => {
  const { seite } = velmo;
  await seite.getByRole('button', { name: /^Menü/ }).click();
  await seite.getByRole('menuitem', { name: 'Projekt umbenennen…' }).click();
  await seite.getByRole('textbox', { name: 'Projekt umbenennen' }).press('Escape');
  // The question still fades out.
  await seite.keyboard.press('m');
  // Gives the middle of an element as a point on the screen. Clicks on bare points go to whatever
  // lies there, while a click on a locator would wait for an element that the dialog covers.
  const ort = async (was: Locator) => {
    const { x, y, width, height } = (await was.boundingBox())!;
    return [x + width / 2, y + height / 2] as const;
  };
  // Both places are measured while no dialog is open yet.
  const leiste = await ort(seite.locator('[data-tipp=Projektformat]'));
  const schliessen = await ort(seite.getByRole('button', { name: 'Schließen', exact: true }));
  await seite.keyboard.press('Control+Alt+,');
  await seite.getByRole('dialog', { name: 'Einstellungen' }).waitFor();
  const feld = seite.getByRole('textbox', { name: 'Höchstens belegen' });
  await feld.click();
  await seite.mouse.click(...leiste);
  // Who moves the window goes on writing.
  expect(await feld.evaluate((element) => element === document.activeElement)).toBe(true);
  // Takes the focus out of the dialog.
  await seite.mouse.click(...leiste, { button: 'right' });
  // Would take the marker back if the editor heard it. The count of 1 at the end shows that it did
  // not, and also that the `m` above was heard.
  await seite.keyboard.press('Control+z');
  expect(await seite.locator('[data-dialog][data-open]').count()).toBe(1);
  const zu = seite.waitForEvent('close');
  await seite.mouse.click(...schliessen);
  await zu;
  expect(gespeichert().markers).toHaveLength(1);
});

test('a log-out saves first', async () => {
  const { seite } = velmo;
  await seite.keyboard.press('m');
  await velmo.abmelden();
  expect(gespeichert().markers).toHaveLength(1);
});
