import { velmo } from '../../bruecke/zugang.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { editorStore } from '../store/store.ts';
import { platzMachen } from './verlassen.ts';
import { zuletztEintragen } from './zuletzt.ts';

/** What `project:open` gives when a file was chosen. */
interface Geoeffnet {
  path: string;
  data: unknown;
  neuVerknuepft: number;
}

/**
 * Installs an opened project and says how it went; a record that is no project leaves the open one alone.
 * A damaged file is never written over: what it lost may still be read from it.
 */
export function projektEinsetzen({ path, data, neuVerknuepft }: Geoeffnet): boolean {
  const { loadProject, projektVerlegt, setStatus, setFehler } = editorStore.getState();
  const geladen = loadProject(data, path);
  if (!geladen.ok) return false;
  if (geladen.schaden) projektVerlegt(path, null);
  const gefunden = neuVerknuepft > 0 ? ` – ${neuVerknuepft} verschobene Datei(en) wiedergefunden.` : '';
  const schaden = geladen.schaden
    ? ` – ${geladen.schaden} Die Datei bleibt, wie sie ist; gespeichert wird in eine neue.`
    : '';
  (schaden ? setFehler : setStatus)(`Projekt geöffnet: ${path}${gefunden}${schaden}`);
  return true;
}

/** Asks for a project file and opens it in place of the open project. */
export async function projektOeffnen(): Promise<void> {
  if (!velmo || !(await platzMachen('Anderes Projekt öffnen?', 'Trotzdem öffnen'))) return;
  try {
    const antwort = await velmo.openProject();
    // The card's picture comes from the file: the monitor still shows the former project.
    if (!antwort.canceled && projektEinsetzen(antwort)) void zuletztEintragen(antwort.path, 'datei');
  } catch (fehler) {
    editorStore.getState().setFehler(fehlerworte(fehler));
  }
}
