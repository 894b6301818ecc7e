/*
 * Takes the export dialog through to its closing, and reads the shown path only once the film is
 * finished.
 */
import { join } from 'node:path';
import { BIS_FERTIG, type Velmo } from './velmo.ts';

/** Presses the button of the open export dialog; gives the film. */
export async function ausgeben({ seite, ordner }: Pick<Velmo, 'seite' | 'ordner'>): Promise<string> {
  const dialog = seite.getByRole('dialog', { name: 'Ausgeben' });
  await dialog.getByRole('button', { name: 'Exportieren' }).click();
  await dialog.getByText('Fertig — gespeichert unter').waitFor(BIS_FERTIG);
  const gespeichert = await dialog.getByText(/\.mp4/).first().textContent();
  await dialog.getByRole('button', { name: 'Schließen' }).last().click();
  // Only the file name counts: `/a/b/Film.mp4` becomes `Videos/Film.mp4` below `ordner`.
  return join(ordner, 'Videos', gespeichert!.split('/').at(-1)!);
}
