import type { Bildnoten } from '../lib/rechnen/tabelle.ts';

/** Rows that are kept at most. */
const GRENZE = 600;

const speicher = new Map<string, Bildnoten>();

/** Short name of a long text (32-bit FNV-1a and its length). */
function fnvSchluessel(text: string): string {
  let summe = 2166136261;
  for (let i = 0; i < text.length; i++) summe = Math.imul(summe ^ text.charCodeAt(i), 16777619);
  return `${(summe >>> 0).toString(36)}_${text.length}`;
}

/** The name under which the scores of a picture for these questions are kept. */
export const bildSchluessel = (bild: string, fragen: readonly string[]): string =>
  `${fnvSchluessel(bild)}|${fnvSchluessel(fragen.join('\u0001'))}`;

export const bildnotenGemerkt = (schluessel: string): Bildnoten | undefined => speicher.get(schluessel);

/** Keeps a row; the one that was stored longest ago goes when there are too many. */
export function bildnotenMerken(schluessel: string, noten: Bildnoten): void {
  speicher.set(schluessel, noten);
  if (speicher.size > GRENZE) speicher.delete(speicher.keys().next().value!);
}

/** How much is kept. */
export const bildSpeicherStand = () => ({ eintraege: speicher.size });
