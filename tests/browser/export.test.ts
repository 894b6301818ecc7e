/*
 * Exports small films through the dialog and looks at what lies in the `Videos` folder afterwards:
 * names, streams, subtitles and leftovers. Each test writes a project file, opens it in the one
 * shared program and works in the export dialog over it. Since program and folder are shared, a
 * test has to close its dialog before the next can open a project, and film names must differ
 * between tests.
 */
import { execFileSync } from 'node:child_process';
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { medienClip, neuerClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { medium } from '../schnittplatz.ts';
import { testbild, testton } from '../testmedien.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

/**
 * `mehr` is spread last, so it can replace any of the defaults, even the text. A title starts at
 * `start` and, with `in` at 0, lasts as long as `out` says.
 */
const titel = (start: number, dauer: number, mehr: Partial<Clip> = {}): Clip =>
  neuerClip({
    ...{ type: 'text', assetId: null, trackId: 'v2', label: '', color: '', start, in: 0, out: dauer },
    ...{ text: { content: 'Übung', size: 40 }, ...mehr },
  });

/** Opens a small film with some titles, and the export dialog over it. */
async function dialogUeber(name: string, titel: Clip[]) {
  const { seite, dialog, ordner } = velmo;
  const path = medien.machen(`${name}-quelle.mp4`, ...testbild('320x180', 2, 30), ...testton(2));
  const assets = { m: medium('m', 'video', { path, duration: 2, fps: 30, width: 320, height: 180 }) };
  const projekt = neuesProjekt(name);
  // The height differs from the 180 of the source, so a film of 320x200 proves that the size comes
  // from the project.
  Object.assign(projekt.settings, { width: 320, height: 200 });
  const clips = [
    { ...medienClip(assets, assets.m, { trackId: 'v1', start: 0 }), id: name, out: 2 },
    ...titel,
  ];
  const datei = join(ordner, `${name}.velmoproj`);
  writeFileSync(datei, JSON.stringify({ ...projekt, assets, clips }));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  // The clip carries the name of the project as its id. Waiting for it makes sure that the export
  // dialog opens over this project and not over the one before.
  await seite.locator(`[data-clip=${name}]`).waitFor();
  await seite.keyboard.press('Control+e');
  return seite.getByRole('dialog', { name: 'Ausgeben' });
}

/**
 * Sorted, so that lists can be compared whole. A space sorts before a dot, which puts "Film
 * (2).mp4" ahead of "Film.mp4".
 */
const filme = () => readdirSync(join(velmo.ordner, 'Videos')).sort();

test('a film gets its titles and subtitles, and a name beside the one that is there', async () => {
  const alt = join(velmo.ordner, 'Videos', 'Film.mp4');
  writeFileSync(alt, 'alt');
  const dialog = await dialogUeber('Film', [titel(0, 1), titel(1, 1, { istUntertitel: true })]);
  await dialog.getByRole('button', { name: /^Erweitert/ }).click();
  await dialog.getByText('Untertitel zusätzlich').click();
  await dialog.getByRole('button', { name: 'Exportieren' }).click();
  await velmo.seite.getByRole('button', { name: 'Anderer Name' }).click();
  await dialog.getByText('Fertig — gespeichert unter').waitFor();
  // Compares the entire folder, so this test has to run before others leave their films there.
  expect(filme()).toEqual(['Film (2).mp4', 'Film (2).srt', 'Film.mp4']);
  expect(readFileSync(alt, 'utf8')).toBe('alt');
  const film = join(velmo.ordner, 'Videos', 'Film (2).mp4');
  const zeigen = ['-show_entries', 'stream=codec_name,width,height,nb_frames', '-of', 'csv=p=0'];
  // Two seconds at 30 frames give the 60, and the sound follows as a second stream.
  expect(String(execFileSync('ffprobe', ['-v', 'error', ...zeigen, film]))).toMatch(/^h264,320,200,60\naac,/);
  // Only the second title is marked as a subtitle. It starts at 1 and lasts 1, hence the single
  // entry from second 1 to second 2.
  expect(readFileSync(film.replace('.mp4', '.srt'), 'utf8')).toBe(
    '1\n00:00:01,000 --> 00:00:02,000\nÜbung\n',
  );
  await dialog.getByRole('button', { name: 'Schließen' }).last().click();
});

test('subtitles that somebody has corrected beside the film are only replaced after a question', async () => {
  const srt = join(velmo.ordner, 'Videos', 'Korrigiert.srt');
  // There is no film of this name, so the subtitles alone must bring up the question.
  writeFileSync(srt, 'von Hand');
  const dialog = await dialogUeber('Korrigiert', [titel(0, 1, { istUntertitel: true })]);
  await dialog.getByRole('button', { name: /^Erweitert/ }).click();
  await dialog.getByText('Untertitel zusätzlich').click();
  await dialog.getByRole('button', { name: 'Exportieren' }).click();
  await velmo.seite.getByText('„Korrigiert.srt" gibt es in diesem Ordner schon.').waitFor();
  await velmo.seite.getByRole('button', { name: 'Anderer Name' }).click();
  await dialog.getByText('Fertig — gespeichert unter').waitFor();
  expect(readFileSync(srt, 'utf8')).toBe('von Hand');
  expect(filme()).toContain('Korrigiert (2).srt');
  await dialog.getByRole('button', { name: 'Schließen' }).last().click();
});

/** A title of which the page draws every frame. */
const bewegt = (dauer: number): Clip =>
  titel(0, dauer, { animation: { ein: 'links', aus: 'keine', kombo: 'puls' } as Clip['animation'] });

test('the question whether to cancel goes when there is nothing left to cancel', async () => {
  // The film has to run long enough for the question to appear while frames are drawn, and must
  // then finish by itself.
  const dialog = await dialogUeber('Eilig', [bewegt(20)]);
  await dialog.getByRole('button', { name: 'Exportieren' }).click();
  await dialog.getByText(/Bild \d+ von/).waitFor();
  await velmo.seite.keyboard.press('Escape');
  const weiter = velmo.seite.getByRole('button', { name: 'Weiterlaufen lassen' });
  await weiter.waitFor();
  // Nobody answers. The question has to go on its own when the film is done.
  await weiter.waitFor({ state: 'detached' });
  await dialog.getByText('Fertig — gespeichert unter').waitFor();
  await dialog.getByRole('button', { name: 'Schließen' }).last().click();
});

test('a cancel while titles are drawn leaves nothing; films of the list are drawn while the user goes on', async () => {
  const dialog = await dialogUeber('Lang', [bewegt(60)]);
  const exportieren = dialog.getByRole('button', { name: 'Exportieren' });
  await exportieren.click();
  await dialog.getByText(/Bild \d+ von/).waitFor();
  await velmo.seite.keyboard.press('Escape');
  // The first Escape only asks. Going on must leave the export running, so that the button to
  // cancel is still there.
  await velmo.seite.getByRole('button', { name: 'Weiterlaufen lassen' }).click();
  await dialog.getByRole('button', { name: 'Abbrechen' }).click();
  // The button to export comes back once the cancel is through, and only then can Escape close the
  // dialog.
  await exportieren.waitFor();
  await velmo.seite.keyboard.press('Escape');
  await dialog.waitFor({ state: 'detached' });

  const kurz = await dialogUeber('Kurz', [bewegt(5)]);
  const anstellen = kurz.getByRole('button', { name: 'In die Warteschlange' });
  await anstellen.click();
  await kurz.getByRole('heading', { name: 'Warteschlange' }).waitFor();
  // The same film a second time: its name counts as taken, and the other name must show up in the
  // list.
  await anstellen.click();
  await velmo.seite.getByRole('button', { name: 'Anderer Name' }).click();
  await expect.poll(() => kurz.getByText('Kurz (2).mp4').count()).toBe(1);
  // The dialog is closed before the films are looked for, so the queue has to work without it.
  await velmo.seite.keyboard.press('Escape');
  await kurz.waitFor({ state: 'detached' });
  await expect
    .poll(() => ['Kurz.mp4', 'Kurz (2).mp4'].every((name) => existsSync(join(velmo.ordner, 'Videos', name))))
    .toBe(true);
  // The working folder goes a moment after its film has come.
  await expect.poll(() => filme().filter((name) => /Lang|velmo/.test(name))).toEqual([]);
});
