import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import { heisstGleich } from '../../lib/medien/dateiname.ts';
import { nameAusPfad } from '../../lib/medien/pfad.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import type { Geoeffnet } from '../../lib/projektdatei/geoeffnet.ts';
import { projektGezippt } from '../../lib/projektdatei/gzip.ts';
import { zumSpeichern } from '../../lib/projektdatei/speichern.ts';
import { editorStore } from '../store/store.ts';
import { ausDatei, inDatei, nachtragen, nachtragStore, nebenDatei } from './nachtrag.ts';
import { zuletztEintragen } from './zuletzt.ts';

/** A project as it was when its save was asked for. */
interface Stand {
  projekt: Projekt;
  marke: symbol;
  revision: number;
}

/**
 * By hand, into a file that the user chooses, or automatic: the whole file, or only what has changed since the last
 * save.
 */
type Weg = 'hand' | 'unter' | 'ganz' | 'auto';

/** Why the last save of a project failed; null since the one that worked. */
export const speicherfehlerStore = createStore<{ marke: symbol; text: string } | null>()(() => null);

/** Where and how far a project was saved last, also when another one has been opened since. */
let gesichert: { marke: symbol; pfad: string; revision: number } | null = null;
/** The text that each project comes from, as the host has named it. */
const herkunft = new WeakMap<symbol, string>();
/** How far the last save was safe beside the file before that was written. */
let aufgehoben: { marke: symbol; revision: number } | null = null;
let reihe: Promise<unknown> = Promise.resolve();
let laeuft = 0;

function festhalten(): Stand {
  const { project, projektMarke, revision, ...sicht } = editorStore.getState();
  return { projekt: zumSpeichern(project, sicht), marke: projektMarke, revision };
}

/** Runs work on project files one after another; none of it meets a half-done save. */
export function nachDemSpeichern<T>(arbeit: () => Promise<T>): Promise<T> {
  laeuft++;
  const lauf = reihe.then(arbeit).finally(() => laeuft--);
  reihe = lauf.catch(() => {});
  return lauf;
}

/** Every save goes through here, each with the project as it was when it was asked for. */
function einreihen(weg: Weg): Promise<void> {
  const stand = festhalten();
  return nachDemSpeichern(() => sichern(stand, weg));
}

async function sichern(stand: Stand, weg: Weg): Promise<void> {
  const { projekt, marke, revision } = stand;
  const vonHand = weg === 'hand' || weg === 'unter';
  const bekannt = gesichert?.marke === marke && gesichert.revision >= revision;
  if (!vonHand && bekannt && (weg === 'auto' || !nurNachgetragen(marke))) return;
  // Nobody comes back to the file that is left here.
  if (weg === 'unter' && nurNachgetragen(marke)) await sichern(stand, 'ganz');
  try {
    const ort = weg === 'unter' ? null : speicherort(marke, projekt);
    // Only a whole save mends a failure.
    const ganz = weg !== 'auto' || speicherfehlerStore.getState()?.marke === marke;
    // The file's drive may take long, or refuse; whatever happens then, the changes are safe beside it.
    if (ganz && (await nachtragen(marke, ort, projekt, false))) aufgehoben = { marke, revision };
    if (ort && (await nachtragen(marke, ort, projekt, ganz))) {
      gesichert = { marke, pfad: ort, revision };
      if (ganz) melden(stand, ort, vonHand);
      else editorStore.getState().markSaved(ort, marke, revision);
    } else await allesSchreiben(stand, ort, vonHand);
  } catch (fehler) {
    const bisher = speicherfehlerStore.getState();
    // Told once while it lasts: each automatic save would take the place of what the user reads there.
    if (!vonHand && bisher?.marke === marke && bisher.text.endsWith(fehlerworte(fehler))) return;
    const anfang = vonHand ? 'Speichern fehlgeschlagen: ' : 'Automatisches Speichern fehlgeschlagen: ';
    const text = anfang + fehlerworte(fehler);
    speicherfehlerStore.setState({ marke, text }, true);
    editorStore.getState().setFehler(text);
  }
}

