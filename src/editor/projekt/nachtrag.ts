import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import { gleich } from '../../lib/projekt/gleich.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { unterschied } from '../../lib/projektdatei/unterschied.ts';

/** What the host holds of a project, as file and supplement together, and its name for that state. */
interface Anschluss {
  marke: symbol;
  pfad: string;
  projekt: Projekt;
  fassung: string;
}

let anschluss: Anschluss | null = null;

/** The project whose last changes lie in the supplement only, and since when; null when its file has them. */
export const nachtragStore = createStore<{ marke: symbol; um: number } | null>()(() => null);

/** Notes that a file holds a project as a whole. */
export function inDatei(neu: Anschluss): void {
  anschluss = neu;
  if (nachtragStore.getState()?.marke === neu.marke) nachtragStore.setState(null, true);
}

/**
 * The same for a project that was just opened, if its file holds it in today's form; else the first save writes all of
 * it.
 */
export function ausDatei(daten: unknown, neu: Anschluss): void {
  if (gleich({ ...(daten as object), filePath: neu.pfad }, neu.projekt)) inDatei(neu);
}

/**
 * Saves only what has changed in a project since its last save. False when the whole file has to be written: nobody
 * knows what is in it, or the host refuses.
 */
export async function nachtragen(marke: symbol, pfad: string | null, projekt: Projekt): Promise<boolean> {
  const alt = anschluss;
  if (!velmo || alt?.marke !== marke || alt.pfad !== pfad) return false;
  const anders = unterschied(alt.projekt, projekt);
  if (!anders) return true;
  const fassung = await velmo.projektNachtragen(pfad, alt.fassung, anders).catch(() => null);
  anschluss = fassung === null ? null : { ...alt, projekt, fassung };
  if (fassung !== null) nachtragStore.setState({ marke, um: Date.now() }, true);
  return fassung !== null;
}
