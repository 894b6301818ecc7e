import type { Medienordner } from '../../lib/projekt/typen.ts';
import { jaFragen, textFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';

/** Asks for a name, makes a media folder and shows it. */
export async function medienordnerAnlegen(text?: string): Promise<void> {
  const name = await textFragen('Neuer Ordner', 'Neuer Ordner', { text, jaWort: 'Anlegen' });
  if (!name) return;
  const { addFolder, setLeftTab } = editorStore.getState();
  addFolder(name);
  setLeftTab('medien');
}

/** Asks for another name of a media folder. */
export async function ordnerUmbenennen({ id, name }: Medienordner): Promise<void> {
  const neuer = await textFragen('Ordner umbenennen', name, { jaWort: 'Umbenennen' });
  if (neuer) editorStore.getState().renameFolder(id, neuer);
}

/** Removes a media folder after a question; its files stay in the project. */
export async function ordnerLoeschen({ id, name }: Medienordner): Promise<void> {
  const ja = await jaFragen(`Ordner „${name}" löschen?`, {
    text: 'Die Dateien bleiben erhalten und liegen danach wieder unter „Alle".',
    jaWort: 'Löschen',
    gefahr: true,
  });
  if (ja) editorStore.getState().removeFolder(id);
}
