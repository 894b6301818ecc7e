/*
 * Drives the start page: files dropped on it, the context menu of its search field, and the report
 * dialog. The tests share one app and run in order. The first makes a project and goes back to the
 * start page, where the second finds the search field and leaves it empty; the third expects the
 * report to name the start page. Results are checked both on the page and in the files that the
 * app writes.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import { testbild } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

beforeAll(async () => {
  medien.machen('Bergsee.mp4', ...testbild());
});

/**
 * Reads the folder afresh at each call and leaves out whatever else lies beside the projects.
 */
const dateien = () =>
  readdirSync(join(velmo.ordner, 'Documents', 'Velmo')).filter((name) => name.endsWith('.velmoproj'));

test('files dropped on the start page become a project with a card, whose name is that of its file; dropped there it opens', async () => {
  const { seite } = velmo;
  await velmo.ablegen(seite.getByText('Material hereinziehen'), [medien.pfad('Bergsee.mp4')]);
  await seite.getByText('1 Medium').waitFor();
  // The project fits its first video.
  await seite.getByText('160 × 90', { exact: true }).waitFor();
  await seite.getByText('Automatisch gespeichert').waitFor();
  // Leads back to the start page, where the card is. Saving was awaited before, so the project has
  // its file by then.
  await seite.getByRole('banner').getByRole('button').first().click();

  const karte = seite.getByRole('article').filter({ hasText: 'Bergsee' });
  await karte.locator('img').first().waitFor();
  await karte.getByRole('button', { name: /^Mehr/ }).click();
  await seite.getByRole('menuitem', { name: 'Umbenennen…' }).click();
  await seite.getByRole('textbox', { name: 'Projekt umbenennen' }).fill('Alpensee');
  await seite.keyboard.press('Enter');
  await seite.getByRole('article').filter({ hasText: 'Alpensee' }).waitFor();
  // Renaming the card must rename the file too. Comparing the whole list also rules out that one
  // with the old name stays behind.
  expect(dateien()).toEqual(['Alpensee.velmoproj']);

  const projekt = join(velmo.ordner, 'Documents', 'Velmo', 'Alpensee.velmoproj');
  // The same target as for the video above, but a project file is opened, not taken in as
  // material.
  await velmo.ablegen(seite.getByText('Material hereinziehen'), [projekt]);
  await seite.getByText(`Projekt geöffnet: ${projekt}`).waitFor();
  await seite.getByText('1 Medium').waitFor();
  await seite.getByRole('banner').getByRole('button').first().click();
  // The next test begins with this field, so the start page must be back before this one ends.
  await seite.getByRole('searchbox').waitFor();
});

test('the menu of a text field copies and pastes, and the field keeps the focus', async () => {
  const { seite } = velmo;
  const feld = seite.getByRole('searchbox');
  await feld.fill('See');
  await feld.selectText();
  for (const zeile of ['Kopieren', 'Einfügen', 'Einfügen']) {
    await feld.click({ button: 'right' });
    await seite.getByRole('menuitem', { name: zeile }).click();
    // A key pressed while the menu is still there could go to the menu and not to the field.
    await seite.getByRole('menu').waitFor({ state: 'detached' });
    // Takes the selection away, so that pasting adds: See, SeeSee, SeeSeeSee. With "See" still
    // selected, the first paste would replace it and the end would be "SeeSee". The key goes to
    // whatever has the focus, so it also needs the field to have kept it.
    if (zeile === 'Kopieren') await seite.keyboard.press('End');
  }
  await expect.poll(() => feld.inputValue()).toBe('SeeSeeSee');
  await seite.keyboard.press('Control+a');
  await seite.keyboard.press('Delete');
  expect(await feld.inputValue()).toBe('');
});

test('a report holds what the user wrote, a picture from before the dialog, and where in the sources it went wrong', async () => {
  const { seite } = velmo;
  await seite.waitForFunction(() => '__velmoGrading' in window);
  await seite.evaluate(() => {
    const { baueKurve } = (window as unknown as { __velmoGrading: { baueKurve(kaputt: null): void } })
      .__velmoGrading;
    // Thrown from a timer, the error is uncaught in the page and can reach the report. A direct
    // call would only reject `evaluate`.
    setTimeout(() => baueKurve(null));
  });
  await seite.getByRole('button', { name: 'Bericht' }).click();
  await seite.getByRole('textbox', { name: 'Was ist passiert?' }).fill('Der See ist zu blau.');
  await seite.getByRole('button', { name: 'Wunsch / Idee' }).click();
  await seite.getByRole('button', { name: 'Bericht speichern' }).click();

  const ordner = await seite.getByRole('dialog').locator('code').innerText();
  const text = readFileSync(join(ordner, 'bericht.txt'), 'utf8');
  // `[\s\S]+` runs across line breaks, so the kind, the user's words and the place must appear in
  // this order.
  expect(text).toMatch(/Art: +Wunsch \/ Idee[\s\S]+Der See ist zu blau\.[\s\S]+\(Startseite\)/);
  // A stack line has to name a `.ts` file with its line number, not just a position in a loaded
  // script.
  expect(text).toMatch(/ at \S+ \(src\/lib\/farbe\/\w+\.ts:\d+\)/);
  expect(readdirSync(ordner)).toContain('bildschirm.png');
});
