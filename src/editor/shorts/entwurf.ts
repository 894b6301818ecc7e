import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { Kachel } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import type {
  Abschnittsstand,
  Auswertungsfehler,
  Hoerguete,
  Layoutkennung,
  Rahmenart,
  Rahmengroesse,
  Umschaltabschnitt,
  Vorschlag,
} from '../../lib/shorts/typen.ts';
import type { Zone } from '../../lib/shorts/zone.ts';
import { editorStore } from '../store/store.ts';
import { gewohnheitLesen } from './gewohnheit.ts';

/** What the studio knows about the recording from which it makes shorts. */
interface Quellentwurf {
  /** The source that the user has chosen; null leaves it to the selection. */
  quelleClipId: string | null;
  /** The marked range; null for the clip's own ends. It only means something in the recording in which it was marked. */
  von: Sekunden<'datei'> | null;
  bis: Sekunden<'datei'> | null;
  bereichAssetId: string | null;
  zonen: Zone[];
  abschnitte: Umschaltabschnitt[] | null;
  abschnittsStand: Abschnittsstand | null;
  highlights: Vorschlag[] | null;
  /** Ids of the ticked ones. */
  hlAuswahl: string[];

  /** What the last analysis has found, in one sentence, or why it came to nothing. */
  hinweis: string | null;
  fehler: Auswertungsfehler | null;
}

/** Working state of the shorts studio; leaving the studio loses nothing of it. */
export interface ShortsEntwurf extends Quellentwurf {
  ansicht: 'quelle' | 'ergebnis';
  layout: Layoutkennung;
  rahmenArt: Rahmenart;
  /** Gap between tiles, a share of the frame. */
  abstand: number;
  /** The picture covers its tile; otherwise it shows whole. */
  fuellen: boolean;
  /** Windows follow what moves. */
  folgen: boolean;
  /** Least motion that counts as speaking, and the shortest section in seconds. */
  empfindlich: number;
  minDauer: number;
  /** Size of the frame. */
  ziel: Rahmengroesse;
  /** The user's own tiles; null for those of the layout. */
  kacheln: Kachel[] | null;
  kachelWahl: number;
  kachelSeite: 'frei' | '1:1' | '4:5' | '9:16';
  /** Longest short in seconds; 0 for no limit. */
  maxDauer: number;
  anzahl: number;
  hlUntertitel: boolean;
  hlGuete: Hoerguete;
  hlInhalt: boolean;
  hlAuftrag: string;
  hlSprachmodell: boolean;
  hlBild: boolean;
  hlSprache: string;
}

const OHNE_QUELLE: Quellentwurf = {
  quelleClipId: null,
  von: null,
  bis: null,
  bereichAssetId: null,
  zonen: [],
  abschnitte: null,
  abschnittsStand: null,
  highlights: null,
  hlAuswahl: [],
  hinweis: null,
  fehler: null,
};

export const shortsStore = createStore<ShortsEntwurf>()(() => ({
  ...OHNE_QUELLE,
  ...gewohnheitLesen(),
  ansicht: 'quelle',
  rahmenArt: 'voll',
  abstand: 0.01,
  fuellen: true,
  folgen: false,
  empfindlich: 0.15,
  minDauer: 1.5,
  ziel: { b: 1080, h: 1920 },
  kacheln: null,
  kachelWahl: 0,
  kachelSeite: 'frei',
  hlInhalt: true,
  hlAuftrag: '',
  hlSprachmodell: false,
  hlBild: false,
  hlSprache: 'de',
}));

export const setShortsEntwurf = (felder: Partial<ShortsEntwurf>): void => shortsStore.setState(felder);

export const useShortsEntwurf = <T>(ausschnitt: (entwurf: ShortsEntwurf) => T): T =>
  useStore(shortsStore, ausschnitt);

editorStore.subscribe((neu, alt) => {
  // What was found in a recording of the former project means nothing in this one.
  if (neu.projektMarke !== alt.projektMarke) setShortsEntwurf(OHNE_QUELLE);
  // Whoever comes from the overview begins with the recording.
  if (neu.projektMarke !== alt.projektMarke || neu.view !== alt.view) setShortsEntwurf({ ansicht: 'quelle' });
});
