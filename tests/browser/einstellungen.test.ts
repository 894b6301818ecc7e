/*
 * Drives one running program through its settings: from the start page, through the cache limits
 * and the self-test, to the dialog over an open editor. The tests share that program, its user's
 * folder and a cache folder, and they build on each other. The self-test, for one, starts on the
 * settings page that the test before it has left open. What a click has done is read back from the
 * page, or from the files on the disk where the page alone would prove too little.
 */
import {
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  truncateSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { medienordner, testbild } from '../testmedien.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

const medien = medienordner();
/** Ours may be emptied. */
const temp = mkdtempSync(join(tmpdir(), 'velmo-einstellungen-'));
let velmo: Velmo;

beforeAll(async () => {
  // The cache goes into our own folder, so a test can lay files of a chosen size and age there and
  // the emptying never touches another cache.
  velmo = await velmoStarten({ umgebung: { XDG_CACHE_HOME: temp } });
  medien.machen('See.mp4', ...testbild());
});

afterAll(async () => {
  // The program ends before its folders go. The question mark covers a start that failed, where
  // there is nothing to end but the folders still have to be removed.
  await velmo?.beenden();
  medien.aufraeumen();
  rmSync(temp, { recursive: true, force: true });
});

/** A folder of the throw-away user. */
function ordner(name: string): string {
  // May be called again with the same name: the folder is then left as it is and the same path
  // comes back. So one call can serve as the answer to a dialog and a later one as the expected
  // value.
  const pfad = join(velmo.ordner, 'Documents', name);
  mkdirSync(pfad, { recursive: true });
  return pfad;
}

/**
 * Reads the file anew on each call, so it can be polled. As long as there is no such file, the
 * call throws.
 */
const gespeichert = () => {
  // `benutzer` keeps the settings somewhere below the throw-away user's folder.
  const datei = readdirSync(velmo.ordner, { recursive: true, encoding: 'utf8' }).find((pfad) =>
    pfad.endsWith('einstellungen.json'),
  );
  return JSON.parse(readFileSync(join(velmo.ordner, datei!), 'utf8'));
};

const schiene = (name: string) =>
  velmo.seite.getByRole('navigation', { name: 'Bereiche der Startseite' }).getByRole('button', { name });

async function waehlen(feld: string, wert: string) {
  // The options are looked for after the click that opens the list. The exact name keeps a longer
  // option with the same words in it from matching too.
  await velmo.seite.getByRole('combobox', { name: feld }).click();
  await velmo.seite.getByRole('option', { name: wert, exact: true }).click();
}

test('what is changed on the start page holds at once, and takes nothing back that others have saved', async () => {
  const { seite } = velmo;
  await schiene('Einstellungen').click();
  // The answer has to be ready before the click, since the click is what asks for the folder.
  velmo.dialog.antworten('ordner', ordner('Filme'));
  await seite.getByRole('button', { name: 'Ändern' }).first().click();
  await seite.getByRole('tab', { name: 'Bearbeiten' }).click();
  await waehlen('Format für neue Projekte', 'Quadrat 1080x1080');
  // No window chooses the program that the next start runs, or where files may be written.
  const fremd = { browser: '/fremd', exportOrdner: '/fremd' };
  // One call mixes a value that is allowed with two that are not. It rejects, and yet
  // `musikOrdner` is expected in the file below: the refused keys do not hold back the rest.
  const setzen = seite.evaluate((werte) => window.velmo!.settingsSet(werte), {
    musikOrdner: '/musik',
    ...fremd,
  });
  await expect(setzen).rejects.toThrow('selbst ausgewählt');
  await schiene('Start').click();
  // The format was chosen in the page and the music folder came in past it. Both must stand in the
  // file together, so neither write may carry an old copy of the other's value.
  await expect
    .poll(gespeichert)
    .toMatchObject({ musikOrdner: '/musik', standardFormat: 'Quadrat 1080x1080' });
  expect(Object.values(gespeichert())).not.toContain('/fremd');

  await velmo.ablegen(seite.getByText('Material hereinziehen'), [medien.pfad('See.mp4')]);
  await seite.getByText('1 Medium').waitFor();
  // The project takes its name from the medium that was dropped, and lands in the folder chosen
  // above without a restart.
  await expect.poll(() => readdirSync(ordner('Filme'))).toContain('See.velmoproj');
  await seite.getByRole('banner').getByRole('button').first().click();
  await seite.getByRole('button', { name: /^Neues Projekt/ }).click();
  await expect.poll(() => seite.locator('[data-standard]').innerText()).toContain('Quadrat 1:1');
  await seite.keyboard.press('Escape');
});

test('a trim reports what the new limit has removed, and what is being made outlasts "Leeren"', async () => {
  const { seite } = velmo;
  const cache = join(temp, 'velmo-cache');
  mkdirSync(cache, { recursive: true });
  await schiene('Einstellungen').click();
  const feld = seite.getByRole('textbox', { name: 'Höchstens belegen' });
  // What is being typed stays as it is; only the value keeps to the limits.
  await feld.fill('250');
  expect(await feld.inputValue()).toBe('250');
  await feld.press('Enter');
  expect(await feld.inputValue()).toBe('200');
  await feld.fill('0');
  await feld.press('Enter');
  // This is not the lower limit: 3 is accepted further down. A zero gives 8, while 250 is cut to
  // 200.
  expect(await feld.inputValue()).toBe('8');

  const ablegen = (name: string, bytes: number, benutzt: number) => {
    writeFileSync(join(cache, name), '');
    // Takes no room on the disk.
    truncateSync(join(cache, name), bytes);
    // The times are in seconds, so 1 means a file last used in 1970, and `Date.now()` has to be
    // divided by 1000.
    utimesSync(join(cache, name), benutzt, benutzt);
  };
  // 4 GB fit under the limit of 8 that holds at this moment. Only the new limit of 3 makes the
  // file too much, so the message must come from the change itself.
  ablegen('gross.mp4', 4e9, 1);
  await feld.fill('3');
  await feld.press('Enter');
  await seite.getByText('1 Datei(en) weggeräumt, 4.00 GB frei.').waitFor();
  expect(gespeichert().cacheGrenzeGb).toBe(3);

  ablegen('alt.mp4', 2e6, 1);
  // Differs from `alt.mp4` in two ways, the `.teil` in its name and the present time. It stands
  // for a file that is still being written.
  ablegen('neu.teil.mp4', 1e6, Date.now() / 1000);
  await seite.getByRole('button', { name: 'Leeren' }).click();
  await seite.getByText(/^\d+ MB freigegeben\./).waitFor();
  expect(readdirSync(cache)).not.toContain('alt.mp4');
  expect(readdirSync(cache)).toContain('neu.teil.mp4');
});

test('the self-test measures this machine and says where its report lies, or that there is none', async () => {
  const { seite } = velmo;
  await seite.getByRole('tab', { name: 'Leistung' }).click();
  await seite.getByRole('button', { name: 'Starten' }).click();
  await seite.getByText(/^Selbsttest fertig/).waitFor();
  await seite.getByText('FFmpeg läuft · FFprobe läuft').waitFor();
  await seite.getByRole('button', { name: 'Als Datei sichern' }).click();
  // The message ends with the path of the report, so cutting off the words before it gives the
  // file to read.
  const meldung = await seite.getByText(/^Gesichert: /).innerText();
  expect(readFileSync(meldung.slice('Gesichert: '.length), 'utf8')).toContain('[ok] Medien-Engine');
});

test('settings of the dialog act in the open editor: colours, picture, export and saving', async () => {
  const { seite, dialog } = velmo;
  await schiene('Werkzeuge').click();
  await seite.getByText('YouTube-Video').click();
  await seite.getByText('100 %', { exact: true }).click();
  // Asks the page itself whether the graphics card can be used: `null` means that the processor
  // has to do the work.
  const rechnet = () =>
    seite.evaluate(async () => {
      const { __velmoBildGl } = window as unknown as {
        __velmoBildGl: () => Promise<{ bildGlRoh(): unknown }>;
      };
      return (await __velmoBildGl()).bildGlRoh() !== null;
    });
  const breite = () => seite.locator('[data-monitorbuehne] canvas').first().getAttribute('width');
  // Depends on the machine. "Automatisch" is therefore compared with this value later, and not
  // with a fixed `true`.
  const vorher = await rechnet();
  await expect.poll(breite).toBe('1920');

  await seite.keyboard.press('Control+Alt+,');
  // Has no name on purpose of use: it finds whichever dialog is open, first the settings and later
  // the export. That is why each one must be gone before the next key is pressed.
  const fenster = seite.getByRole('dialog');
  dialog.antworten('ordner', ordner('Fertig'));
  await fenster.getByRole('button', { name: 'Ändern' }).last().click();
  await fenster.getByText(ordner('Fertig')).waitFor();
  await seite.getByRole('tab', { name: 'Leistung' }).click();
  await waehlen('Farbkorrektur der Vorschau rechnet auf', 'Immer Prozessor');
  expect(await rechnet()).toBe(false);
  await waehlen('Farbkorrektur der Vorschau rechnet auf', 'Automatisch');
  expect(await rechnet()).toBe(vorher);
  await waehlen('Auflösung der Vorschau', 'Viertel');
  await seite.getByRole('tab', { name: 'Bearbeiten' }).click();
  await seite.getByRole('switch', { name: 'Automatisch speichern' }).click();
  await fenster.getByRole('button', { name: 'Schließen' }).last().click();
  await fenster.waitFor({ state: 'detached' });

  // Half of the 1920 from before, although the choice is called a quarter.
  await expect.poll(breite).toBe('960');
  await seite.keyboard.press('Control+e');
  // The folder was chosen in the settings, and the export dialog must offer it without the project
  // being opened again.
  await fenster.getByText(ordner('Fertig')).first().waitFor();
  await seite.keyboard.press('Escape');
  await fenster.waitFor({ state: 'detached' });
  // An edit that stays unsaved, because saving by itself was switched off above.
  await seite.keyboard.press('m');
  // Now leaving is a question, since nobody saves any more.
  await seite.getByRole('banner').getByRole('button').first().click();
  await seite.getByText('Zur Übersicht zurück?').waitFor();
});
