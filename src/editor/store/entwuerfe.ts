/** Working state of the shorts studio; it lives in the store so that leaving the studio loses nothing. */
export interface ShortsEntwurf {
  layout: string | null;
  /**
   * Items are `unknown`, so whoever reads them has to narrow them first; the compiler knows
   * nothing of their shape.
   */
  zonen: unknown[];
  abstand: number;
  fuellen: boolean;
  empfindlich: number;
  minDauer: number;
  /**
   * Starts as null, unlike `zonen`, which starts as an empty list. Code has to handle both null
   * and a list without items.
   */
  abschnitte: unknown[] | null;
  abschnittsStand: string | null;
  laeuft: boolean;
  hinweis: string | null;
  ansicht: string;
  /**
   * Null means that no value is set. Check for null and not for a falsy value, because 0 is a
   * number like any other here.
   */
  von: number | null;
  bis: number | null;
  rahmenArt: string;
  folgen: boolean;
  afLaeuft: boolean;
  afSchritt: unknown;
  highlights: unknown[] | null;
  hlLaeuft: boolean;
  hlSchritt: unknown;
  hlAuswahl: unknown[];
  abbrechen: boolean;
  fehler: string | null;
  maxDauer: number;
  anzahl: number;
  quelleSeqId: string | null;
  quelleClipId: string | null;
  hlUntertitel: boolean;
  hlGuete: string;
  hlInhalt: boolean;
  hlAuftrag: string;
  hlSprachmodell: boolean;
  hlBild: boolean;
  hlSprache: string;
  ziel: { b: number; h: number };
  kacheln: unknown[] | null;
  /**
   * Is a number even while `kacheln` is null, so 0 doesn't prove that there is a tile to choose.
   */
  kachelWahl: number;
  kachelSeite: string;
}

/** Working state of the ad director. */
export interface RegieEntwurf {
  art: string;
  adsAuftrag: string;
  adsSkript: string;
  adsZielDauer: number;
  adsToleranz: number;
  adsVariantenArt: string;
  adsHauptteilArt: string;
  adsAnzahl: number;
  adsErgebnis: unknown;
  adsPlaene: unknown;
  /** Earlier and later cut plans by plan id. */
  adsPlanVerlauf: Record<string, { zurueck: unknown[]; vor: unknown[] } | undefined>;
  /**
   * A string, where the shorts draft has booleans such as `laeuft`; the two can't be checked
   * alike.
   */
  adsLaeuft: string;
  adsFein: string;
  adsAnteil: number;
  adsAbbruch: boolean;
  referenzPfad: string;
  referenzProfil: unknown;
  referenzSatz: string;
}

/** The shorts studio before its first use. */
export function neuerShortsEntwurf(): ShortsEntwurf {
  // Builds new lists and a new `ziel` of 1080 by 1920 on each call, so two drafts never share
  // them. The return type makes a field without a starting value a compile error.
  return {
    layout: null,
    zonen: [],
    abstand: 0.01,
    fuellen: true,
    empfindlich: 0.15,
    minDauer: 1.5,
    abschnitte: null,
    abschnittsStand: null,
    laeuft: false,
    hinweis: null,
    ansicht: 'quelle',
    von: null,
    bis: null,
    rahmenArt: 'voll',
    folgen: false,
    afLaeuft: false,
    afSchritt: null,
    highlights: null,
    hlLaeuft: false,
    hlSchritt: null,
    hlAuswahl: [],
    abbrechen: false,
    fehler: null,
    maxDauer: 60,
    anzahl: 3,
    quelleSeqId: null,
    quelleClipId: null,
    hlUntertitel: false,
    hlGuete: 'schnell',
    hlInhalt: true,
    hlAuftrag: '',
    hlSprachmodell: false,
    hlBild: false,
    hlSprache: 'de',
    ziel: { b: 1080, h: 1920 },
    kacheln: null,
    kachelWahl: 0,
    kachelSeite: 'frei',
  };
}

/** The ad director before its first use. */
export function neuerRegieEntwurf(): RegieEntwurf {
  // `adsPlanVerlauf` is a new object each time; a shared one would carry the plan history of one
  // draft into the next.
  return {
    art: 'produkt',
    adsAuftrag: '',
    adsSkript: '',
    adsZielDauer: 30,
    adsToleranz: 8,
    adsVariantenArt: 'verschiedene-ads',
    adsHauptteilArt: 'material-pool',
    adsAnzahl: 0,
    adsErgebnis: null,
    adsPlaene: null,
    adsPlanVerlauf: {},
    adsLaeuft: '',
    adsFein: '',
    adsAnteil: 0,
    adsAbbruch: false,
    referenzPfad: '',
    referenzProfil: null,
    referenzSatz: '',
  };
}
