/*
 * Puts animations from the tiles onto a title clip, by click and by drag, and reads the outcome
 * from the saved project file. The preparation writes a project with one text clip, opens it and
 * brings the tab to the front; the test goes on from there with no clip selected.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import { textClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Projekt } from '../../src/lib/projekt/typen.ts';
import { velmoFuerDatei } from '../treiber/fuerdatei.ts';

/** The animation tab of the running program. */
const velmo = await velmoFuerDatei();
let datei: string;

beforeAll(async () => {
  const { seite, ordner, dialog } = velmo;
  datei = join(ordner, 'Titel.velmoproj');
  const clips = [{ ...textClip({ trackId: 'v1', start: 0 }), id: 'titel' }];
  writeFileSync(datei, JSON.stringify({ ...neuesProjekt('Titel'), clips }));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  await seite.locator('[data-clip=titel]').waitFor();
  await seite.getByRole('tab', { name: 'Animation' }).click();
});

/**
 * Reads from disk, so a change shows only once the project has been saved.
 */
const gespeichert = () => (JSON.parse(readFileSync(datei, 'utf8')) as Projekt).clips[0]!.animation;

test('a tile is clicked for the selected clip, or dragged onto any', async () => {
  const { seite } = velmo;
  const titel = seite.locator('[data-clip=titel]');
  // The inspector shows the same tiles for a selected clip.
  const reiter = seite.locator('[data-teilbereich=lib]');
  // With no clip selected the click has nothing to work on and must lead to the hint.
  await reiter.getByRole('button', { name: 'Knall' }).click();
  await seite.getByText('wähl erst einen aus.').waitFor();

  await reiter.getByRole('button', { name: 'Sanft' }).dragTo(titel, { force: true });
  await seite.getByText('Animation übernommen.').waitFor();
  // The drop has also selected the clip: its tile is pressed, and the click on `Pulsieren` below
  // works without selecting anything first.
  expect(await reiter.getByRole('button', { name: 'Sanft' }).getAttribute('aria-pressed')).toBe('true');

  await reiter.getByRole('radio', { name: 'Kombo' }).click();
  expect(await reiter.getByRole('slider', { name: 'Dauer' }).count()).toBe(0);
  await reiter.getByRole('button', { name: 'Pulsieren' }).click();
  await seite.keyboard.press('Control+s');
  // The combined animation joins the one dragged on before: `ein` keeps `sanft`.
  await expect.poll(gespeichert).toMatchObject({ ein: 'sanft', aus: 'keine', kombo: 'puls' });
});
