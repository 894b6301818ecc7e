import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { Referenzprofil, RegieAds, Regieauftrag } from '../../lib/projekt/anzeigentypen.ts';
import { editorStore } from '../store/store.ts';

/** What the user has set up on the board. The ads themselves belong to the project, and their run has its own place. */
export interface RegieEntwurf {
  /** Id of the cut preset. */
  art: string;
  adsAuftrag: string;
  adsSkript: string;
  /** Seconds. */
  adsZielDauer: number;
  adsToleranz: number;
  adsVariantenArt: Regieauftrag['variantenArt'];
  adsHauptteilArt: Regieauftrag['hauptteilArt'];
  /** 0 leaves the number to the planner. */
  adsAnzahl: number;
  /** The run still fetches the models that it needs. */
  adsLaedt: boolean;
  /** Sentences go to the user's online model. */
  adsOnline: boolean;
  /** The run shall end. */
  adsAbbruch: boolean;
  referenzPfad: string;
  referenzProfil: Referenzprofil | null;
  referenzSatz: string;
}

/** An ad that the user likes is measured for the ads of one project. */
export const OHNE_REFERENZ = { referenzPfad: '', referenzProfil: null, referenzSatz: '' } as const;

/** Bounds of an ad's length in seconds. */
export const ZIELDAUER = { min: 5, max: 180 } as const;

const ANFANG: RegieEntwurf = {
  art: 'produkt',
  adsAuftrag: '',
  adsSkript: '',
  adsZielDauer: 30,
  adsToleranz: 8,
  adsVariantenArt: 'verschiedene-ads',
  adsHauptteilArt: 'material-pool',
  adsAnzahl: 0,
  adsLaedt: false,
  adsOnline: false,
  adsAbbruch: false,
  ...OHNE_REFERENZ,
};

/** What the project remembers of it beside the ads of a run. */
export const gewuenscht = (entwurf: RegieEntwurf): Required<Pick<RegieAds, 'auftrag' | 'wunsch'>> => ({
  auftrag: entwurf.adsAuftrag,
  wunsch: {
    skript: entwurf.adsSkript,
    zielDauer: entwurf.adsZielDauer,
    toleranz: entwurf.adsToleranz,
    variantenArt: entwurf.adsVariantenArt,
    hauptteilArt: entwurf.adsHauptteilArt,
    anzahl: entwurf.adsAnzahl,
  },
});

/** With what the project's ads were made. What another film was to say is nothing for this one. */
function auftragDesProjekts(): Partial<RegieEntwurf> {
  const { auftrag = '', wunsch } = editorStore.getState().project.regieAds ?? {};
  if (!wunsch) return { adsAuftrag: auftrag, adsSkript: '' };
  return {
    adsAuftrag: auftrag,
    adsSkript: wunsch.skript,
    adsZielDauer: wunsch.zielDauer,
    adsToleranz: wunsch.toleranz,
    adsVariantenArt: wunsch.variantenArt,
    adsHauptteilArt: wunsch.hauptteilArt,
    adsAnzahl: wunsch.anzahl,
  };
}

export const regieStore = createStore<RegieEntwurf>()(() => ({ ...ANFANG, ...auftragDesProjekts() }));

export const setRegieEntwurf = (felder: Partial<RegieEntwurf>): void => regieStore.setState(felder);

export const useRegieEntwurf = <T>(ausschnitt: (entwurf: RegieEntwurf) => T): T =>
  useStore(regieStore, ausschnitt);

editorStore.subscribe((neu, alt) => {
  if (neu.projektMarke === alt.projektMarke) return;
  setRegieEntwurf({ ...OHNE_REFERENZ, ...auftragDesProjekts() });
});