/** Hands the host all that a project holds. Without a place the user is asked for one, or it gets one by itself. */
async function allesSchreiben(stand: Stand, ort: string | null, vonHand: boolean): Promise<void> {
  const { projekt, marke, revision } = stand;
  if (!velmo) return;
  const gezippt = await projektGezippt(projekt);
  const ziel = ort ?? (vonHand ? null : await velmo.autoPath(projekt.name));
  const antwort = await velmo.saveProject(gezippt, ziel, herkunft.get(marke));
  if (antwort.canceled) return;
  if ('fehler' in antwort) {
    const { fassung, fehler } = antwort;
    if (ort && fassung) {
      nebenDatei({ marke, pfad: ort, projekt, fassung });
      aufgehoben = { marke, revision };
    }
    throw new Error(fehler);
  }
  herkunft.set(marke, antwort.herkunft);
  const pfad = antwort.path;
  const ausgewichen = ziel !== null && pfad !== ziel;
  const benannt = ziel && !ausgewichen ? null : await nachDateiBenannt(projekt, pfad, antwort.herkunft);
  gesichert = { marke, pfad, revision };
  inDatei({ marke, pfad, projekt, fassung: antwort.fassung, ...benannt });
  melden(stand, pfad, vonHand && !ausgewichen, benannt?.projekt.name);
  const name = nameAusPfad(ziel ?? pfad);
  if (ausgewichen)
    warnen(
      marke,
      `„${name}" wurde außerhalb von Velmo geändert und bleibt, wie es ist. Deine Fassung liegt jetzt in „${nameAusPfad(pfad)}".`,
    );
  else if (antwort.vermisst)
    warnen(
      marke,
      `„${name}" lag nicht mehr im Ordner und ist jetzt neu angelegt. Wurde die Datei umbenannt oder verschoben, bleibt sie dort auf altem Stand.`,
    );
}

/**
 * Whoever names the file names the project: two of one name on the start page can't be told apart. Signs that a file
 * name may lack make no difference. Gives what the file holds then, or null for a project that keeps its name.
 */
async function nachDateiBenannt(
  projekt: Projekt,
  pfad: string,
  von: string,
): Promise<{ projekt: Projekt; fassung: string } | null> {
  const name = nameAusPfad(pfad).replace(/\.velmoproj$/i, '');
  if (heisstGleich(name, projekt.name)) return null;
  const benannt = { ...projekt, name };
  const antwort = await velmo?.saveProject(await projektGezippt(benannt), pfad, von);
  return antwort && 'path' in antwort ? { projekt: benannt, fassung: antwort.fassung } : null;
}

/** Notes that a project was opened from a record of the host's, so that its first save can be a difference too. */
export function geoeffnetMerken(geoeffnet: Geoeffnet): void {
  const { path: pfad, data: daten, fassung, nachgetragen } = geoeffnet;
  const { project, projektMarke: marke, ...sicht } = editorStore.getState();
  herkunft.set(marke, geoeffnet.herkunft);
  const projekt = () => zumSpeichern(project, sicht);
  ausDatei(daten, { marke, pfad, projekt, fassung }, nachgetragen);
}

/** The open project may have been renamed since; one that was left keeps the place of its last save. */
function speicherort(marke: symbol, projekt: Projekt): string | null {
  const { projektMarke, project } = editorStore.getState();
  if (marke === projektMarke) return project.filePath;
  return gesichert?.marke === marke ? gesichert.pfad : projekt.filePath;
}

/**
 * Notes in the editor that a file holds the whole project, unless another one is open by now. With `laut` the user hears
 * of it, and also when he still reads that it had failed.
 */
function melden({ marke, revision }: Stand, pfad: string, laut: boolean, neuerName?: string): void {
  const { markSaved, projektVerlegt, setStatus, fuerProjekt, statusMessage } = editorStore.getState();
  const behoben = speicherfehlerStore.getState()?.text === statusMessage;
  speicherfehlerStore.setState(null, true);
  fuerProjekt(marke, () => {
    markSaved(pfad, marke, revision);
    if (neuerName) projektVerlegt(pfad, { path: pfad, name: neuerName });
    const offen = editorStore.getState().dirty ? ' (neuere Änderungen folgen)' : '';
    if (laut || behoben) setStatus(`Gespeichert: ${pfad}${offen}`);
    void zuletztEintragen(pfad);
  });
}

