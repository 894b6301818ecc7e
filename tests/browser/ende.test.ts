import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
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
  const zu = seite.waitForEvent('close');
  await seite.getByRole('button', { name: 'Schließen', exact: true }).click();
  await zu;
  expect(gespeichert().markers).toHaveLength(1);
  expect(dialog.gezeigt).toEqual([]);
});

test('the window closes by its own button, also from behind a dialog', async () => {
  const { seite } = velmo;
  await seite.keyboard.press('m');
  const schliessen = await seite.getByRole('button', { name: 'Schließen', exact: true }).boundingBox();
  await seite.keyboard.press('Control+Alt+,');
  await seite.getByRole('dialog', { name: 'Einstellungen' }).waitFor();
  const zu = seite.waitForEvent('close');
  await seite.mouse.click(schliessen!.x + 20, schliessen!.y + 20);
  await zu;
  expect(gespeichert().markers).toHaveLength(1);
});

test('a log-out saves first', async () => {
  const { seite } = velmo;
  await seite.keyboard.press('m');
  await velmo.abmelden();
  expect(gespeichert().markers).toHaveLength(1);
});
