/*
 * Checks how the editor treats files, keys, focus and menus, each time in a program started
 * afresh. A test therefore finds no project and no setting from the one before, and creates what
 * it needs first. Results are read where a user would see them, in the status line, the fields and
 * the focus, and in one case from the project file on disk.
 */
import { existsSync } from 'node:fs';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { projektAnlegen } from '../treiber/projekt.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

let velmo: Velmo;
beforeEach(async () => {
  velmo = await velmoStarten();
});
// The program is missing if its start failed, and then there is nothing to end.
afterEach(() => velmo?.beenden());

/**
 * A function, because each test has its own program and the locator must belong to the current
 * one.
 */
const statuszeile = () => velmo.seite.getByRole('contentinfo').locator('output');

const neuesProjekt = () => projektAnlegen(velmo);

test('a new project with one edit lies in a file of its own, without a question', async () => {
  await neuesProjekt();
  // The key sets a marker at the playhead, which is the edit that the file must contain.
  await velmo.seite.keyboard.press('m');
  const datei = join(velmo.ordner, 'Documents', 'Velmo', 'Unbenanntes Projekt.velmoproj');
  await expect.poll(() => existsSync(datei)).toBe(true);
  const projekt = JSON.parse(await readFile(datei, 'utf8'));
  expect(projekt).toMatchObject({ name: 'Unbenanntes Projekt', markers: [{ time: 0 }] });
  expect(projekt.sequenzen).toHaveLength(1);
  // Saving must not have opened a file dialog.
  expect(velmo.dialog.gezeigt).toEqual([]);
});

test('keys belong to the editor, except where somebody types or walks with the keyboard', async () => {
  const { seite } = velmo;
  const status = statuszeile();
  // Without a project this key must do nothing; the status line afterwards speaks of the new
  // project, not of the cutting mode.
  await seite.keyboard.press('b');
  await neuesProjekt();
  await expect.poll(() => status.textContent()).toBe('Neues Projekt angelegt.');

  await seite.keyboard.press('b');
  await expect.poll(() => status.textContent()).toContain('Trennmodus');
  await seite.keyboard.press('Escape');
  await expect.poll(() => status.textContent()).toBe('Auswahl.');

  const name = seite.getByLabel('Projektname');
  await name.click();
  await seite.keyboard.press('Control+a');
  // The word begins with the letter that switched the cutting mode on above. In the name field it
  // must remain a letter.
  await seite.keyboard.type('bunt');
  await seite.keyboard.press('Enter');
  expect(await name.inputValue()).toBe('bunt');
  expect(await status.textContent()).toBe('Bereit.');

  // A slider that was dragged leaves the arrows to the playhead; one reached by Tab keeps them.
  const kopf = seite.getByText(/^00:00:0\d:\d\d$/).first();
  const zoom = seite.getByRole('slider').first();
  await zoom.click();
  // The click itself moves the slider, so its value is taken afterwards.
  const gezogen = await zoom.inputValue();
  await seite.keyboard.press('Shift+ArrowRight');
  await expect.poll(() => kopf.textContent()).toBe('00:00:01:00');
  expect(await zoom.inputValue()).toBe(gezogen);
  // Focus set by the script takes the part of the Tab key here.
  await zoom.focus();
  await seite.keyboard.press('ArrowRight');
  expect(await zoom.inputValue()).not.toBe(gezogen);
  expect(await kopf.textContent()).toBe('00:00:01:00');

  // What the mouse has opened leaves the focus nowhere; what the keyboard has opened gives it back.
  const menue = seite.getByRole('button', { name: /^Menü/ });
  const offen = seite.getByRole('menu').or(seite.getByRole('dialog'));
  // A key that comes before what opens listens is for the editor.
  const schliessen = async () => {
    await offen.first().waitFor();
    // One Escape may come too early, so it is pressed again until neither a menu nor a dialog is
    // left.
    const nochOffen = async () => {
      await seite.keyboard.press('Escape');
      await seite.waitForTimeout(200);
      return offen.count();
    };
    await expect.poll(nochOffen).toBe(0);
  };
  await menue.click();
  await schliessen();
  const hatFokus = () => menue.evaluate((knopf) => knopf === document.activeElement);
  expect(await hatFokus()).toBe(false);
  // On a busy machine the menu may still be on its way out, and takes the focus along.
  const fokussiert = async () => {
    // Focus counts only if it is still there after 100 ms, when a closing menu would have taken
    // it.
    await menue.focus();
    await seite.waitForTimeout(100);
    return hatFokus();
  };
  await expect.poll(fokussiert).toBe(true);
  await seite.keyboard.press('Enter');
  await seite.getByRole('menuitem', { name: 'Projekt umbenennen…' }).press('Enter');
  // The menu that is closing would also count as open, so the dialog itself is awaited before
  // Escape is pressed.
  await seite.getByRole('dialog').waitFor();
  await schliessen();
  await expect.poll(hatFokus).toBe(true);
  // Escape leaves the renaming without effect.
  expect(await name.inputValue()).toBe('bunt');
});

test('a file that is no project leaves the open one alone and says why', async () => {
  const { seite, dialog, ordner } = velmo;
  await neuesProjekt();
  await mkdir(join(ordner, 'Documents'), { recursive: true });
  // An object without project data, a list, and JSON that breaks off: two can be parsed, the third
  // cannot.
  const faelle = { 'leer.velmoproj': '{}', 'liste.velmoproj': '[]', 'kaputt.velmoproj': '{"name": ' };
  for (const [name, inhalt] of Object.entries(faelle)) {
    await writeFile(join(ordner, 'Documents', name), inhalt);
    dialog.antworten('oeffnen', [join(ordner, 'Documents', name)]);
    await seite.keyboard.press('Control+o');
    await expect.poll(() => statuszeile().textContent()).toMatch(/kein.*projekt/i);
    expect(await seite.getByLabel('Projektname').inputValue()).toBe('Unbenanntes Projekt');
    await seite.keyboard.press('Escape');
  }
});

test('a context menu stays whole while the timeline behind it changes', async () => {
  const { seite } = velmo;
  await seite.getByText('Werkzeuge', { exact: true }).click();
  await seite.getByText('Reel mit Hook').click();
  // The click goes to the middle of the clip by coordinates, so it hits whatever lies on top
  // there.
  const kachel = await seite.locator('[data-clip]').boundingBox();
  await seite.mouse.click(kachel!.x + kachel!.width / 2, kachel!.y + kachel!.height / 2, { button: 'right' });
  await seite.getByRole('menuitem').nth(2).hover();
  const vorher = await seite.getByRole('menuitem').count();
  // The new window size makes the timeline lay itself out again behind the menu.
  await seite.setViewportSize({ width: 1400, height: 760 });
  // A fixed wait, since polling would succeed at once, before the menu had time to lose entries.
  await seite.waitForTimeout(300);
  expect(await seite.getByRole('menuitem').count()).toBe(vorher);
});
