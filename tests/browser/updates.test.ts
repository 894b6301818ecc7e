/*
 * Takes the running program through its search for updates, against a local server that plays the
 * feed, the update file and the download. Both tests share one program and one folder, and they
 * depend on their order: the second begins by closing the dialog that the first leaves open. The
 * server's answers can be changed while it runs, which lets a test hold a download halfway.
 */
import { createHash, randomBytes } from 'node:crypto';
import { readdirSync, writeFileSync } from 'node:fs';
import type { ServerResponse } from 'node:http';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { netzserver } from '../netzserver.ts';
import { velmoFuerDatei } from '../treiber/fuerdatei.ts';

const netz = await netzserver({
  '/latest.json': { version: '99.1.0', notizen: '- Mehr Farben\n\n* Schneller' },
});
afterAll(netz.schliessen);
/**
 * The program learns the address of the feed from its environment, so the server has to be running
 * before it starts.
 */
const velmo = await velmoFuerDatei({ umgebung: { VELMO_FEED: netz.adresse } });
const { seite } = velmo;
const knopf = (name: string | RegExp) => seite.getByRole('button', { name, exact: true });
const einstellungen = () => seite.evaluate(() => window.velmo!.settingsGet());

test('a new version is announced on the start page, and a download goes on while its dialog is closed', async () => {
  await seite.getByText('Velmo Beta 99.1.0 ist verfügbar.').waitFor();
  await knopf('Aktualisieren').click();
  await seite.getByText('Beta 99.1.0 ist da').waitFor();
  // The tests run the program from its source folder, where only a file helps.
  await knopf('Aus Datei…').waitFor();
  expect(await knopf('Beta 99.1.0 laden').count()).toBe(0);

  const paket = randomBytes(3 * 1024 ** 2);
  // Keeps the open answers, so that the test decides when the download goes on.
  const laden: ServerResponse[] = [];
  const eintrag = {
    url: `${netz.adresse}/paket`,
    sha256: createHash('sha256').update(paket).digest('hex'),
    bytes: paket.length,
  };
  // Every system gets the same entry, which makes the test independent of the one it runs on.
  Object.assign(netz.inhalte, {
    '/velmo-update.json': { version: '99.2.0', neues: ['Ruhe'], win: eintrag, mac: eintrag, linux: eintrag },
    '/paket': (_: unknown, antwort: ServerResponse) => {
      laden.push(antwort);
      // Announces the full length but sends only 1,024 bytes; the download then hangs until the
      // test ends the answer.
      antwort.writeHead(200, { 'content-length': paket.length });
      antwort.write(paket.subarray(0, 1024));
    },
  });
  await knopf('Einblenden').click();
  const adresse = `${netz.adresse}/velmo-update.json`;
  await seite.getByRole('textbox', { name: 'Adresse der Update-Datei' }).fill(adresse);
  await knopf('Dort nachsehen').click();
  await knopf('Beta 99.2.0 laden').click();
  // Exactly one request has to have arrived before the dialog is closed, or there would be no
  // running download to test.
  await expect.poll(() => laden.length).toBe(1);
  await seite.keyboard.press('Escape');
  await seite.getByRole('dialog').waitFor({ state: 'detached' });
  expect((await einstellungen()).updateQuelle).toBe(adresse);

  await knopf('Updates').click();
  // A button for cancelling shows that the download survived the closed dialog.
  await knopf('Abbrechen').waitFor();
  // Sends the rest from byte 1,024 on, so that the two pieces together make up the package.
  laden[0]!.end(paket.subarray(1024));
  await seite.getByText('Geladen (3,0 MB). Jetzt einspielen – Velmo startet dabei neu.').waitFor();
  expect(readdirSync(join(velmo.ordner, 'Downloads', 'Velmo-Updates'))).toHaveLength(1);
});

test('the key for updates finds a newer version among the downloads; a broken one changes nothing', async () => {
  // Only the file name speaks of version 99.3; the content is plain text, so it is found but can't
  // be installed.
  writeFileSync(join(velmo.ordner, 'Downloads', 'velmo-v99.3.zip'), 'kein Archiv');
  await seite.keyboard.press('Escape');
  await seite.getByRole('dialog').waitFor({ state: 'detached' });
  await seite.keyboard.press('Control+u');
  await seite.getByText('Beta 99.3 gefunden').waitFor();
  // Answers are laid ready before the click that brings up the question.
  velmo.dialog.antworten('melden', 0);
  await knopf('Update einspielen').click();
  await seite.getByText('Das hat nicht geklappt.').waitFor();
  // The chosen folder is the one above Downloads, where no newer version lies directly.
  velmo.dialog.antworten('ordner', velmo.ordner);
  await knopf('Ordner durchsuchen…').click();
  await seite.getByText('In diesem Ordner liegt keine neuere Fassung von Velmo.').waitFor();
  // The version found before must not remain on offer after a search without result.
  expect(await knopf('Update einspielen').isDisabled()).toBe(true);
});
