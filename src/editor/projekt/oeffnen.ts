import type { Velmo } from '../../bruecke/velmo.ts';
import { velmo } from '../../bruecke/zugang.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import type { Geoeffnet } from '../../lib/projektdatei/geoeffnet.ts';
import { editorStore } from '../store/store.ts';
import { allesInDatei, fremdeFassung, geoeffnetMerken } from './speichern.ts';
import { platzMachen } from './verlassen.ts';
import { zuletztEintragen } from './zuletzt.ts';

/**
 * Installs an opened project and says how it went. A record that is no project leaves the open one alone, and the reason
 * is the answer. A damaged file is never written over: what it lost may still be read from it.
 */
function projektEinsetzen(geoeffnet: Geoeffnet): string | undefined {
  const { path, data, neuVerknuepft, nachgetragen, daneben } = geoeffnet;
  const { loadProject, projektVerlegt, setStatus, setFehler } = editorStore.getState();
  const geladen = loadProject(data, path, nachgetragen);
  if (!geladen.ok) return geladen.fehler;
  if (geladen.schaden) projektVerlegt(path, null);
  else geoeffnetMerken(geoeffnet);
  const gefunden = neuVerknuepft > 0 ? ` – ${neuVerknuepft} verschobene Datei(en) wiedergefunden.` : '';
  const schaden = geladen.schaden
    ? ` – ${geladen.schaden} Die Datei bleibt, wie sie ist; gespeichert wird in eine neue.`
    : '';
  const ergaenzt = nachgetragen ? ' – mit den letzten Änderungen, die der Datei noch fehlten.' : '';
  const verdraengt = daneben ? ` – ${verdraengtText(daneben, path)}` : '';
  // Also on the start page: the sentence goes with the next one.
  if (daneben) void zuletztEintragen(daneben.path, 'datei');
  const warnung = schaden || verdraengt;
  (warnung ? setFehler : setStatus)(`Projekt geöffnet: ${path}${ergaenzt}${gefunden}${schaden}${verdraengt}`);
}

function verdraengtText(daneben: NonNullable<Geoeffnet['daneben']>, geoeffnet: string): string {
  const { path, anstelle } = daneben;
  const fort = `„${nameAusPfad(anstelle)}" wurde außerhalb von Velmo umbenannt, verschoben oder gelöscht.`;
  if (path === geoeffnet) return `${fort} Deine letzte Fassung liegt jetzt wieder dort.`;
  const grund = anstelle === geoeffnet ? 'Die Datei wurde außerhalb von Velmo geändert.' : fort;
  return `${grund} Deine letzte Fassung liegt in „${nameAusPfad(path)}".`;
}

/**
 * Shows the project of a file again if it is still loaded, with all its steps of undo. Tells whether it is: not when a
 * colleague has saved another version since.
 */
async function nochGeladenZeigen(pfad: string): Promise<boolean> {
  const { project, projektMarke, fuerProjekt, setView, setStatus } = editorStore.getState();
  if (pfad !== project.filePath || (await fremdeFassung())) return false;
  return fuerProjekt(projektMarke, () => {
    setView('editor');
    setStatus(`Projekt geöffnet: ${pfad}`);
  });
}

/**
 * Opens the project that `lesen` gets from the host in place of the open one, whose file was `bisher`; gives the sentence
 * to show when that failed.
 */
async function anstelleOeffnen(
  lesen: () => ReturnType<Velmo['openProjectPath']>,
  bisher = editorStore.getState().project.filePath,
): Promise<string | undefined> {
  if (!(await platzMachen('Anderes Projekt öffnen?', 'Trotzdem öffnen'))) return;
  const { projektMarke, revision } = editorStore.getState();
  const antwort = await lesen();
  if (antwort.canceled) return antwort.error;
  const jetzt = editorStore.getState();
  // Whoever has begun another project by now keeps it.
  if (jetzt.projektMarke !== projektMarke) return;
  // A large file on a slow drive takes its time, and the user may have gone on, even in the project of this very file.
  if (jetzt.revision !== revision) return anstelleOeffnen(() => velmo!.openProjectPath(antwort.path), bisher);
  if (!antwort.neuVerknuepft && allesInDatei() && (await nochGeladenZeigen(antwort.path))) return;
  // Its last save may have made room for another computer's version, which is what opens now.
  const ausgewichen = antwort.path === bisher && jetzt.project.filePath !== bisher;
  const eigene = ausgewichen ? jetzt.project.filePath : null;
  const daneben = antwort.daneben ?? (eigene ? { path: eigene, anstelle: antwort.path } : null);
  return projektEinsetzen({ ...antwort, daneben });
}

/** Asks for a project file and opens it in place of the open project. */
export const projektOeffnen = (): Promise<void> =>
  ausDateiOeffnen(async () => (await velmo?.openProject()) ?? { canceled: true });

/** Opens what the user has picked or dropped, which may be new to the start page. */
async function ausDateiOeffnen(lesen: () => ReturnType<Velmo['openProjectPath']>): Promise<void> {
  const { projektMarke, fuerProjekt, setFehler } = editorStore.getState();
  let pfad = '';
  const fehler = await anstelleOeffnen(async () => {
    const antwort = await lesen();
    // A backup copy becomes a file of its own.
    if (!antwort.canceled) pfad = antwort.path;
    return antwort;
  }).catch(fehlerworte);
  if (fehler) setFehler(fehler);
  // The card's picture comes from the file: the monitor still shows the former project.
  else if (pfad && !fuerProjekt(projektMarke, () => {})) void zuletztEintragen(pfad, 'datei');
}

/** Opens the project of a path in place of the open one; gives the sentence to show when that failed. */
export async function projektdateiOeffnen(pfad: string): Promise<string | undefined> {
  if (!velmo || (await nochGeladenZeigen(pfad))) return;
  return anstelleOeffnen(() => velmo!.openProjectPath(pfad));
}

/** Opens a project file that is dropped on the window. Tells whether there is one; then nothing else counts. */
export function abgelegtesProjektOeffnen({ files }: DataTransfer): boolean {
  const datei = [...files].find(({ name }) => /\.velmoproj(\.\w+)*$/i.test(name));
  if (!datei || !velmo) return false;
  // Asked for at once: after the drop the page has forgotten the path.
  const pfad = velmo.pfadVonDatei(datei);
  void ausDateiOeffnen(async () => velmo!.openProjectPath(await pfad));
  return true;
}
