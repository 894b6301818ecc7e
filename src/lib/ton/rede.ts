import type { Medium } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';

/** Whoever speaks pauses: so much of his recording is quieter than this share of its loud parts. Music hardly ever is. */
const PAUSENANTEIL = 0.06;
const PAUSENPEGEL = 0.1;
/** Seconds of the longest song. */
const LAENGSTES_LIED = 900;

/** Nine tenths of what sounds at all are quieter than a recording's loud parts, also where somebody says little. */
const LAUT = 0.9;
/** What is quieter than this share of the loudest moment is no sound of its own. */
const STILLE = 0.05;
/** From this share of its loud parts on, a sound is one of the recording's own and not heard from beside. */
const EIGENER_TON = 0.35;

const lautpegel = new WeakMap<readonly number[], { leise: number; laut: number }>();

/** The levels that a recording's quiet parts don't reach, and those that its loud ones do. */
function pegelVon(peaks: readonly number[]): { leise: number; laut: number } {
  const bekannt = lautpegel.get(peaks);
  if (bekannt) return bekannt;
  const folge = peaks.toSorted((a, b) => a - b);
  const still = folge.findIndex((wert) => wert >= STILLE * folge.at(-1)!);
  const pegel = {
    leise: folge[Math.floor(folge.length * PAUSENANTEIL)]!,
    laut: folge[Math.floor(still + (folge.length - still) * LAUT)]!,
  };
  lautpegel.set(peaks, pegel);
  return pegel;
}

/** Whether somebody may speak in a recording, as opposed to music; null while nobody has heard it. */
export function klingtNachRede(medium: Medium | undefined): boolean | null {
  const { duration = 0, peaks = [], beats, redet = null } = medium ?? {};
  // Nobody speaks to a steady beat, and a drum pauses, too.
  if (beats?.length) return false;
  if (!peaks.length) return redet;
  const { leise, laut } = pegelVon(peaks);
  return leise < PAUSENPEGEL * laut || duration > LAENGSTES_LIED;
}

/** Level of the quietest microphone into which anybody speaks. */
const STUMM = 0.01;

/** Whether there is nothing to be heard in a recording: it has no sound, or only the noise of its microphone. */
export function istStumm({ hasAudio, peaks }: Medium): boolean {
  return !hasAudio || (!!peaks?.length && peaks.every((wert) => wert < STUMM));
}

/** From this level on, a sound is what was recorded there, and nobody farther off. */
const eigenerPegel = (peaks: readonly number[]): number => EIGENER_TON * pegelVon(peaks).laut;

/** Whether a stretch of a file is as loud as what was recorded there; also while nobody has heard it. */
export function lautIn({ duration, peaks }: Medium, von: Sekunden<'datei'>, bis: Sekunden<'datei'>): boolean {
  if (!peaks?.length) return true;
  const jeSekunde = peaks.length / duration;
  const dort = peaks.slice(Math.floor(von * jeSekunde), Math.ceil(bis * jeSekunde));
  return Math.max(0, ...dort) > eigenerPegel(peaks);
}

/** Seconds of the shortest talk, and those for which its people speak at once by chance. */
const KUERZESTES_GESPRAECH = 15;
const DAZWISCHENREDE = 3;
/** So much of the time in which strangers would speak at once is still left to chance. */
const RUECKSICHT = 0.5;

/** What two recordings hear in the same steps of so many seconds. */
interface Nebeneinander {
  schritt: number;
  pegel: readonly [readonly number[], readonly number[]];
  medien: readonly [Medium, Medium];
}

/**
 * Whether two people take turns, however many others speak as well: those of one talk mind each other, and a narrator over a
 * film doesn't. Null where they say too little to tell.
 */
export function wechselnSichAb({ schritt, pegel, medien }: Nebeneinander): boolean | null {
  const anzahl = pegel[0].length;
  if (anzahl * schritt < KUERZESTES_GESPRAECH || !medien.every(klingtNachRede)) return false;
  const [a, b] = medien.map(({ peaks }) => eigenerPegel(peaks!)) as [number, number];
  let [redetA, redetB, beide] = [0, 0, 0];
  for (const [i, laut] of pegel[0].entries()) {
    const [hier, dort] = [laut > a, pegel[1][i]! > b];
    if (hier) redetA++;
    if (dort) redetB++;
    if (hier && dort) beide++;
  }
  const zufaellig = (redetA * redetB) / anzahl;
  if (beide * schritt > DAZWISCHENREDE && beide > RUECKSICHT * zufaellig) return false;
  return RUECKSICHT * zufaellig * schritt > DAZWISCHENREDE || null;
}
