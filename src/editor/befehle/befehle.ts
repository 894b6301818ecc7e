/*
 * Holds the editor's commands as one table of data and runs them by their key in it. befehlen
 * looks up an entry, asks its condition with the store's current state and hands that same state
 * to its action, so entries keep no state of their own. Small factories above the table make the
 * actions that differ only in a name, a factor or a direction. Some view and source commands call
 * functions that are hung on window while the program runs, and do without them when they are
 * absent.
 */
import { velmo } from '../../bruecke/zugang.ts';
import { bilderWeiter } from '../../lib/zeitachse/bildraster.ts';
import { bibliothekZeigen, grosserMonitor, spalteUmschalten } from '../ansicht/spalten.ts';
import { teilauswahlLoeschen } from '../ansicht/teilauswahl.ts';
import { type Dialogname, dialogZeigen } from '../dialoge.ts';
import { medienEntfernen } from '../medien/entfernen.ts';
import { importDialog } from '../medien/importdialog.ts';
import { projektOeffnen } from '../projekt/oeffnen.ts';
import { medienSammeln } from '../projekt/sammeln.ts';
import { projektSpeichern } from '../projekt/speichern.ts';
import { neuesProjektWaehlen, zurUebersicht } from '../projekt/verlassen.ts';
import { textFragen } from '../store/fragen.ts';
import { type EditorStore, editorStore } from '../store/store.ts';
import { abspielen, abspielenUmschalten, anhalten } from '../wiedergabe/spieler.ts';
import { keyframesAmKopf } from './keyframes.ts';
import type { Taste } from './taste.ts';
import { zeigerBereich } from './zeigerbereich.ts';

/** One thing that the user can do: its words, its keys, when it is possible, and what it does. */
export interface Menuebefehl {
  /** Words in menus; a command without them is reached by keys only. */
  name?: string | ((stand: EditorStore) => string);
  /**
   * Several combinations may lead to one command; those marked still work but are passed over when
   * a menu names the shortcut.
   */
  tasten?: readonly Taste[];
  /**
   * Left out, the command counts as possible at any time.
   */
  moeglich?: (stand: EditorStore) => boolean;
  /** Also on the start page. */
  ueberall?: true;
  /** Also while the user writes: no text field has a use for its keys. */
  beimTippen?: true;
  /**
   * Gets the state as it was when the command was called. What it returns, a promise included, is
   * not waited for. An entry may lack it and then does nothing here.
   */
  tun?: (stand: EditorStore) => unknown;
}

/**
 * Gives only the action, to be spread into an entry beside its name and keys.
 */
const dialog = (name: Dialogname): Pick<Menuebefehl, 'tun'> => ({
  tun: () => dialogZeigen(name),
});

const studio = (bereich: 'shorts' | 'regie'): Pick<Menuebefehl, 'tun'> => ({
  tun: ({ setBereich }) => setBereich(bereich),
});

/**
 * Whatever stands in mehr is spread last. With OHNE or MIT the entry settles whether Shift must be
 * up or down, which keeps pairs such as undo and redo on one letter apart.
 */
const strg = (taste: string, mehr: Partial<Taste> = {}): Taste => ({ taste, strg: true, ...mehr });
const OHNE = { umschalt: false };
const MIT = { umschalt: true };

/** Room that the track heads and margins take beside the timeline. */
const RAND_EINPASSEN = 160;

/**
 * The order of the branches decides what goes, and just one of them acts: the source medium if the
 * pointer's area is the library, then a partial selection, then a transition, and last the
 * selected clips. teilauswahlLoeschen both tries and reports, so a true result means the work is
 * done. ripple matters only in the last branch.
 */
function loeschen(ripple: boolean): void {
  const { sourceAssetId, selectedTransitionId, removeTransition, selectTransition, deleteSelected } =
    editorStore.getState();
  // What was chosen last goes.
  if (zeigerBereich() === 'lib' && sourceAssetId) void medienEntfernen([sourceAssetId]);
  else if (teilauswahlLoeschen()) return;
  else if (selectedTransitionId) {
    // The selection is cleared as well, or the id of a removed transition would stay selected and
    // catch the next Delete.
    removeTransition(selectedTransitionId);
    selectTransition(null);
  } else deleteSelected(ripple);
}

