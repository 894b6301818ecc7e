import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { AdsPlan } from '../../lib/projekt/anzeigentypen.ts';
import { quellenAuffrischen } from '../medien/veraenderte.ts';
import { type Generierwunsch, regieGenerieren } from '../regie/generieren.ts';
import { editorStore } from '../store/store.ts';

/** What the board shows; the ads themselves belong to the project. */
interface Brettstand {
  /** The settings show although there are ads. */
  einstellungen: boolean;
  /** Ids of the chosen ads. */
  gewaehlt: string[];
  /** The ad that the chat talks about, and where its preview stands. */
  aktiv: string | null;
  sekunde: number;
  /** Rises when other ads come in the place of all: they are talked about from the beginning. */
  folge: number;
}

const ANFANG = { einstellungen: false, gewaehlt: [], aktiv: null, sekunde: 0 };

export const brettStore = createStore<Brettstand>()(() => ({ ...ANFANG, folge: 0 }));
export const setBrett = (felder: Partial<Brettstand>): void => brettStore.setState(felder);
export const useBrett = <T>(ausschnitt: (stand: Brettstand) => T): T => useStore(brettStore, ausschnitt);

/** Shows the board as it begins; `andere` when its ads will be others. */
const vonVorn = (andere: boolean) =>
  brettStore.setState(({ folge }) => ({ ...ANFANG, folge: andere ? folge + 1 : folge }));
editorStore.subscribe(({ projektMarke }, alt) => {
  if (projektMarke !== alt.projektMarke) vonVorn(true);
});

export async function generieren(wunsch: Generierwunsch = {}): Promise<void> {
  vonVorn(false);
  const seit = () => editorStore.getState().project.regieAds?.zeit;
  const vorher = seit();
  await regieGenerieren(wunsch);
  // A run that brings nothing leaves the ads, and what was said of them.
  if (!wunsch.neben?.length && seit() !== vorher) vonVorn(true);
}

/** Plans others in the place of ads whose recordings were made anew; the rest of the board stays. */
export function neuRechnen(ads: readonly AdsPlan[]): Promise<void> {
  const alte = new Set(ads.map(({ plan }) => plan.id));
  const neben = editorStore.getState().project.regieAds?.plaene.filter(({ plan }) => !alte.has(plan.id));
  return generieren(neben?.length ? { neben, anzahl: alte.size } : {});
}

/**
 * Shows the cut for something that makes a timeline and opens it, so that it is one undo step with that. If there is
 * none, the board stays.
 */
export function imSchnitt(machen: () => boolean): void {
  const { bereich, setBereich } = editorStore.getState();
  setBereich('schnitt');
  if (!machen()) setBereich(bereich);
}

/** Sees whether the recordings of ads are still those that they were planned from. */
export const materialAuffrischen = (ads: readonly AdsPlan[]): Promise<unknown> =>
  quellenAuffrischen([
    ...new Set(ads.flatMap(({ plan }) => plan.stuecke.map(({ stelle }) => stelle.assetId))),
  ]);

let uebernimmt = false;

/** Makes timelines of ads and shows the first one in the cut. A second click meanwhile means the same. */
export async function inSchnittUebernehmen(ads: readonly AdsPlan[]): Promise<void> {
  if (uebernimmt) return;
  uebernimmt = true;
  try {
    const { projektMarke } = editorStore.getState();
    await materialAuffrischen(ads);
    if (editorStore.getState().projektMarke !== projektMarke) return;
    const { regieAdsUebernehmen } = editorStore.getState();
    imSchnitt(() => Boolean(regieAdsUebernehmen(ads)?.length));
  } finally {
    uebernimmt = false;
  }
}
