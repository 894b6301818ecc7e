import { velmo } from '../../bruecke/zugang.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import { editorStore } from '../store/store.ts';
import { allesSichern, geoeffnetMerken, speichertVonSelbst } from './speichern.ts';
import { platzMachen } from './verlassen.ts';
import { zuletztEintragen } from './zuletzt.ts';

/** What `project:open` gives when a file was chosen. */
interface Geoeffnet {
  path: string;
  data: unknown;
  neuVerknuepft: number;
  fassung: string | null;
  daneben: string | null;
}

/**
 * Installs an opened project and says how it went; a record that is no project leaves the open one alone.
 * A damaged file is never written over: what it lost may still be read from it.
 */
export function projektEinsetzen({ path, data, neuVerknuepft, fassung, daneben }: Geoeffnet): boolean {
  const { loadProject, projektVerlegt, setStatus, setFehler } = editorStore.getState();
  const geladen = loadProject(data, path, fassung === null);
  if (!geladen.ok) return false;
  if (geladen.schaden) projektVerlegt(path, null);
  else if (fassung !== null && !neuVerknuepft) geoeffnetMerken(data, path, fassung);
  const gefunden = neuVerknuepft > 0 ? ` – ${neuVerknuepft} verschobene Datei(en) wiedergefunden.` : '';
  const schaden = geladen.schaden
    ? ` – ${geladen.schaden} Die Datei bleibt, wie sie ist; gespeichert wird in eine neue.`
    : '';
  const nachgetragen = fassung === null ? ' – mit den letzten Änderungen, die der Datei noch fehlten.' : '';
  const verdraengt = daneben
    ? ` – Die Datei wurde außerhalb von Velmo geändert. Deine letzte Fassung liegt in „${nameAusPfad(daneben)}".`
    : '';
  const warnung = schaden || verdraengt;
  (warnung ? setFehler : setStatus)(
    `Projekt geöffnet: ${path}${nachgetragen}${gefunden}${schaden}${verdraengt}`,
  );
  return true;
}

/** Asks for a project file and opens it in place of the open project. */
export async function projektOeffnen(): Promise<void> {
  if (!velmo || !(await platzMachen('Anderes Projekt öffnen?', 'Trotzdem öffnen'))) return;
  try {
    const antwort = await velmo.openProject();
    if (antwort.canceled) return;
    // A large file on a slow drive takes its time, and the user may have gone on in the open project.
    if (speichertVonSelbst()) await allesSichern();
    // The card's picture comes from the file: the monitor still shows the former project.
    if (projektEinsetzen(antwort)) void zuletztEintragen(antwort.path, 'datei');
  } catch (fehler) {
    editorStore.getState().setFehler(fehlerworte(fehler));
  }
}

/** Opens the project of a path in place of the open one; gives the sentence to show when that failed. */
export async function projektdateiOeffnen(pfad: string): Promise<string | undefined> {
  if (!velmo || !(await platzMachen('Anderes Projekt öffnen?', 'Trotzdem öffnen'))) return;
  const { projektMarke, fuerProjekt } = editorStore.getState();
  const antwort = await velmo.openProjectPath(pfad);
  let fehler = antwort.canceled ? antwort.error || 'Projekt nicht gefunden.' : undefined;
  // Whoever has begun another project by now keeps it.
  fuerProjekt(projektMarke, () => {
    if (!antwort.canceled && !projektEinsetzen(antwort)) fehler = editorStore.getState().statusMessage;
  });
  return fehler;
}

/** Opens a project file that is dropped on the window. Tells whether there is one; then nothing else counts. */
export function abgelegtesProjektOeffnen({ files }: DataTransfer): boolean {
  const datei = [...files].find(({ name }) => /\.velmoproj$/i.test(name));
  if (!datei || !velmo) return false;
  // Asked for at once: after the drop the page has forgotten the path.
  void Promise.resolve(velmo.pfadVonDatei(datei)).then(async (pfad) => {
    const fehler = await projektdateiOeffnen(pfad).catch(fehlerworte);
    if (fehler) editorStore.getState().setFehler(fehler);
    else if (editorStore.getState().project.filePath === pfad) void zuletztEintragen(pfad, 'datei');
  });
  return true;
}
