/*
 * Plays out how two colleagues work on one project file while one of them loses the network. Each
 * has an app of their own and reaches the shared folder through a symlink called `Netz`; removing
 * the link is the outage, while the files themselves stay. The number of markers tells the
 * versions apart, three for Anna's and one for Ben's, counted on the page by `marken` and in the
 * file by `inDatei`. The scenario is one long test in which each step needs the state left by the
 * one before.
 */
import { readdirSync, symlinkSync, unlinkSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, test } from 'vitest';
import { neuerClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Projekt } from '../../src/lib/projekt/typen.ts';
import { probeordner } from '../probeordner.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

const { hier, lesen, anlegen } = probeordner();
/**
 * Holds the apps now running, so that they are ended after a failed test too. `neuStarten` swaps
 * its entry.
 */
const laufende = new Set<Velmo>();
afterEach(async () => {
  for (const velmo of laufende) await velmo.beenden();
  laufende.clear();
});

const marken = ({ seite }: Velmo) => seite.locator('[data-marker]').count();
const inDatei = (name: string) => JSON.parse(lesen(name)).markers.length as number;

/** Somebody at his own computer, who reaches the shared folder by the network while that is there. */
async function kollege() {
  let velmo = await velmoStarten();
  laufende.add(velmo);
  const netz = join(velmo.ordner, 'Netz');
  symlinkSync(hier(), netz);
  return {
    // A getter, because `neuStarten` puts another app into the variable. A plain property would go
    // on pointing at the closed one.
    get velmo() {
      return velmo;
    },
    // Removes the link alone; the shared folder and its files stay for the colleague.
    netzAus: () => unlinkSync(netz),
    netzAn: () => symlinkSync(hier(), netz),
    // `alsName` is for a file that opens under another name, as the backup does at the end.
    // Waiting for the full path makes sure that it is this project and not the one open before.
    async oeffnen(name: string, alsName = name) {
      velmo.dialog.antworten('oeffnen', [join(netz, name)]);
      await velmo.seite.keyboard.press('Control+o');
      await velmo.seite.locator(`[aria-label=Projektname][data-tipp="${join(netz, alsName)}"]`).waitFor();
    },
    async markieren(anzahl: number) {
      for (let i = 0; i < anzahl; i++) {
        // A step before each marker gives each a time of its own.
        await velmo.seite.keyboard.press('Shift+ArrowRight');
        await velmo.seite.keyboard.press('m');
      }
    },
    async schliessen() {
      // The wait must begin before the click, or the window could close before anybody listens.
      const zu = velmo.seite.waitForEvent('close');
      await velmo.seite.getByRole('button', { name: 'Schließen', exact: true }).click();
      await zu;
    },
    async neuStarten() {
      laufende.delete(velmo);
      // The same folder keeps what the app stored there, and the link `Netz` as well.
      velmo = await velmoStarten({ ordner: velmo.ordner });
      laufende.add(velmo);
    },
  };
}

test('who cuts an hour without the network finds her work again beside what her colleague has made of the film', async () => {
  const clip = neuerClip({ type: 'text', trackId: 'v1', start: 0, out: 60, label: 'Titel', color: '#fff' });
  const film: Projekt = { ...neuesProjekt('Film'), clips: [clip] };
  anlegen('Film.velmoproj', JSON.stringify(film, null, 2));
  const [anna, ben] = [await kollege(), await kollege()];
  // Both open the film while it has no markers, so what they do afterwards goes apart from the
  // same state.
  for (const wer of [anna, ben]) await wer.oeffnen('Film.velmoproj');

  anna.netzAus();
  await anna.markieren(3);
  await anna.velmo.seite.getByText('Automatisches Speichern fehlgeschlagen').first().waitFor();
  // Set before closing, because the message box appears during it and must find its answer.
  anna.velmo.dialog.antworten('melden', 1);
  await anna.schliessen();
  expect(anna.velmo.dialog.gezeigt.at(-1)).toMatchObject({
    wahl: {
      text: 'Die Projektdatei lässt sich gerade nicht schreiben.',
      detail: expect.stringContaining('auf diesem Rechner aufgehoben'),
    },
  });

  const { seite } = ben.velmo;
  await ben.markieren(1);
  await seite.keyboard.press('Control+s');
  // The file holds Ben's one marker; Anna's three have not reached it.
  await expect.poll(() => inDatei('Film.velmoproj')).toBe(1);
  await seite.getByRole('button', { name: 'VELMO' }).click();
  const karte = seite.getByRole('article').filter({ hasText: 'Film' });
  await karte.getByRole('button', { name: /^Mehr/ }).click();
  await seite.getByRole('menuitem', { name: 'Umbenennen…' }).click();
  await seite.getByRole('textbox', { name: 'Projekt umbenennen' }).fill('Endfassung');
  await seite.keyboard.press('Enter');
  await expect.poll(() => readdirSync(hier())).toContain('Endfassung.velmoproj');

  anna.netzAn();
  await anna.neuStarten();
  await anna.velmo.seite.getByRole('article').filter({ hasText: 'Film' }).waitFor();
  await anna.oeffnen('Endfassung.velmoproj');
  await anna.velmo.seite.getByText('Deine letzte Fassung liegt in „Film.velmoproj"').first().waitFor();
  // Anna sees Ben's version under its new name with one marker, while her three lie in a file of
  // their own under the old name. Neither has overwritten the other.
  await expect.poll(() => marken(anna.velmo)).toBe(1);
  expect(inDatei('Film.velmoproj')).toBe(3);

  // Who comes back to a film that a colleague has saved meanwhile can go on from there.
  await ben.oeffnen('Film.velmoproj');
  await anna.oeffnen('Film.velmoproj');
  // Four steps first, so that the new marker keeps clear of the three steps on which hers were
  // set.
  for (let i = 0; i < 4; i++) await anna.velmo.seite.keyboard.press('Shift+ArrowRight');
  await anna.markieren(1);
  await anna.velmo.seite.keyboard.press('Control+s');
  await expect.poll(() => inDatei('Film.velmoproj')).toBeGreaterThan(3);
  // Ben's window gets the event that a returning user would cause; the notice about the newer
  // version is awaited after it.
  await seite.evaluate(() => window.dispatchEvent(new Event('focus')));
  await seite.getByText('wurde inzwischen woanders gespeichert').waitFor();
  await seite.getByRole('button', { name: 'Neue Fassung öffnen' }).click();
  await expect.poll(() => marken(ben.velmo)).toBe(inDatei('Film.velmoproj'));

  // What the film was when she opened it opens like any project.
  await anna.oeffnen('Film.velmoproj.sicherung', 'Film Sicherung.velmoproj');
  // Three markers, not more: the backup holds the film from before the marker that she has just
  // added.
  await expect.poll(() => marken(anna.velmo)).toBe(3);
});