/** Tells that the project now goes on in another file than the user may think. */
function warnen(marke: symbol, text: string): void {
  const { fuerProjekt, setFehler } = editorStore.getState();
  fuerProjekt(marke, () => setFehler(text));
}

/** Saves the project; the host asks for a place when it has none, or always with `unter`. */
export const projektSpeichern = (unter = false): Promise<void> => einreihen(unter ? 'unter' : 'hand');

/** Why the open project can't be saved; null as long as saving works. */
export function speicherfehler(): string | null {
  const fehler = speicherfehlerStore.getState();
  return fehler?.marke === editorStore.getState().projektMarke ? fehler.text : null;
}

/** Whether the last changes of a project lie in the supplement only, not in its file. */
const nurNachgetragen = (marke: symbol): boolean => nachtragStore.getState()?.marke === marke;

/** Whether the file of the open project holds all of it. */
export function allesInDatei(): boolean {
  const { dirty, projektMarke } = editorStore.getState();
  return !dirty && !nurNachgetragen(projektMarke);
}

/** Whether this computer keeps all of the open project, for the next time that it is opened here, if its file doesn't. */
export function allesAufgehoben(): boolean {
  const { revision, projektMarke } = editorStore.getState();
  return allesInDatei() || (aufgehoben?.marke === projektMarke && aufgehoben.revision === revision);
}

/** Mark of the version that somebody else has put into the open project's file; null while there is none. */
export async function fremdeFassung(): Promise<string | null> {
  const { project, projektMarke } = editorStore.getState();
  const von = herkunft.get(projektMarke);
  if (!velmo || !project.filePath || !von) return null;
  const { fremdeFassung: nachsehen } = velmo;
  return nachDemSpeichern(() => nachsehen(project.filePath!, von)).catch(() => null);
}

/** Writes the file until it lacks no change, also of those made meanwhile. Tells whether it worked. */
export async function allesSichern(): Promise<boolean> {
  for (;;) {
    if (allesInDatei()) return true;
    const { revision } = editorStore.getState();
    await einreihen('ganz');
    if (!allesInDatei() && editorStore.getState().revision === revision) return false;
  }
}

const KUERZESTE_PAUSE_S = 2;
/** After so long without a change the user may have gone, and the file gets what the supplement has. */
const RUHE_MS = 30_000;
/** Whoever never rests still has a file that backups and other computers can go by. */
const LAENGSTENS_MS = 10 * 60_000;

let vonSelbst = false;
let imBlick = true;

/** Whether automatic saving is on. */
export const speichertVonSelbst = (): boolean => vonSelbst;

const ganzSichern = () => {
  if (!allesInDatei()) void einreihen('ganz');
};

/**
 * Notes whether the user is in the editor's window. Only elsewhere can he copy the project's file or send it away, so
 * by then it has to be whole.
 */
export function blickNotieren(da: boolean): void {
  imBlick = da;
  if (!da && vonSelbst) ganzSichern();
}

/**
 * Saves the open project every few seconds while it has changes: as a supplement while the user is at work, which costs
 * the same in a long project. Ending it writes the whole file, with the project as it is at that moment.
 */
export function automatischSpeichern(sekunden: number): () => void {
  const einmal = () => {
    const { dirty, projektMarke } = editorStore.getState();
    const nachtrag = nachtragStore.getState();
    const her = (wann: 'seit' | 'um') =>
      nachtrag?.marke === projektMarke ? performance.now() - nachtrag[wann] : 0;
    if (!imBlick || her('seit') > LAENGSTENS_MS || (!dirty && her('um') > RUHE_MS)) ganzSichern();
    else if (dirty) void einreihen('auto');
  };
  vonSelbst = true;
  einmal();
  const takt = setInterval(() => !laeuft && einmal(), Math.max(KUERZESTE_PAUSE_S, sekunden) * 1000);
  return () => {
    vonSelbst = false;
    clearInterval(takt);
    ganzSichern();
  };
}
