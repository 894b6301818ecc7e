import type {
  AeErgebnis,
  AeFruehere,
  AeInstallation,
  AeOrdner,
  AeRenderAuftrag,
  AeVorbereitung,
} from '../lib/aftereffects/typen.ts';
import type { Fortschritt } from '../lib/arbeit.ts';
import type { KATEGORIEN, Kategorie } from '../lib/bibliothek/kategorien.ts';
import type { Bibliotheksindex, Durchsicht, Durchsichtstand } from '../lib/bibliothek/typen.ts';
import type {
  Berichtsdaten,
  Einstellungswerte,
  RecentsEintrag,
  Vorlageneintrag,
} from '../lib/einstellungen/typen.ts';
import type { Ergebnis } from '../lib/ergebnis.ts';
import type { Beschleunigerstand } from '../lib/export/beschleuniger.ts';
import type { Malauftrag } from '../lib/export/malauftrag.ts';
import type { ExportErgebnis, ExportFortschritt, ExportNutzlast } from '../lib/export/nutzlast.ts';
import type { Exportplaneintrag } from '../lib/export/plan.ts';
import type { Budgetstand } from '../lib/ki/budget.ts';
import type { KiAntwort, KiAuftrag, KiTestantwort, KiWerte, KiZugangStand } from '../lib/ki/typen.ts';
import type {
  Adressbefund,
  Linkart,
  Linkfortschritt,
  Linkimporteintrag,
  Quellangaben,
  Werkzeugantwort,
} from '../lib/link/typen.ts';
import type { Ordnerinhalt } from '../lib/medien/ordnerinhalt.ts';
import type {
  Aktenbericht,
  Aktenoptionen,
  Aktenzaehler,
  Analyseoptionen,
  Behaltstueck,
  Bewegungsraster,
  Folgespur,
  Lautheitsmessung,
  Musikeintrag,
  Pausenfund,
  PlanerZustand,
  Probeantwort,
  Schnittfunde,
  Systembefund,
  Tonprofilwerte,
  Zonenbewegung,
} from '../lib/medien/typen.ts';
import type { Modellbestand } from '../lib/modellbestand/bestand.ts';
import type { Holergebnis, Holfortschritt } from '../lib/modellbestand/holergebnis.ts';
import type { Medium, Projekt, Rechteck, Tonseiten } from '../lib/projekt/typen.ts';
import type { Geoeffnet } from '../lib/projektdatei/geoeffnet.ts';
import type { Unterschied } from '../lib/projektdatei/unterschied.ts';
import type { Rechenantwort, Rechenauftrag, Rechenergebnis, RechnerZustand } from '../lib/rechnen/auftrag.ts';
import type { Rechenargumente, Rechenart, Werk } from '../lib/rechnen/tabelle.ts';
import type { Schriftenstand } from '../lib/schriften/typen.ts';
import type { Sekunden } from '../lib/sekunden.ts';
import type { Untertiteltext } from '../lib/untertitel/datei.ts';
import type {
  Einspielergebnis,
  Ladeergebnis,
  Ladestand,
  Manifeststand,
  Onlinestand,
  Updatefund,
  Updateinfo,
} from '../lib/updates/typen.ts';

/** A request with one reply. */
export interface Anfrage<A extends unknown[] = unknown[], R = unknown> {
  art: 'anfrage';
  kanal: string;
  /** Only for the compiler: arguments and reply. */
  typ?: (...argumente: A) => R;
}
/** A notice without a reply; only windows of the kind `von` may send it. */
export interface Notiz<A extends unknown[] = unknown[]> {
  art: 'notiz';
  kanal: string;
  von: 'editor' | 'rechner';
  typ?: (...argumente: A) => void;
}
/** Events that the host pushes. */
export interface Abo<A extends unknown[] = unknown[]> {
  art: 'abo';
  kanal: string;
  typ?: (...daten: A) => void;
}

