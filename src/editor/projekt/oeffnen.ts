import { velmo } from '../../bruecke/zugang.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { jaFragen } from '../store/fragen.ts';
import { editorStore } from '../store/store.ts';
import { anhalten } from '../wiedergabe/spieler.ts';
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
  const { loadProject, projektVerlegt, setStatus } = editorStore.getState();
  const geladen = loadProject(data, path);
  if (!geladen.ok) return false;
  if (geladen.schaden) projektVerlegt(path, null);
  const gefunden = neuVerknuepft > 0 ? ` – ${neuVerknuepft} verschobene Datei(en) wiedergefunden.` : '';
  const schaden = geladen.schaden
    ? ` – ${geladen.schaden} Die Datei bleibt, wie sie ist; gespeichert wird in eine neue.`
    : '';
  setStatus(`Projekt geöffnet: ${path}${gefunden}${schaden}`);
  return true;
}

/** Asks for a project file and opens it in place of the open project. */
export async function projektOeffnen(): Promise<void> {
  if (!velmo || !(await darfWeg('Anderes Projekt öffnen?', 'Trotzdem öffnen'))) return;
  try {
    const antwort = await velmo.openProject();
    // The card's picture comes from the file: the monitor still shows the former project.
    if (!antwort.canceled && projektEinsetzen(antwort)) void zuletztEintragen(antwort.path, 'datei');
  } catch (fehler) {
    editorStore.getState().setStatus(fehlerworte(fehler));
  }
}

/** Goes to the start page, where a new project begins. */
export async function neuesProjektWaehlen(): Promise<void> {
  if (await darfWeg('Neues Projekt anlegen?', 'Trotzdem weiter')) editorStore.getState().setView('start');
}

/** Goes back to the overview of all projects. */
export async function zurUebersicht(): Promise<void> {
  const { dirty, setView } = editorStore.getState();
  const weiter =
    !dirty ||
    (await jaFragen('Zur Übersicht zurück?', {
      text: 'Es gibt Änderungen, die noch nicht gespeichert sind.',
      jaWort: 'Trotzdem zurück',
      neinWort: 'Hierbleiben',
      gefahr: true,
    }));
  if (!weiter) return;
  anhalten();
  setView('start');
}

/** Only the editor shows a project with changes that could be lost. */
async function darfWeg(titel: string, jaWort: string): Promise<boolean> {
  const { dirty, view } = editorStore.getState();
  if (!dirty || view !== 'editor') return true;
  const text = 'Am aktuellen Projekt gibt es Änderungen, die noch nicht gespeichert sind.';
  return jaFragen(titel, { text, jaWort, neinWort: 'Zurück', gefahr: true });
}
