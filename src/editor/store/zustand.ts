import { neuesProjekt } from '../../lib/projekt/neu.ts';
import type {
  Arbeitsbereich,
  Bereichsansichten,
  Clip,
  Filterwerte,
  Projekt,
} from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import type { Textvorlage } from '../../lib/textvorlagen/vorlage.ts';
import { hauptSequenzSichern } from '../../lib/zeitachse/sequenzen.ts';

/** The open project with its history. Only the write path changes these fields. */
export interface Projektstand {
  project: Projekt;
  /** Names this opening of a project. A late result that carries another one is out of date. */
  projektMarke: symbol;
  /** Earlier projects, oldest first. */
  past: Projekt[];
  /** Projects taken back, next first. */
  future: Projekt[];
  dirty: boolean;
  /** Rises with every write and never falls. */
  revision: number;
}

/** A colour filter that the user saved. */
export interface EigenerFilter extends Filterwerte {
  id: string;
  name: string;
  /** Milliseconds since 1970. */
  erstellt?: number;
  /** A small picture as a data address. */
  bild?: string | null;
}

/** Sizes and collapse flags of the panels; a key may be followed by ":" and a work area. */
export type Panelmasse = Record<string, number | boolean | undefined>;

/** A correction step that the preview shows more of: its key or its window. */
export interface Knotenanzeige {
  clipId: string;
  index: number;
}

/** The shorts studio's offer to take finished shorts into the cut. */
export interface Uebernahmeangebot {
  wort: string;
  kann: boolean;
  /** Why it can't be done now. */
  grund: string;
  tun: () => void;
}

/** How much a panel offers at once. */
export type Detailgrad = 'einfach' | 'profi';

/** What more than one panel needs to know about the view. */
export interface Sichtzustand {
  view: 'start' | 'editor';
  mode: Detailgrad;
  bereich: Arbeitsbereich;
  bereichStand: Bereichsansichten;
  uebernahme: Uebernahmeangebot | null;
  leftTab: string;
  tool: 'auswahl' | 'schneiden';
  pipette: boolean;
  panel: Panelmasse;
  activeFolder: string | null;
  sourceAssetId: string | null;
  statusMessage: string;
  /** The last failure. It stands out for as long as the status line tells it. */
  statusFehler: string;
  startSuche: string;
  updateDa: { version: string; notizen: string; spaeter: boolean } | null;

  playhead: Sekunden<'film'>;
  playing: boolean;
  /** Pixels per second. */
  zoom: number;
  scrollX: number;
  snapping: boolean;
  rippleEdit: boolean;
  selectedClipIds: string[];
  selectedTransitionId: string | null;
  clipboard: Clip[] | null;

  hilfslinien: boolean;
  vorschauGrob: boolean;
  farbAnsicht: Detailgrad;
  textAnsicht: Detailgrad;
  maskeGewaehlt: string | null;
  farbWischer: boolean;
  farbLupe: boolean;
  farbVariante: 'a' | 'b';
  skope: Record<'lo' | 'ro' | 'lu' | 'ru', string>;
  farbVorher: boolean;
  farbMaske: Knotenanzeige | null;
  fensterAnzeige: Knotenanzeige | null;
  eigeneFilter: EigenerFilter[];
  eigeneTextvorlagen: Textvorlage[];

  kurvenAuf: boolean;
  kurvenHoehe: number;
  kurvenGross: boolean;
  kurvenFelder: string[];

  shortsAnsicht: string;
}

/** The failure that the status line tells; empty when it tells anything else. */
export const offenerFehler = ({ statusMessage, statusFehler }: Sichtzustand): string =>
  statusMessage === statusFehler ? statusFehler : '';

/** All plain data of the store. */
export type Editorzustand = Projektstand & Sichtzustand;

/** What is in view when a timeline opens: what was when it was left. */
export function wieVerlassen({ project, zoom }: Editorzustand, seqId: string | undefined) {
  const ansicht = project.sequenzen?.find(({ id }) => id === seqId)?.ansicht;
  return {
    selectedClipIds: ansicht?.auswahl ?? [],
    selectedTransitionId: null,
    playhead: ansicht?.playhead ?? 0,
    zoom: ansicht?.zoom || zoom,
    scrollX: ansicht?.scrollX ?? 0,
  } satisfies Partial<Sichtzustand>;
}

/** Pixels per second with which every project opens. */
export const ANFANGSZOOM = 60;

/** Height in pixels with which the curves open. */
export const KURVENHOEHE = 230;

/** What the status line says when there is nothing to tell. */
export const BEREIT = 'Bereit.';

/** The state of a window that has just opened. */
export function anfangszustand(panel: Panelmasse = {}): Editorzustand {
  return {
    project: hauptSequenzSichern(neuesProjekt()),
    projektMarke: Symbol('Projekt'),
    past: [],
    future: [],
    dirty: false,
    revision: 0,

    view: 'start',
    mode: 'einfach',
    bereich: 'schnitt',
    bereichStand: {},
    uebernahme: null,
    leftTab: 'medien',
    tool: 'auswahl',
    pipette: false,
    panel,
    activeFolder: null,
    sourceAssetId: null,
    statusMessage: BEREIT,
    statusFehler: '',
    startSuche: '',
    updateDa: null,

    playhead: 0,
    playing: false,
    zoom: ANFANGSZOOM,
    scrollX: 0,
    snapping: true,
    rippleEdit: false,
    selectedClipIds: [],
    selectedTransitionId: null,
    clipboard: null,

    hilfslinien: false,
    vorschauGrob: false,
    farbAnsicht: 'einfach',
    textAnsicht: 'einfach',
    maskeGewaehlt: null,
    farbWischer: false,
    farbLupe: false,
    farbVariante: 'a',
    skope: { lo: 'welle', ro: 'aus', lu: 'aus', ru: 'vektor' },
    farbVorher: false,
    farbMaske: null,
    fensterAnzeige: null,
    eigeneFilter: [],
    eigeneTextvorlagen: [],

    kurvenAuf: false,
    kurvenHoehe: KURVENHOEHE,
    kurvenGross: false,
    kurvenFelder: ['posX', 'posY', 'scale', 'rotation', 'opacity'],

    shortsAnsicht: 'dashboard',
  };
}