const anfrage = <F extends (...argumente: never[]) => unknown>(
  kanal: string,
): Anfrage<Parameters<F>, ReturnType<F>> => ({
  art: 'anfrage',
  kanal,
});
const notiz = <A extends unknown[] = []>(kanal: string, von: Notiz['von'] = 'editor'): Notiz<A> => ({
  art: 'notiz',
  kanal,
  von,
});
const abo = <A extends unknown[]>(kanal: string): Abo<A> => ({ art: 'abo', kanal });

/**
 * Whether the page may go: nothing is lost, the user wants to stay, the file lacks changes that are kept beside it, or changes
 * could not be saved at all.
 */
export const ABSCHIEDE = ['frei', 'bleiben', 'aufgehoben', 'ungesichert'] as const;
export type Abschied = (typeof ABSCHIEDE)[number];

type Oeffnung = { canceled: true; error?: string } | ({ canceled: false } & Geoeffnet);
type Benannt = Ergebnis<{ path: string; name: string }>;
/** Asks the analysis record about a range of a file; 0 and 0 stand for the whole. */
type Messanfrage<T extends object> = (
  datei: string,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
  optionen?: Aktenoptionen,
) => Ergebnis<T>;

/**
 * Every member of the bridge `velmo`: its channel, kind, arguments and reply.
 * The page's object, the host's registration and the check that nothing is missing all read this table.
 */
