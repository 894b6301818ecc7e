import type { Clip } from '../projekt/typen.ts';
import { clipDauer, clipEnde, letztesEnde } from '../tempo/dauer.ts';
import { belegen, belegungVon, hindernis } from '../zeitachse/platzierung.ts';
import { clipKopien } from './kopieren.ts';

const leereBelegung = () => belegungVon({ tracks: [], clips: [] });

/** Seconds of overlap that are no more than a rounding error. */
const TOLERANZ = 0.001;

/**
 * Copies of clips on their own tracks, each behind its original. Where the copies would lie on one another,
 * they follow as one block instead; where other clips stand in the way, all copies move on together until
 * they are free.
 */
export function duplikate(clips: readonly Clip[], originale: readonly Clip[]): Clip[] {
  const kopien = clipKopien(originale);
  const hinterSich = kopien.map((kopie) => ({ ...kopie, start: clipEnde(kopie) }));
  const gesetzt = ueberlappenSich(hinterSich) ? alsBlock(kopien) : hinterSich;
  const versatz = ueberlappVersatz(clips, gesetzt);
  return gesetzt.map((kopie) => ({ ...kopie, start: kopie.start + versatz }));
}

/** Seconds by which all copies must move on together so that none lies on a clip of its track. */
export function ueberlappVersatz(clips: readonly Clip[], kopien: readonly Clip[]): number {
  // A clip also takes the time before it in which no copy can begin. Gaps too short for all of them close that
  // way, and a long timeline is not tried gap by gap.
  const vorlauf = Math.min(...kopien.map(clipDauer)) - 2 * TOLERANZ;
  const belegung = leereBelegung();
  for (const clip of clips) belegen(belegung, clip.trackId, clip.start - vorlauf, clipEnde(clip));

  let versatz = 0;
  for (;;) {
    let ueberlappung = 0;
    for (const kopie of kopien) {
      const start = kopie.start + versatz;
      const spaetestens = clipEnde(kopie) + versatz - vorlauf - TOLERANZ;
      const imWeg = hindernis(belegung, kopie.trackId, start, spaetestens);
      if (imWeg) ueberlappung = Math.max(ueberlappung, imWeg.ende - start);
    }
    if (ueberlappung <= TOLERANZ) return versatz;
    versatz += ueberlappung;
  }
}

function alsBlock(clips: Clip[]): Clip[] {
  const laenge = letztesEnde(clips) - Math.min(...clips.map((clip) => clip.start));
  return clips.map((clip) => ({ ...clip, start: clip.start + laenge }));
}

function ueberlappenSich(clips: readonly Clip[]): boolean {
  const belegung = leereBelegung();
  return clips.some((clip) => {
    const ende = clipEnde(clip);
    if (hindernis(belegung, clip.trackId, clip.start + TOLERANZ, ende - TOLERANZ)) return true;
    belegen(belegung, clip.trackId, clip.start, ende);
    return false;
  });
}
