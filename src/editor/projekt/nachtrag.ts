import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import { gleich } from '../../lib/projekt/gleich.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { type Unterschied, unterschied } from '../../lib/projektdatei/unterschied.ts';

/** What the host holds of a project, as file and supplement together, and its name for that state. */
interface Anschluss {
  marke: symbol;
  pfad: string;
  projekt: Projekt;
  fassung: string;
}

let anschluss: Anschluss | null = null;
/** The same for a project that was just opened, until its first save needs to know. */
let geoeffnet: (() => Anschluss | null) | null = null;

/**
 * A project whose last changes lie in the supplement only: since when, and when the last one came. Milliseconds of the page,
 * since the computer's clock may be set back.
 */
interface Nachtrag {
  marke: symbol;
  seit: number;
  um: number;
}

/** Null when the file has everything. */
export const nachtragStore = createStore<Nachtrag | null>()(() => null);

/** Notes that a file holds a project as a whole. */
export function inDatei(neu: Anschluss): void {
  anschluss = neu;
  geoeffnet = null;
  if (nachtragStore.getState()?.marke === neu.marke) nachtragStore.setState(null, true);
}

/** Notes that a project as a whole is kept beside its file, which could not be written. */
export function nebenDatei(neu: Anschluss): void {
  anschluss = neu;
  geoeffnet = null;
  nachgetragenMerken(neu.marke);
}

function nachgetragenMerken(marke: symbol): void {
  const bisher = nachtragStore.getState();
  const um = performance.now();
  nachtragStore.setState({ marke, seit: bisher?.marke === marke ? bisher.seit : um, um }, true);
}

/**
 * The same for a project that was just opened, if the host holds it in today's form; else the first save writes all of
 * it. What was `nachgetragen` before a crash is due in the file at once. Both are compared at the first save: the frame in
 * which a long project opens has enough to do.
 */
export function ausDatei(
  daten: unknown,
  { projekt, ...neu }: Omit<Anschluss, 'projekt'> & { projekt: () => Projekt },
  nachgetragen: boolean,
): void {
  geoeffnet = () => {
    const offen = projekt();
    return gleich({ ...(daten as object), filePath: neu.pfad }, offen) ? { ...neu, projekt: offen } : null;
  };
  if (nachgetragen) nachtragStore.setState({ marke: neu.marke, seit: -Infinity, um: -Infinity }, true);
}

/** The difference that changes nothing. */
const NICHTS: Unterschied = { felder: [] };

/**
 * Saves a project by what has changed in it since its last save, `ganz` in its file or in the supplement. False when the
 * host needs the whole record, or has failed.
 */
export async function nachtragen(
  marke: symbol,
  pfad: string | null,
  projekt: Projekt,
  ganz: boolean,
): Promise<boolean> {
  if (geoeffnet) anschluss = geoeffnet();
  geoeffnet = null;
  const alt = anschluss;
  if (!velmo || alt?.marke !== marke || alt.pfad !== pfad) return false;
  const anders = unterschied(alt.projekt, projekt);
  if (!anders && !ganz) return true;
  const fassung = await velmo.projektNachtragen(pfad, alt.fassung, anders ?? NICHTS, ganz).catch(() => null);
  if (fassung === null) return false;
  anschluss = { ...alt, projekt, fassung };
  if (ganz) inDatei(anschluss);
  else nachgetragenMerken(marke);
  return true;
}