export const TABELLE = {
  // Window and program
  winMinimize: notiz('win:minimize'),
  winMaximize: notiz('win:maximize'),
  winClose: notiz('win:close'),
  winIsMaximized: anfrage<() => boolean>('win:isMaximized'),
  onWinState: abo<[maximiert: boolean]>('win:state'),
  setDirty: notiz<[geaendert: boolean]>('app:dirty'),
  /** The window is about to go; with `sofort` there is no time for questions. The page answers with `verlassen`. */
  onVerlassen: abo<[sofort: boolean]>('app:verlassen'),
  verlassen: notiz<[antwort: Abschied]>('app:abschied'),
  onMenu: abo<[befehl: 'update']>('menu:update'),
  info: anfrage<
    () => {
      version: string;
      status: string;
      anzeige: string;
      ffmpeg: string;
      platform: string;
      /** The window has no frame of the system, so the page draws the window buttons. */
      rahmenlos: boolean;
    }
  >('app:info'),
  transitions: anfrage<() => string[]>('app:transitions'),
  appNeustart: anfrage<() => boolean>('app:neustart'),

  // Projects and recent projects
  saveProject:
    anfrage<
      (
        /** Its JSON, packed with gzip. */
        projekt: Uint8Array<ArrayBuffer>,
        pfad: string | null,
        /** What the project's opening or first save has given. */
        herkunft?: string,
      ) =>
        | { canceled: true }
        | { canceled: false; path: string; fassung: string; herkunft: string; vermisst: boolean }
        /** With the name of the state that is kept beside the file; null when there is none. */
        | { canceled: false; fehler: string; fassung: string | null }
    >('project:save'),
  /**
   * Saves what has changed in the open project since the state `fassung`, `ganz` in its file or beside it. Gives the name
   * of the new state, or null when the host needs the whole record.
   */
  projektNachtragen:
    anfrage<(pfad: string, fassung: string, anders: Unterschied, ganz: boolean) => string | null>(
      'project:nachtragen',
    ),
  /** Names the version that another computer has put into the file of an open project; null while there is none. */
  fremdeFassung: anfrage<(pfad: string, herkunft: string) => string | null>('project:fremd'),
  openProject: anfrage<() => Oeffnung>('project:open'),
  openProjectPath: anfrage<(pfad: string) => Oeffnung>('project:openPath'),
  projektUmbenennen: anfrage<(pfad: string, name: string) => Benannt>('project:rename'),
  projektDuplizieren: anfrage<(pfad: string) => Benannt>('project:duplicate'),
  projektLoeschen: anfrage<(pfad: string) => Ergebnis>('project:delete'),
  projektZeigen: anfrage<(pfad: string) => boolean>('project:reveal'),
  autoPath: anfrage<(name: string) => string>('project:autoPath'),
  projektPacken:
    anfrage<
      (
        projekt: Projekt,
        zielordner: string,
      ) => Ergebnis<{ ordner: string; projektDatei: string; dateien: number; fehlt: number; bytes: number }>
    >('project:packen'),
  onPackenFortschritt: abo<[stand: { nr: number; von: number; name: string }]>('packen:fortschritt'),
  recentsList: anfrage<() => RecentsEintrag[]>('recents:list'),
  recentsAdd: anfrage<(eintrag: RecentsEintrag) => RecentsEintrag[]>('recents:add'),
  recentsRemove: anfrage<(pfad: string) => RecentsEintrag[]>('recents:remove'),
  recentsThumb: anfrage<(pfad: string) => string[]>('recents:thumb'),
  recentsSetThumb: anfrage<(pfad: string, bild: string) => boolean>('recents:setThumb'),

  // Settings and cache
  settingsGet: anfrage<() => Einstellungswerte & { cacheOrdner: string; cacheBytes: number }>('settings:get'),
  /** What models compute on and whether they may be fetched: asked before each of their steps, so without the rest. */
  modellwahl: anfrage<() => Pick<Einstellungswerte, 'rechenwerk' | 'modelleAusDemNetz'>>('settings:modelle'),
  settingsSet: anfrage<(werte: Partial<Einstellungswerte>) => boolean>('settings:set'),
  clearCache: anfrage<() => number>('settings:clearCache'),
  /** Names the working copies that the open project plays; the trim of the cache spares them. */
  kopienSchonen: anfrage<(pfade: string[]) => boolean>('cache:schonen'),
  /** Trims the cache to its limit; a new one in gigabytes is stored first. */
  cacheAufraeumen:
    anfrage<
      (grenzeGb?: number) => Ergebnis<{ vorher: number; nachher: number; geloescht: number; grenze: number }>
    >('cache:aufraeumen'),

  // Dialogs and files
  importMedia: anfrage<() => string[]>('dialog:importMedia'),
  importOrdner: anfrage<(ordner?: string) => Ordnerinhalt | null>('dialog:importOrdner'),
  /** The media in those of the paths that are folders; null for each file. */
  ordnerInhalte: anfrage<(pfade: readonly string[]) => (Ordnerinhalt | null)[]>('datei:ordnerInhalte'),
  chooseFolder: anfrage<() => string | null>('dialog:chooseFolder'),
  importSubtitles: anfrage<() => string | null>('dialog:importSubtitles'),
  /** What a subtitle file says; without a path the user is asked for one. */
  untertiteldatei: anfrage<(pfad?: string) => Untertiteltext | null>('datei:untertitel'),
  exportSubtitles: anfrage<(text: string, name?: string) => string | null>('dialog:exportSubtitles'),
  chooseExportTarget: anfrage<(vorschlag?: string) => string | null>('dialog:exportTarget'),
  istOrdner: anfrage<(pfad: string) => boolean>('datei:istOrdner'),
  gibtEs: anfrage<(pfad: string) => boolean>('datei:gibtEs'),
  /** Those of the paths where nothing lies. */
  fehlende: anfrage<(pfade: readonly string[]) => string[]>('datei:fehlende'),
  /** Those of the files that have another size by now, or were written since somebody last asked. */
  veraenderte:
    anfrage<(dateien: readonly { path: string; bytes: number }[]) => string[]>('datei:veraenderte'),
  dateiStand: anfrage<(pfad: string) => { bytes: number; geaendert: number } | null>('datei:stand'),
  textDatei: anfrage<(pfad: string, text: string) => boolean>('datei:text'),
  oeffneOrdner: anfrage<(pfad: string) => boolean>('shell:oeffneOrdner'),
  reveal: anfrage<(pfad: string) => boolean>('shell:reveal'),

  // Media
  probe: anfrage<(pfad: string) => Probeantwort>('media:probe'),
  /** The picture of a file's tile, as the probe gives it. */
  kachelbild:
    anfrage<(pfad: string, angaben: Pick<Medium, 'kind' | 'duration' | 'inhaltAbdruck'>) => string | null>(
      'media:kachelbild',
    ),
  thumbAt: anfrage<(pfad: string, zeit: Sekunden<'datei'>, hoehe?: number) => string | null>('media:thumbAt'),
  filmstrip: anfrage<(pfad: string, dauer: number, anzahl?: number) => (string | null)[]>('media:filmstrip'),
  filmstripBereich:
    anfrage<
      (pfad: string, von: Sekunden<'datei'>, bis: Sekunden<'datei'>, anzahl?: number) => (string | null)[]
    >('media:filmstrip-bereich'),
  waveform: anfrage<(pfad: string, dauer: number) => number[]>('media:waveform'),
  /** Null when it can't be heard. */
  tonseiten: anfrage<(pfad: string) => Tonseiten | null>('media:tonseiten'),
  /** Null when the file can't be copied; rejects with a sentence while there is no room. */
  makeProxy: anfrage<(pfad: string, art: 'video' | 'audio') => string | null>('media:proxy'),
  filterBild:
    anfrage<(pfad: string, zeit: Sekunden<'datei'>, breite: number, filter: string[]) => string | null>(
      'media:filterBild',
    ),
  pcm: anfrage<(pfad: string, von: Sekunden<'datei'>, bis: Sekunden<'datei'>) => ArrayBuffer | null>(
    'media:pcm',
  ),
  listMusic: anfrage<(ordner: string) => Musikeintrag[]>('music:list'),
  bewegung:
    anfrage<
      (
        pfad: string,
        von: Sekunden<'datei'>,
        bis: Sekunden<'datei'>,
        zonen?: Rechteck[],
        fps?: number,
      ) => Ergebnis<Zonenbewegung>
    >('media:bewegung'),
  bewegungsKarte:
    anfrage<
      (
        pfad: string,
        von: Sekunden<'datei'>,
        bis: Sekunden<'datei'>,
        spalten?: number,
        zeilen?: number,
        fps?: number,
      ) => Ergebnis<Bewegungsraster>
    >('media:bewegungskarte'),
  folgenSpur:
    anfrage<
      (
        pfad: string,
        von: Sekunden<'datei'>,
        bis: Sekunden<'datei'>,
        felder?: Rechteck[],
        fps?: number,
      ) => Ergebnis<Folgespur>
    >('media:folgenspur'),
  tonProfil:
    anfrage<
      (
        pfad: string,
        von?: Sekunden<'datei'>,
        bis?: Sekunden<'datei'>,
        fenster?: number,
      ) => Ergebnis<Tonprofilwerte>
    >('media:tonprofil'),
  onTonProfilFortschritt: abo<[stand: { sek: number }]>('tonprofil:fortschritt'),
  lautheit:
    anfrage<
      (
        pfad: string,
        von?: Sekunden<'datei'>,
        bis?: Sekunden<'datei'>,
      ) => Ergebnis<{ wert: Lautheitsmessung | null }>
    >('media:lautheit'),
  stabilisieren:
    anfrage<(pfad: string, staerke: number, dauer: number) => Ergebnis<{ pfad: string; groesser: number }>>(
      'media:stabilisieren',
    ),
  stabilisierenAbbrechen: anfrage<() => true>('media:stabilisierenAbbrechen'),
  onStabFortschritt: abo<[prozent: number]>('stab:fortschritt'),

  // Analysis record, auto-cut and planner
  akte: anfrage<Messanfrage<{ akte: Aktenbericht }>>('akte:holen'),
  akteSzenen: anfrage<Messanfrage<{ szenen: Sekunden<'abschnitt'>[] }>>('akte:szenen'),
  akteBewegungsverlauf: anfrage<Messanfrage<{ fps: number; werte: number[] }>>('akte:bewegungsverlauf'),
  akteZaehler: anfrage<() => Aktenzaehler>('akte:zaehler'),
  akteLeeren: anfrage<() => true>('akte:leeren'),
  autoAnalyse: anfrage<(datei: string, optionen?: Analyseoptionen) => Ergebnis<Schnittfunde>>('auto:analyse'),
  autoStuecke:
    anfrage<
      (
        pausen: Pausenfund[],
        von: Sekunden<'datei'>,
        bis: Sekunden<'datei'>,
        luft?: number,
        minStueck?: number,
      ) => Behaltstueck[]
    >('auto:stuecke'),
  onAutoFortschritt: abo<[stand: Fortschritt]>('auto:fortschritt'),
  planerStand: anfrage<() => PlanerZustand>('planer:stand'),
  planerWiedergabe: anfrage<(spielt: boolean) => boolean>('planer:wiedergabe'),

  // Export, render files and colour tables
  /** Begins an export and gives its folder, in which everything lies that is drawn for it. */
  exportVorbereiten: anfrage<() => string>('export:vorbereiten'),
  /** Keeps a title or sticker as a picture and gives its name there. */
  renderTextImage:
    anfrage<(ordner: string, png: Uint8Array<ArrayBuffer>, clipId: string) => string>('text:render'),
  /** Makes a folder for the frames of a clip and gives its name there. */
  maskenOrdner: anfrage<(ordner: string, clipId: string) => string>('maske:ordner'),
  maskenBild:
    anfrage<
      (ordner: string, folge: string, frame: number, png: Uint8Array<ArrayBuffer>, bis?: number) => boolean
    >('maske:bild'),
  /** Keeps the text of a colour table and gives the name of its file there. */
  gradeCube: anfrage<(ordner: string, text: string) => string>('grade:cube'),
  /** Pictures of clips with effects wait for the page; it fetches one after the other with `malen`. */
  onMalen: abo<[nr: number, auftrag: Malauftrag]>('export:malen'),
  /** The page listens to `onMalen` from now on; it also gets what one before it has left unfinished. */
  malenBereit: anfrage<() => void>('export:bildbereit'),
  /** Gives a finished picture back, in the order in which they were fetched, and fetches the next; null after the last. */
  malen:
    anfrage<(nr: number, fertiges: Uint8ClampedArray<ArrayBuffer> | null) => ArrayBuffer | null>(
      'export:bild',
    ),
  /** The page is still busy with a picture. */
  malenDauert: anfrage<(nr: number) => void>('export:bilddauert'),
  malenGescheitert: anfrage<(nr: number, grund: string) => void>('export:bildfehler'),
  /** Exports at once; the answer comes when the film is there. */
  startExport: anfrage<(nutzlast: ExportNutzlast) => Ergebnis<ExportErgebnis>>('export:start'),
  /** How far the export with this folder is. */
  onExportProgress: abo<[stand: ExportFortschritt, ordner: string]>('export:progress'),
  /** Ends the export with this folder, whether it is still being prepared, waits or runs; without one the one that runs. */
  cancelExport: anfrage<(ordner?: string) => boolean>('export:cancel'),
  beschleuniger: anfrage<(neu?: boolean) => Beschleunigerstand>('export:beschleuniger'),
  exportEinreihen: anfrage<(nutzlast: ExportNutzlast, name: string) => string>('export:einreihen'),
  exportPlan: anfrage<() => Exportplaneintrag[]>('export:plan'),
  exportPlanAbbrechen: anfrage<(id: string) => boolean>('export:planAbbrechen'),
  exportPlanAufraeumen: anfrage<() => Exportplaneintrag[]>('export:planAufraeumen'),
  onExportPlan: abo<[liste: Exportplaneintrag[]]>('export:plan'),

  // Hand-over to After Effects
  /** Looks for it on this computer; `platt` is the name of the system. */
  aeErkennen: anfrage<() => Ergebnis & { liste: AeInstallation[]; platt: string }>('ae:erkennen'),
  /** Makes the folder of a hand-over with the script for After Effects. */
  aeVorbereiten: anfrage<(vorbereitung: AeVorbereitung) => Ergebnis<AeOrdner>>('ae:vorbereiten'),
  /** The hand-over that was made under a name before. */
  aeFruehere: anfrage<(name: string) => AeFruehere | null>('ae:fruehere'),
  aeStarten: anfrage<(app: string, skript: string) => Ergebnis>('ae:starten'),
  aeRendern:
    anfrage<(aerender: string, auftrag: AeRenderAuftrag) => Ergebnis<{ ziel: string; log: string }>>(
      'ae:rendern',
    ),
  aeErgebnisse:
    anfrage<(ordner: string) => Ergebnis<{ begleit: unknown }> & { dateien: AeErgebnis[] }>('ae:ergebnisse'),
  onAeFortschritt: abo<[zeile: string]>('ae:fortschritt'),

  // Own text templates and own filters
  textvorlageListe: anfrage<() => Vorlageneintrag[]>('textvorlage:liste'),
  textvorlageSpeichern: anfrage<(eintrag: Vorlageneintrag) => Vorlageneintrag[]>('textvorlage:speichern'),
  textvorlageLoeschen: anfrage<(id: string) => Vorlageneintrag[]>('textvorlage:loeschen'),
  textvorlageUmbenennen: anfrage<(id: string, name: string) => Vorlageneintrag[]>('textvorlage:umbenennen'),
  eigenfilterListe: anfrage<() => Vorlageneintrag[]>('eigenfilter:liste'),
  eigenfilterSpeichern: anfrage<(eintrag: Vorlageneintrag) => Vorlageneintrag[]>('eigenfilter:speichern'),
  eigenfilterLoeschen: anfrage<(id: string) => Vorlageneintrag[]>('eigenfilter:loeschen'),
  eigenfilterUmbenennen: anfrage<(id: string, name: string) => Vorlageneintrag[]>('eigenfilter:umbenennen'),
  eigenfilterLut: anfrage<(name: string, text: string) => string | null>('eigenfilter:lutSpeichern'),

  // Media library, fonts and link import
  bibStand: anfrage<() => Bibliotheksindex & { kategorien: typeof KATEGORIEN }>('bib:stand'),
  bibOrdnerWaehlen: anfrage<() => string[] | null>('bib:ordnerWaehlen'),
  bibDurchsehen: anfrage<() => Durchsicht & { kategorien: typeof KATEGORIEN }>('bib:durchsehen'),
  bibAbbrechen: anfrage<() => boolean>('bib:abbrechen'),
  bibUmsortieren: anfrage<(pfad: string, kategorie: Kategorie) => Bibliotheksindex>('bib:umsortieren'),
  bibEntfernen: anfrage<(ordner: string) => Bibliotheksindex>('bib:entfernen'),
  /** Makes the small picture of a file anew when the cache has lost it, and gives its path. */
  bibMiniatur: anfrage<(pfad: string) => string | null>('bib:miniatur'),
  onBibFortschritt: abo<[stand: Durchsichtstand]>('bib:fortschritt'),
  schriftListe: anfrage<() => Schriftenstand>('schrift:liste'),
  schriftOrdnerWaehlen: anfrage<() => Schriftenstand | null>('schrift:ordnerWaehlen'),
  schriftOrdnerWeg: anfrage<(pfad: string) => Schriftenstand>('schrift:ordnerWeg'),
  linkWerkzeug: anfrage<(neuSuchen?: boolean) => Werkzeugantwort>('link:werkzeug'),
  linkPruefen: anfrage<(adresse: string) => Adressbefund>('link:pruefen'),
  linkKopfdaten: anfrage<(adresse: string) => Quellangaben>('link:kopfdaten'),
  linkHolen:
    anfrage<
      (
        adresse: string,
        art: Linkart,
        zusatz?: { name: string | null; kategorie: Kategorie | null },
      ) => { auftrag: string }
    >('link:holen'),
  linkKategorien: anfrage<() => typeof KATEGORIEN>('link:kategorien'),
  linkEinrichten: anfrage<() => (Werkzeugantwort & { ziel: string }) | null>('link:einrichten'),
  linkAbbrechen: anfrage<(auftrag: string) => boolean>('link:abbrechen'),
  linkListe: anfrage<() => Linkimporteintrag[]>('link:liste'),
  linkWurzel: anfrage<() => string>('link:wurzel'),
  linkInBibliothek: anfrage<() => Durchsicht & { kategorien: typeof KATEGORIEN }>('link:inBibliothek'),
  onLinkFortschritt: abo<[stand: Linkfortschritt]>('link:fortschritt'),

  // Compute window and models
  /** Opens the compute window ahead of the first job. */
  rechnerStarten: anfrage<() => RechnerZustand>('rechner:starten'),
  rechnerStand: anfrage<() => RechnerZustand>('rechner:stand'),
  /** Ends everything that computes at once, whatever it is doing. */
  rechnerAbschiessen: anfrage<() => boolean>('rechner:abschiessen'),
  /** Cancels one job or `ALLE`; the loaded models stay. */
  rechnerAbbrechen: anfrage<(id: string) => true>('rechner:abbrechen'),
  /** One piece of model work; `rechnenLassen` knows what comes of each kind. */
  rechne:
    anfrage<(art: Rechenart, args?: Rechenargumente<Rechenart>, id?: string) => Rechenergebnis>(
      'rechner:rechne',
    ),
  aufRechenfortschritt: abo<[id: string, stand: Fortschritt]>('rechner:fortschritt'),
  aufRechenauftrag: abo<[auftrag: Rechenauftrag]>('rechner:auftrag'),
  aufRechenabbruch: abo<[id: string]>('rechner:abbruch'),
  rechnerAntwort: notiz<[id: string, antwort: Rechenantwort]>('rechner:antwort', 'rechner'),
  rechnerFortschritt: notiz<[id: string, stand: Fortschritt]>('rechner:fortschritt', 'rechner'),
  rechnerBereit: notiz('rechner:bereit', 'rechner'),
  /** Address of the model folder for pages, with a slash at its end. */
  modellAdresse: anfrage<() => string>('modelle:adresse'),
  modelleInfo: anfrage<() => Modellbestand>('modelle:info'),
  /** Sees to it that a model lies in the model folder. Who wants to cancel it chooses its id. */
  modelleHolen: anfrage<(modell: string, id?: string, werk?: Werk) => Holergebnis>('modelle:holen'),
  modelleHolenAbbrechen: anfrage<(id: string) => true>('modelle:abbrechen'),
  /** How far the fetch of a model is; the last report of each, however it ends, says 100 %. */
  onModellFortschritt: abo<[stand: Holfortschritt]>('modelle:fortschritt'),
  modellDa: anfrage<(modell: string, werk?: Werk) => boolean>('modelle:da'),
  modelleOeffnen: anfrage<() => string>('modelle:oeffnen'),
  /** The user chooses another model folder; it is stored at once. */
  modelleWaehlen: anfrage<() => { canceled: true } | { canceled: false; ordner: string }>('modelle:waehlen'),

  // Language-model service: the access key travels only towards the host
  kiStand: anfrage<() => Ergebnis<KiZugangStand & { topf: Budgetstand }>>('ki:stand'),
  kiVerbinden:
    anfrage<
      (schluessel: string, werte?: Partial<KiWerte>) => Ergebnis<{ ablage: 'verschluesselt' | 'nurSitzung' }>
    >('ki:verbinden'),
  /** Forgets the key; the other settings of the access stay. */
  kiEntfernen: anfrage<() => Ergebnis>('ki:entfernen'),
  kiEinstellen: anfrage<(werte: Partial<KiWerte>) => Ergebnis<KiZugangStand>>('ki:einstellen'),
  /** Sends the smallest real request. */
  kiTest: anfrage<(modell: string) => KiTestantwort>('ki:test'),
  kiAnfrage: anfrage<(auftrag: KiAuftrag) => KiAntwort>('ki:anfrage'),

  // Reports and diagnosis
  berichtBildschirm: anfrage<() => string | null>('bericht:bildschirm'),
  berichtSpeichern:
    anfrage<(daten: Berichtsdaten) => Ergebnis<{ ordner: string; text: string }>>('bericht:speichern'),
  berichtMail: anfrage<(betreff: string, text: string) => boolean>('bericht:mail'),
  systemPruefen: anfrage<() => Ergebnis<Systembefund & { appVersion: string }>>('system:pruefen'),
  speicherPlatz: anfrage<() => Ergebnis<{ ordner: string; frei: number; gesamt: number }>>('system:speicher'),
  absturzProtokoll:
    anfrage<(zeigen?: boolean) => Ergebnis<{ pfad: string; da: boolean; text: string }>>(
      'system:absturzprotokoll',
    ),

  // Updates
  updateInfo: anfrage<() => Updateinfo>('update:info'),
  /** Looks for a newer version, in a folder that the user has picked or in the usual ones. */
  updateSuchen: anfrage<(ordner?: string) => Updatefund | null>('update:suchen'),
  updateWaehlen: anfrage<() => string | null>('update:waehlen'),
  /** Applies a file that one of the two requests above has named. */
  updateEinspielen: anfrage<(pfad: string) => Ergebnis<Einspielergebnis>>('update:einspielen'),
  onUpdateFortschritt: abo<[stand: Fortschritt]>('update:fortschritt'),
  /** Looks into a manifest, by default the one that the settings name. */
  cloudPruefen: anfrage<(adresse?: string) => Ergebnis<Manifeststand>>('cloud:pruefen'),
  /** Loads what the last check has named; `cloudEinspielen` applies what was loaded. */
  cloudLaden: anfrage<() => Ergebnis<Ladeergebnis>>('cloud:laden'),
  cloudAbbrechen: anfrage<() => boolean>('cloud:abbrechen'),
  cloudEinspielen: anfrage<() => Ergebnis<Einspielergebnis>>('cloud:einspielen'),
  onCloudFortschritt: abo<[stand: Ladestand]>('cloud:fortschritt'),
  /** Asks the program's own feed, and else the releases of a repository. */
  ghPruefen: anfrage<(repo?: string) => Ergebnis<Onlinestand>>('gh:pruefen'),
  ghLaden: anfrage<() => Ergebnis<Ladeergebnis>>('gh:laden'),
  ghAbbrechen: anfrage<() => boolean>('gh:abbrechen'),
  ghEinspielen: anfrage<() => Ergebnis<Einspielergebnis>>('gh:einspielen'),
  onGhFortschritt: abo<[stand: Ladestand]>('gh:fortschritt'),
} as const;

export type Tabelle = typeof TABELLE;
/** Name of a request, a notice or an event. */
export type Mitglied = keyof Tabelle;

type NamenVon<Art> = { [M in Mitglied]: Tabelle[M] extends { art: Art } ? M : never }[Mitglied];
export type Anfragename = NamenVon<'anfrage'>;
export type Notizname = NamenVon<'notiz'>;
export type Aboname = NamenVon<'abo'>;

/** Arguments of a member as its caller gives them. */
export type Argumente<M extends Mitglied> = Tabelle[M] extends { typ?: (...argumente: infer A) => unknown }
  ? A
  : never;
/** Reply of a request. */
export type Antwort<M extends Anfragename> = Tabelle[M] extends { typ?: (...argumente: never) => infer R }
  ? R
  : never;