/**
 * Reads the zoom when the command runs, not when the table is built, so repeated presses multiply:
 * from 100, two steps of 1.3 give 130 and then 169. The function on window takes precedence over
 * the plain setter.
 */
const zoomen = (faktor: number) => () => {
  const { zoom, setZoom } = editorStore.getState();
  (window.__velmoZoomen ?? setZoom)(zoom * faktor);
};

/**
 * Steps by frames of the project's own rate; richtung is -1 or 1.
 */
const bildweise = (richtung: number) => (stand: EditorStore) =>
  stand.setPlayhead(bilderWeiter(stand.playhead, richtung, stand.project.settings.fps));

/**
 * Adds whole seconds without any limit of its own: from 0.5 a step back hands -0.5 to setPlayhead.
 */
const sekundenweise = (richtung: number) => (stand: EditorStore) =>
  stand.setPlayhead(stand.playhead + richtung);

/** Every command of the editor. Keys, menus and the handbook read this one table. */
export const BEFEHLE = {
  // File
  new: { name: 'Neues Projekt', tasten: [strg('n')], tun: neuesProjektWaehlen },
  open: { name: 'Projekt öffnen…', tasten: [strg('o')], ueberall: true, tun: projektOeffnen },
  uebersicht: { name: 'Zur Projektübersicht', tun: zurUebersicht },
  umbenennen: {
    name: 'Projekt umbenennen…',
    // An empty or missing answer leaves the name as it is.
    tun: async ({ project, renameProject }) => {
      const name = await textFragen('Projekt umbenennen', project.name, { jaWort: 'Umbenennen' });
      if (name) renameProject(name);
    },
  },
  save: {
    name: 'Speichern',
    tasten: [strg('s', OHNE)],
    // The start page still holds the project that was left; an untouched one needs no file.
    ueberall: true,
    beimTippen: true,
    // On the start page this allows saving only while there are unsaved changes; in the editor it
    // is possible at any time.
    moeglich: ({ view, dirty }) => view === 'editor' || dirty,
    // Wrapped in a function of its own, because befehlen passes the state as first argument, and
    // that place is where saveas puts its true.
    tun: () => projektSpeichern(),
  },
  saveas: {
    name: 'Speichern unter…',
    tasten: [strg('s', MIT)],
    beimTippen: true,
    tun: () => projektSpeichern(true),
  },
  import: { name: 'Medien importieren…', tasten: [strg('i')], tun: importDialog },
  export: { name: 'Video exportieren…', tasten: [strg('e')], ...dialog('export') },
  packen: { name: 'Projekt sammeln (mit allen Medien)…', tun: medienSammeln },
  bericht: { name: 'Bericht senden…', ...dialog('bericht') },
  cloud: { name: 'Updates aus dem Netz…', ...dialog('cloud') },
  update: { name: 'Update aus einer Datei…', tasten: [strg('u')], ...dialog('update') },
  beenden: { name: 'Velmo beenden', ueberall: true, tun: () => velmo?.winClose() },

  // Edit
  undo: {
    name: 'Rückgängig',
    tasten: [strg('z', OHNE)],
    moeglich: ({ past }) => past.length > 0,
    tun: ({ undo }) => undo(),
  },
  redo: {
    name: 'Wiederherstellen',
    tasten: [strg('z', MIT), strg('y', { still: true })],
    moeglich: ({ future }) => future.length > 0,
    tun: ({ redo }) => redo(),
  },
  ausschneiden: { name: 'Ausschneiden', tasten: [strg('x')], tun: ({ copySelected }) => copySelected(true) },
  kopieren: { name: 'Kopieren', tasten: [strg('c')], tun: ({ copySelected }) => copySelected(false) },
  einfuegen: { name: 'Einfügen', tasten: [strg('v')], tun: ({ pasteAtPlayhead }) => pasteAtPlayhead() },
  duplizieren: {
    name: 'Duplizieren',
    tasten: [strg('d')],
    tun: ({ duplicateSelected }) => duplicateSelected(),
  },
  split: {
    name: 'Am Abspielkopf teilen',
    tasten: [strg('b', OHNE), strg('k', { still: true }), { taste: 'c', still: true }],
    tun: ({ splitAtPlayhead }) => splitAtPlayhead(),
  },
  alleTeilen: {
    name: 'Alle Spuren teilen',
    tasten: [strg('b', MIT)],
    tun: ({ splitAllAtPlayhead }) => splitAllAtPlayhead(),
  },
  delete: {
    name: 'Löschen',
    tasten: [
      { taste: 'Delete', ...OHNE },
      { taste: 'Backspace', ...OHNE, still: true },
    ],
    // Whether the gap closes follows the user's rippleEdit setting, whereas the Shift variant
    // below asks for it regardless.
    tun: ({ rippleEdit }) => loeschen(rippleEdit),
  },
  ripple: {
    name: 'Löschen und Lücke schließen',
    tasten: [
      { taste: 'Delete', ...MIT },
      { taste: 'Backspace', ...MIT, still: true },
    ],
    tun: () => loeschen(true),
  },
  alles: { name: 'Alles auswählen', tasten: [strg('a', OHNE)], tun: ({ selectAll }) => selectAll() },
  auto: { name: 'Auto-Schnitt…', tasten: [strg('a', MIT)], ...dialog('auto') },
  shorts: { name: 'Shorts-Studio…', tasten: [strg('h', MIT)], ...studio('shorts') },
  regie: { name: 'Regie — Video erstellen…', ...studio('regie') },
  leiser: { tasten: [strg(',', { alt: false })], tun: ({ nudgeVolume }) => nudgeVolume(-0.05) },
  lauter: { tasten: [strg('.')], tun: ({ nudgeVolume }) => nudgeVolume(0.05) },

  // View
  mode: {
    // Names the mode that a click leads to, not the current one, so it has to be worked out from
    // the state each time.
    name: ({ mode }) => (mode === 'profi' ? 'Auf Einfach umschalten' : 'Auf Profi umschalten'),
    tasten: [strg('m')],
    tun: ({ mode, setMode }) => setMode(mode === 'einfach' ? 'profi' : 'einfach'),
  },
  einpassen: {
    name: 'Alles in die Timeline passen',
    tasten: [{ taste: 'z', ...MIT }],
    // The fallback knows only the window's width: at 1600 pixels it fits the film into 1600 - 160
    // = 1440.
    tun: ({ zoomToFit }) =>
      window.__velmoEinpassen ? window.__velmoEinpassen() : zoomToFit(window.innerWidth - RAND_EINPASSEN),
  },
  auswahlEinpassen: {
    name: 'Auswahl einpassen',
    tasten: [{ taste: 'z', alt: true, ...OHNE }],
    // Without the function on window this does nothing; unlike fitting everything, it has no
    // fallback in the store.
    tun: () => window.__velmoAuswahlEinpassen?.(),
  },
  groesser: { name: 'Größer zoomen', tasten: [strg('+'), strg('=', { still: true })], tun: zoomen(1.3) },
  kleiner: { name: 'Kleiner zoomen', tasten: [strg('-')], tun: zoomen(1 / 1.3) },
  naeher: { tasten: [{ taste: '+' }], tun: zoomen(1.25) },
  weiter: { tasten: [{ taste: '-' }], tun: zoomen(1 / 1.25) },
  grosserMonitor: { tasten: [{ taste: 'm', alt: false, ...MIT }], tun: grosserMonitor },
  // The digits' own keys, whatever Shift makes of them.
  linkeSpalte: { tasten: [{ taste: 'Digit1', alt: false, ...MIT }], tun: () => spalteUmschalten('zuLib') },
  rechteSpalte: { tasten: [{ taste: 'Digit2', alt: false, ...MIT }], tun: () => spalteUmschalten('zuInsp') },
  werkzeuge: { name: 'Was kann das Programm?', tun: () => bibliothekZeigen('werkzeuge') },
  // The host catches this key, so the entry only tells it.
  vollbild: { name: 'Vollbild', tasten: [{ taste: 'F11' }] },
  settings: { name: 'Einstellungen…', tasten: [strg(',', { alt: true })], ...dialog('einstellungen') },

  // Playback
  abspielen: { tasten: [{ taste: 'Space' }], tun: abspielenUmschalten },
  zurueck: {
    tasten: [{ taste: 'j' }],
    // Stops playback before moving the head. The step counts from the playhead in stand, which was
    // read before the stop: 12 becomes 11.
    tun: (stand) => {
      anhalten();
      sekundenweise(-1)(stand);
    },
  },
  anhalten: { tasten: [{ taste: 'k', ...OHNE }], tun: anhalten },
  vor: { tasten: [{ taste: 'l' }], tun: abspielen },
  bildZurueck: { tasten: [{ taste: 'ArrowLeft', ...OHNE }], tun: bildweise(-1) },
  bildVor: { tasten: [{ taste: 'ArrowRight', ...OHNE }], tun: bildweise(1) },
  sekundeZurueck: { tasten: [{ taste: 'ArrowLeft', ...MIT }], tun: sekundenweise(-1) },
  sekundeVor: { tasten: [{ taste: 'ArrowRight', ...MIT }], tun: sekundenweise(1) },
  schnittZurueck: { tasten: [{ taste: 'ArrowUp' }], tun: ({ gotoCut }) => gotoCut(-1) },
  schnittVor: { tasten: [{ taste: 'ArrowDown' }], tun: ({ gotoCut }) => gotoCut(1) },
  anfang: { tasten: [{ taste: 'Home' }], tun: ({ setPlayhead }) => setPlayhead(0) },
  ende: { tasten: [{ taste: 'End' }], tun: ({ setPlayhead, duration }) => setPlayhead(duration()) },

  // Source monitor
  quellanfang: { tasten: [{ taste: 'i' }], tun: () => window.__velmoQuellmarke?.('anfang') },
  quellende: { tasten: [{ taste: 'o' }], tun: () => window.__velmoQuellmarke?.('ende') },

  // Tools on the timeline
  trennmodus: {
    tasten: [{ taste: 'b' }],
    // A switch between two tools: pressed with any tool other than 'auswahl', it goes back to that
    // one.
    tun: ({ tool, setTool }) => setTool(tool === 'auswahl' ? 'schneiden' : 'auswahl'),
  },
  auswahlwerkzeug: { tasten: [{ taste: 'a' }], tun: ({ setTool }) => setTool('auswahl') },
  allesLinks: { tasten: [{ taste: '[' }], tun: ({ selectSeite }) => selectSeite('links') },
  allesRechts: { tasten: [{ taste: ']' }], tun: ({ selectSeite }) => selectSeite('rechts') },
  abschalten: { tasten: [{ taste: 'v' }], tun: ({ toggleDisabled }) => toggleDisabled() },
  einrasten: { tasten: [{ taste: 'n' }], tun: ({ toggleSnapping }) => toggleSnapping() },
  keyframe: { tasten: [{ taste: 'k', ...MIT }], tun: keyframesAmKopf },
  auswahlAufheben: { tasten: [{ taste: 'x', alt: true }], tun: ({ select }) => select([]) },
  linksWeg: { tasten: [{ taste: 'q' }], tun: ({ trimToPlayhead }) => trimToPlayhead('links') },
  rechtsWeg: { tasten: [{ taste: 'w' }], tun: ({ trimToPlayhead }) => trimToPlayhead('rechts') },
  // With Shift the key belongs to the large monitor.
  marker: { tasten: [{ taste: 'm', ...OHNE }], tun: ({ addMarker, playhead }) => addMarker(playhead) },
  abbrechen: {
    tasten: [{ taste: 'Escape' }],
    // Puts both back at once, the tool and the selection, whichever of them the user meant to
    // leave.
    tun: ({ setTool, select }) => {
      setTool('auswahl');
      select([]);
    },
  },
} as const satisfies Record<string, Menuebefehl>;

/**
 * The union of the table's own keys. The table is checked with satisfies and not annotated as a
 * Record, since that would widen this type to string and let misspelled commands through.
 */
export type Befehlswort = keyof typeof BEFEHLE;

/**
 * Widens an entry to the common interface, so that callers can read optional fields such as tasten
 * or moeglich on entries that don't have them.
 */
export const befehl = (wort: Befehlswort): Menuebefehl => BEFEHLE[wort];

/** Runs a command if it is possible now. */
export function befehlen(wort: Befehlswort): void {
  // Only a missing condition falls back to true; a false one stays false and the command is
  // dropped silently. Condition and action see the same state object, so nothing can change
  // between the two. The call returns before an asynchronous command has ended.
  const { moeglich, tun } = befehl(wort);
  const stand = editorStore.getState();
  if (moeglich?.(stand) ?? true) void tun?.(stand);
}
