import type { Clip } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../zeitachse/dauer.ts';
import { clipKopien } from './kopieren.ts';

/** Seconds of overlap that are no more than a rounding error. */
const TOLERANZ = 0.001;

interface Spanne {
  start: number;
  ende: number;
}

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
  const belegt = belegteSpannen(clips, kopien);
  let versatz = 0;
  for (;;) {
    let ueberlappung = 0;
    for (const kopie of kopien) {
      const start = kopie.start + versatz;
      const ende = start + clipDauer(kopie);
      const hindernis = belegt.get(kopie.trackId)?.findLast((spanne) => spanne.start < ende - TOLERANZ);
      if (hindernis) ueberlappung = Math.max(ueberlappung, hindernis.ende - start);
    }
    if (!(ueberlappung > TOLERANZ)) return versatz;
    versatz += ueberlappung;
  }
}

function alsBlock(clips: Clip[]): Clip[] {
  const laenge = Math.max(...clips.map(clipEnde)) - Math.min(...clips.map((clip) => clip.start));
  return clips.map((clip) => ({ ...clip, start: clip.start + laenge }));
}

function ueberlappenSich(clips: readonly Clip[]): boolean {
  return [...jeSpur(clips).values()].some((reihe) =>
    reihe.some((clip, i) => i > 0 && clip.start < reihe[i - 1]!.ende - TOLERANZ),
  );
}

/** Stretches of each track on which no copy can stand: gaps too short for the shortest copy count as taken. */
function belegteSpannen(clips: readonly Clip[], kopien: readonly Clip[]): Map<string, Spanne[]> {
  const kuerzeste = Math.min(...kopien.map(clipDauer));
  const belegt = new Map<string, Spanne[]>();
  for (const [spur, reihe] of jeSpur(clips)) {
    const spannen: Spanne[] = [];
    for (const { start, ende } of reihe) {
      const letzte = spannen.at(-1);
      if (letzte && start - letzte.ende < kuerzeste - 2 * TOLERANZ) letzte.ende = Math.max(letzte.ende, ende);
      else spannen.push({ start, ende });
    }
    belegt.set(spur, spannen);
  }
  return belegt;
}

/** Spans of the clips by track, in order of their start. */
function jeSpur(clips: readonly Clip[]): Map<string, Spanne[]> {
  const spuren = new Map<string, Spanne[]>();
  for (const clip of clips) {
    const reihe = spuren.get(clip.trackId) ?? [];
    reihe.push({ start: clip.start, ende: clipEnde(clip) });
    spuren.set(clip.trackId, reihe);
  }
  for (const reihe of spuren.values()) reihe.sort((a, b) => a.start - b.start);
  return spuren;
}
