/*
 * Kills or crashes the running program and then looks at what the project file or the exported
 * film holds. The tests use markers as their changes, since these can be counted both in the page
 * and in the file. `velmo` is shared by all helpers and replaced after a restart, so they act on
 * the process that runs now and find the same folder again.
 */
import { existsSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { vfxGliedNeu } from '../../src/lib/effekte/vfxkette.ts';
import { neuesProjekt, vorgabeEinstellungen } from '../../src/lib/projekt/neu.ts';
import type { Projekt } from '../../src/lib/projekt/typen.ts';
import { framezahl } from '../exportprobe.ts';
import { medium } from '../schnittplatz.ts';
import { testbild } from '../testmedien.ts';
import { medienFuerDatei } from '../treiber/fuerdatei.ts';
import { projektAnlegen, projektOeffnen } from '../treiber/projekt.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

const medien = medienFuerDatei();
let velmo: Velmo;
// Ends whichever process came last. The optional call covers a first start that failed before
// `velmo` was set.
afterEach(() => velmo?.beenden());

const ort = (ordner = 'Velmo') => join(velmo.ordner, 'Documents', ordner, 'Unbenanntes Projekt.velmoproj');
/**
 * Reads the file anew on each call, so it can be polled.
 */
const inDatei = (ordner?: string) => JSON.parse(readFileSync(ort(ordner), 'utf8')) as Projekt;
const gesichert = () => velmo.seite.getByText('Automatisch gespeichert').waitFor();
const marken = () => velmo.seite.locator('[data-marker]').count();

/**
 * Counts the calls of `markieren` over all tests of the file and is never set back, not even by a
 * restart.
 */
let anlauf = 0;

/**
 * Steps right once for each earlier call, then moves on and sets a marker `anzahl` times. The
 * third call thus takes two single steps first. This shifts its places against those of earlier
 * calls, even if the playhead should stand at the start again.
 */
async function markieren(anzahl: number) {
  // Where a marker stands there comes no other one.
  for (let i = 0; i < anlauf; i++) await velmo.seite.keyboard.press('ArrowRight');
  anlauf += 1;
  for (let i = 0; i < anzahl; i++) {
    await velmo.seite.keyboard.press('Shift+ArrowRight');
    await velmo.seite.keyboard.press('m');
  }
}

async function neuStarten() {
  await velmo.abschiessen();
  velmo = await velmoStarten({ ordner: velmo.ordner });
}

/**
 * The answer is laid ready before the keys are pressed, since the dialog wants it as soon as it
 * opens. Waiting for the path, not the name, tells apart two projects that are called the same.
 */
async function oeffnen(datei: string) {
  velmo.dialog.antworten('oeffnen', [datei]);
  await velmo.seite.keyboard.press('Control+o');
  await velmo.seite.locator(`[aria-label=Projektname][data-tipp="${datei}"]`).waitFor();
}

/** Marks that the editor has saved, though not in the file. */
async function nachgetragen(anzahl: number) {
  // Read before marking: if the count in the file is the same after the editor reports that it has
  // saved, the new markers must be kept somewhere else. A file written meanwhile makes this fail.
  const vorher = inDatei().markers.length;
  await markieren(anzahl);
  await gesichert();
  expect(inDatei().markers).toHaveLength(vorher);
}

test('a program that is killed loses nothing of what was done until a few seconds before, also in a folder with a new name', async () => {
  velmo = await velmoStarten();
  const { seite } = velmo;
  await projektAnlegen(velmo);
  await markieren(2);
  await expect.poll(() => inDatei().markers.length).toBe(2);
  await markieren(3);
  // Takes back the last of the three markers. So 2 + 3 - 1 makes the 4 expected after the restart,
  // and the undo has to outlive the kill too.
  await seite.keyboard.press('Control+z');
  await gesichert();
  expect(inDatei().markers).toHaveLength(2);

  await neuStarten();
  await oeffnen(ort());
  await expect.poll(marken).toBe(4);
  // Soon the file has it all itself.
  await expect.poll(() => inDatei().markers.length).toBe(4);

  await nachgetragen(2);
  await velmo.abschiessen();
  // The project now opens by another path. The two markers that its file lacks have to be found
  // all the same, to make 4 + 2 = 6.
  renameSync(join(velmo.ordner, 'Documents', 'Velmo'), join(velmo.ordner, 'Documents', 'Urlaub'));
  velmo = await velmoStarten({ ordner: velmo.ordner });
  await oeffnen(ort('Urlaub'));
  await expect.poll(marken).toBe(6);
  await velmo.abmelden();
  // Read once without polling: when `abmelden` has returned, the file must hold everything.
  expect(inDatei('Urlaub').markers).toHaveLength(6);
  // The file and its two backups.
  expect(readdirSync(join(velmo.ordner, 'Documents', 'Urlaub'))).toHaveLength(3);
});

test('the file is whole for whoever leaves the window or opens another project', async () => {
  velmo = await velmoStarten();
  const { seite } = velmo;
  await projektAnlegen(velmo);
  await markieren(1);
  await expect.poll(() => inDatei().markers.length).toBe(1);
  await nachgetragen(1);
  // The test library holds the focus in the page.
  const blick = (da: boolean) =>
    seite.evaluate((hier) => {
      // The page can ask for the focus as well as listen for the event, so both have to say the
      // same.
      document.hasFocus = () => hier;
      window.dispatchEvent(new Event(hier ? 'focus' : 'blur'));
    }, da);
  await blick(false);
  // Sooner than it would be written without that.
  await expect.poll(() => inDatei().markers.length, { timeout: 20_000 }).toBe(2);
  await blick(true);

  await nachgetragen(1);
  const anderes = join(velmo.ordner, 'Anderes.velmoproj');
  writeFileSync(anderes, JSON.stringify(neuesProjekt('Anderes')));
  await oeffnen(anderes);
  // Also without polling: the first project has to be written by the time the other one shows,
  // with 1 + 1 + 1 markers.
  expect(inDatei().markers).toHaveLength(3);
});

test('a film whose pictures pass through the window comes out though that has crashed meanwhile', async () => {
  velmo = await velmoStarten();
  const { seite, dialog, ordner } = velmo;
  const path = medien.machen('film.mp4', ...testbild('320x180', 8, 30));
  const masse = { width: 320, height: 180, fps: 30 };
  const film = medium('film', 'video', { ...masse, path, duration: 8, hasAudio: false });
  const staerke = [
    { t: 0, v: 0 },
    { t: 8, v: 1 },
  ]; // prettier-ignore
  const vfx = [{ ...vfxGliedNeu('farbversatz', 'a'), kf: { staerke } }];
  const clip = { ...medienClip({ film }, film, { trackId: 'v1', start: 0 }), vfx };
  const settings = { ...vorgabeEinstellungen(), ...masse };
  await projektOeffnen(velmo, 'Film', { settings, assets: { film }, clips: [clip] });
  await seite.keyboard.press('Control+e');
  await seite.getByRole('button', { name: 'In die Warteschlange' }).click();
  const prozent = () => seite.evaluate(async () => (await window.velmo!.exportPlan())[0]?.prozent);
  // Waits until the export is well under way, so that the crash falls into its middle.
  await expect.poll(prozent).toBeGreaterThan(5);

  // Laid ready before the crash, as the message may come at once after it.
  dialog.antworten('melden', 1);
  const sitzung = await seite.context().newCDPSession(seite);
  // A crashed page may never answer this command, so nothing waits for it, and a rejection is
  // swallowed lest it fail the run.
  void sitzung.send('Page.crash').catch(() => {});
  const fertig = join(ordner, 'Videos', 'Film.mp4');
  await expect.poll(() => existsSync(fertig), { timeout: 240_000 }).toBe(true);
  // 8 s at 30 frames a second make 240, so the film does not end where the window crashed.
  expect(framezahl(fertig)).toBe(240);
  expect(JSON.stringify(dialog.gezeigt)).toContain('Der Export läuft weiter, wenn du neu startest.');
});
