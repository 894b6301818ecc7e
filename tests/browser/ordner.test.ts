/*
 * Works through the media library of one running program with real files: adding a folder,
 * dragging onto the timeline, restoring a lost preview, and downloading. The tests share the
 * program, the open project and the folder, and go on from where the one before stopped. Only the
 * first opens the library tab, so the later ones don't work alone. Results are mostly read from
 * the saved project, which `gespeichert` loads afresh for each poll.
 */
import { existsSync, rmSync } from 'node:fs';
import { dirname } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { pfadAusUrl } from '../../src/lib/medien/adresse.ts';
import type { Projekt } from '../../src/lib/projekt/typen.ts';
import { ladeprogrammSchreiben } from '../ladeprogramm.ts';
import { medium } from '../schnittplatz.ts';
import { testbild, testton } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

/** The user's own folders in the running program. */
const medien = medienFuerDatei();
/**
 * Only the path is fixed here; the file itself is written in `beforeAll`, after the program has
 * started.
 */
const velmo = await velmoFuerDatei({ umgebung: { VELMO_YTDLP: medien.pfad('yt-dlp') } });
let gespeichert: () => Promise<Projekt>;
let ordner: string;

// The film is made first, because the download program is written with its path. The sound goes
// into the folder but not into the project, so it can reach the timeline only through the library.
beforeAll(async () => {
  const film = medium('film', 'video', { path: medien.machen('film.mp4', ...testbild('160x90', 2)) });
  ladeprogrammSchreiben(medien.pfad('yt-dlp'), film.path);
  medien.machen('knall.wav', ...testton(2));
  ordner = dirname(film.path);
  // The fixed id lets the first test tell this clip from those it drops.
  const clip = { ...medienClip({ film }, film, { trackId: 'v1', start: 0 }), id: 'a' };
  gespeichert = await projektOeffnen(velmo, 'Ordner', { assets: { film }, clips: [clip] });
});

test('a folder is looked through, and its files fall on the timeline in one step', async () => {
  const { seite, dialog } = velmo;
  const bibliothek = seite.locator('[data-teilbereich=lib]');
  const knopf = (name: string | RegExp) => bibliothek.getByRole('button', { name });
  await bibliothek.getByRole('tab', { name: 'Bibliothek', exact: true }).click();
  dialog.antworten('ordner', ordner);
  await knopf('+ Ordner').click();

  // Track and asset name of each clip but the first one, as the saved project has them.
  const neue = async () => {
    const { clips, assets } = await gespeichert();
    return clips.filter(({ id }) => id !== 'a').map((clip) => [clip.trackId, assets[clip.assetId!]?.name]);
  };
  // The last column is the asset name expected after the drop. `film.mp4` has to give `film`, the
  // name of the asset that is there already; an import under the file's name would fail here.
  for (const [bereich, spur, name, medium] of [
    // This one is in the project already.
    ['Medien', 'v2', 'film.mp4', 'film'],
    ['Audio', 'a1', 'knall.wav', 'knall.wav'],
  ] as const) {
    await bibliothek.getByRole('radio', { name: bereich }).click();
    if (bereich === 'Audio') await knopf(/^Soundeffekte/).click();
    const datei = bibliothek.locator('[draggable=true]:visible', { hasText: name });
    await datei.dragTo(seite.locator(`[data-bahn=${spur}]`), { targetPosition: { x: 300, y: 20 } });
    await expect.poll(neue).toEqual([[spur, medium]]);
    // A single undo has to take the clip away again, and it also clears the timeline for the next
    // round.
    await seite.keyboard.press('Control+z');
    await expect.poll(neue).toEqual([]);
  }
});

test('a picture that the cache has lost comes back when somebody wants to see it', async () => {
  const bibliothek = velmo.seite.locator('[data-teilbereich=lib]');
  await bibliothek.getByRole('radio', { name: 'Medien' }).click();
  const bild = bibliothek.locator('img:visible').first();
  // The address of the preview is turned back into a path on disk, so that the cached file itself
  // can be deleted.
  const datei = pfadAusUrl((await bild.getAttribute('src'))!)!;
  rmSync(datei);
  // The picture is loaded already and wouldn't notice the missing file, so the failure is reported
  // to it by hand.
  await bild.dispatchEvent('error');
  await expect.poll(() => existsSync(datei)).toBe(true);
  await expect.poll(() => bild.evaluate((foto: HTMLImageElement) => foto.naturalWidth)).toBeGreaterThan(0);
});

test('a film from a web address is checked, fetched into its category, and comes into the project', async () => {
  const { seite } = velmo;
  const bibliothek = seite.locator('[data-teilbereich=lib]');
  const knopf = (name: string | RegExp) => bibliothek.getByRole('button', { name });
  await knopf('Aus dem Netz holen').click();
  const adresse = bibliothek.getByRole('textbox', { name: 'Adresse' });
  // An address in a private network is refused while it is being typed: the message appears and
  // the button stays disabled without a click on the check.
  await adresse.fill('http://192.168.0.1/film');
  await bibliothek.getByText('Adressen im eigenen Netz werden nicht geladen.').waitFor();
  expect(await knopf(/^Holen$/).isDisabled()).toBe(true);

  await adresse.fill('https://example.com/film');
  await knopf(/^Prüfen$/).click();
  // The name is typed without an ending; the project has to show it as `Mein Fund.mp4`.
  await bibliothek.getByRole('textbox', { name: 'Dateiname' }).fill('Mein Fund');
  await bibliothek.getByRole('combobox', { name: 'Kategorie' }).click();
  await seite.getByRole('option', { name: 'Memes' }).click();
  await knopf('Herunterladen und hinzufügen').click();
  await knopf('Zur Timeline hinzufügen').click();
  await expect
    .poll(async () => Object.values((await gespeichert()).assets).map(({ name }) => name))
    .toContain('Mein Fund.mp4');
  await knopf('Memes (1)').click();
  await bibliothek.locator('[draggable=true]:visible', { hasText: 'Mein Fund.mp4' }).waitFor();
});
