import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import type { Projekt } from '../../src/lib/projekt/typen.ts';
import type { Velmo } from './velmo.ts';

/** Begins a new project, and waits for the editor: keys that come sooner belong to the start page. */
export async function projektAnlegen({ seite }: Velmo): Promise<void> {
  await seite.getByRole('button', { name: /^Neues Projekt/ }).click();
  await seite.getByRole('button', { name: /^YouTube 16:9/ }).click();
  await seite.locator('[aria-label=Projektname]').waitFor();
}

/** Saves the open project, and gives it as it then stands in its file. */
export async function gespeichertesLesen({ seite }: Velmo, datei: string): Promise<Projekt> {
  await seite.keyboard.press('Control+s');
  await seite.locator('[data-tipp="Projekt gespeichert"]').waitFor({ state: 'attached' });
  return JSON.parse(readFileSync(datei, 'utf8')) as Projekt;
}

/** Opens a project with clips in the running program; gives the way to read what it has become. */
export async function projektOeffnen(
  velmo: Velmo,
  name: string,
  felder: Partial<Projekt> & Pick<Projekt, 'clips'>,
): Promise<() => Promise<Projekt>> {
  const { seite, ordner, dialog } = velmo;
  // A test that tries again must not take what is still open for what it opens.
  const datei = join(mkdtempSync(join(ordner, 'projekt-')), `${name}.velmoproj`);
  writeFileSync(datei, JSON.stringify({ ...neuesProjekt(name), ...felder }));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  // The project before may have clips of the same ids.
  await seite.locator(`[aria-label=Projektname][data-tipp="${datei}"]`).waitFor();
  await seite.locator(`[data-clip=${felder.clips[0]!.id}]`).waitFor();
  return () => gespeichertesLesen(velmo, datei);
}
