import type { AdsPlan } from '../../lib/projekt/anzeigentypen.ts';
import type { VelmiPaar } from '../../lib/projekt/lernen.ts';

/** Earlier versions that the assistant can go back to. */
const MAX_FASSUNGEN = 20;

/**
 * The version of an ad that came before each, and the one that followed. They hang on the records themselves: an undo
 * brings back an older record, and with it what lies around it.
 */
const davor = new WeakMap<AdsPlan, AdsPlan>();
const danach = new WeakMap<AdsPlan, AdsPlan>();
/** The choice that a version came from; it is learned from only while the version stands. */
const wahlen = new WeakMap<AdsPlan, VelmiPaar>();

/** All versions in one direction, the nearest first. */
function kette(nachbar: WeakMap<AdsPlan, AdsPlan>, von: AdsPlan): AdsPlan[] {
  const fassungen: AdsPlan[] = [];
  for (let eine = nachbar.get(von); eine; eine = nachbar.get(eine)) fassungen.push(eine);
  return fassungen;
}

/** Notes that an ad was changed. What had been taken back before can't be repeated any more. */
export function fassungFolgt(alt: AdsPlan, neu: AdsPlan, wahl?: VelmiPaar | null): void {
  if (wahl) wahlen.set(neu, wahl);
  davor.set(neu, alt);
  danach.set(alt, neu);
  const letzte = kette(davor, neu)[MAX_FASSUNGEN - 1];
  if (letzte) davor.delete(letzte);
}

/** Notes that a record stands for the same version as another one. */
export function fassungBleibt(alt: AdsPlan, neu: AdsPlan): void {
  const [vorige, naechste, wahl] = [davor.get(alt), danach.get(alt), wahlen.get(alt)];
  if (vorige) davor.set(neu, vorige) && danach.set(vorige, neu);
  if (naechste) danach.set(neu, naechste) && davor.set(naechste, neu);
  if (wahl) wahlen.set(neu, wahl);
}

/** The version one step back (below 0) or forth. */
export const nachbarfassung = (plan: AdsPlan, richtung: number): AdsPlan | undefined =>
  (richtung < 0 ? davor : danach).get(plan);

export const wahlVon = (plan: AdsPlan): VelmiPaar | undefined => wahlen.get(plan);

/** How many versions lie before and after an ad. */
export const fassungenUm = (plan: AdsPlan) => ({
  zurueck: kette(davor, plan).length,
  vor: kette(danach, plan).length,
});
