import type { Sekunden } from '../../lib/sekunden.ts';
import { ziehtJetzt } from './spulen.ts';

/** What is known about the seeks of one media element. */
interface Sprungstand {
  /** A seek is under way since this time of the page's clock. */
  seit: number | null;
  /** The target that waits for it, in seconds of the file. */
  ziel: number | null;
  /** Counts the seeks, so that a late answer can tell whether another one has begun. */
  nummer: number;
  /** Where the element was last sent while it stood still. */
  zuletzt: number | null;
  /** Milliseconds that the last seek took. */
  dauer: number;
  /** When it began, and when it ended or the file was there, on the page's clock. */
  letzter: { von: number; bis: number };
}

/** Source times that are closer show the same frame. */
const NAH = 0.008;
/** A seek that takes longer no longer holds the picture back. */
const SPRUNG_GEDULD_MS = 2500;
/**
 * A time that arithmetic left a hair before its frame would show the frame before it. Far less than any frame lasts.
 */
const HAAR = 0.0005;

/** Seeks that began, targets that had to wait, and waiting ones that were followed after all. */
export const sprungZaehler = { gesetzt: 0, zusammengefasst: 0, nachgezogen: 0 };

const staende = new WeakMap<HTMLVideoElement, Sprungstand>();

function standVon(video: HTMLVideoElement): Sprungstand {
  const bekannt = staende.get(video);
  if (bekannt) return bekannt;
  const stand: Sprungstand = {
    seit: null,
    ziel: null,
    nummer: 0,
    zuletzt: null,
    dauer: 0,
    letzter: { von: 0, bis: 0 },
  };
  staende.set(video, stand);
  for (const ereignis of ['seeked', 'error', 'loadeddata'])
    video.addEventListener(ereignis, () => nachziehen(video, stand));
  return stand;
}

function springenSetzen(video: HTMLVideoElement, stand: Sprungstand, t: number): void {
  stand.seit = performance.now();
  stand.ziel = null;
  stand.nummer++;
  sprungZaehler.gesetzt++;
  try {
    video.currentTime = t + HAAR;
  } catch {
    stand.seit = null;
  }
}

/** The seek has ended. While the user scrubs, the frame that it reached is shown before the next one begins. */
function nachziehen(video: HTMLVideoElement, stand: Sprungstand): void {
  const { ziel, seit } = stand;
  // An earlier seek has ended, and the next one is already under way.
  if (video.seeking) return;
  const jetzt = performance.now();
  if (seit !== null) stand.dauer = jetzt - seit;
  stand.letzter = { von: seit ?? stand.letzter.von, bis: jetzt };
  stand.seit = null;
  stand.ziel = null;
  if (ziel === null || Math.abs(video.currentTime - ziel) <= NAH) return;
  sprungZaehler.nachgezogen++;
  const { nummer } = stand;
  const weiter = () => stand.nummer === nummer && springenSetzen(video, stand, ziel);
  if (ziehtJetzt()) requestAnimationFrame(() => requestAnimationFrame(weiter));
  else weiter();
}

/** Sends an element to a second of its file. While the user scrubs only the newest target waits for the seek before. */
export function springe(video: HTMLVideoElement, t: Sekunden<'datei'>): void {
  const stand = standVon(video);
  if (ziehtJetzt() && stand.seit !== null) {
    stand.ziel = t;
    sprungZaehler.zusammengefasst++;
  } else springenSetzen(video, stand, t);
}

/** Keeps a standing element at a second of its file, and seeks only when it isn't sent there yet. */
export function halteBei(video: HTMLVideoElement, t: Sekunden<'datei'>): void {
  const stand = standVon(video);
  if (!mussSuchen(video, t)) return;
  stand.zuletzt = t;
  springe(video, t);
}

/** Whether a standing element was sent elsewhere than to a second of its file. */
export function mussSuchen(video: HTMLVideoElement, t: Sekunden<'datei'>): boolean {
  const { zuletzt } = standVon(video);
  return zuletzt === null || Math.abs(zuletzt - t) > NAH;
}

/** The element plays or has a new address, so where it was last sent says nothing any more. */
export function sucheVergessen(video: HTMLVideoElement): void {
  standVon(video).zuletzt = null;
}

/** Whether an element is on its way to another frame. One that hangs counts as arrived after a while. */
export function springtNoch(video: HTMLVideoElement): boolean {
  const { seit } = standVon(video);
  if (seit === null) return video.seeking;
  return performance.now() - seit <= SPRUNG_GEDULD_MS;
}

/** When the last seek of an element began and ended, on the page's clock. */
export const letzterSprung = (video: HTMLVideoElement): Sprungstand['letzter'] => standVon(video).letzter;

/** Seconds that the last seek of an element took; one that hung says nothing about the next. */
export function sprungdauer(video: HTMLVideoElement): number {
  return Math.min(1, standVon(video).dauer / 1000);
}
