import { type Schicht, schichtclips } from '../bild/filmschichten.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Filmabschnitt } from './filmplan.ts';

/** Titles and stickers that only lie on top of the film, the lowest first, in frames in which they are the same. */
export interface Titelauflage {
  von: number;
  bis: number;
  clips: Clip[];
}

const istSchlicht = ({ teil, schablone, mischen }: Schicht) =>
  teil.art === 'clip' && teil.clip.type !== 'media' && !schablone && mischen === 'normal';

const gleiche = <T>(
  a: readonly T[] | undefined,
  b: readonly T[],
  gleich = Object.is as (a: T, b: T) => boolean,
) => a?.length === b.length && a.every((einer, i) => gleich(einer, b[i]!));

const gleicheSchicht = (a: Schicht, b: Schicht) => gleiche(schichtclips(a), schichtclips(b));

/** The clips that can't be taken out: anything but plain titles, and what lies under it or is part of it elsewhere. */
function bleibende(abschnitte: readonly Filmabschnitt[]): Set<Clip> {
  const bleibt = new Set<Clip>();
  for (let vorher = -1; vorher !== bleibt.size; ) {
    vorher = bleibt.size;
    for (const { schichten } of abschnitte) {
      const oberste = schichten.findLastIndex(
        (schicht) => !istSchlicht(schicht) || schichtclips(schicht).some((clip) => bleibt.has(clip)),
      );
      for (const clip of schichten.slice(0, oberste + 1).flatMap(schichtclips)) bleibt.add(clip);
    }
  }
  return bleibt;
}

/**
 * Takes out of the film what only lies on top of it. With a subtitle for every word nothing else would be left whole:
 * each would cut the film below it into pieces of its own.
 */
export function auflagenTrennen(abschnitte: readonly Filmabschnitt[]): {
  grund: Filmabschnitt[];
  auflagen: Titelauflage[];
} {
  const bleibt = bleibende(abschnitte);
  const grund: Filmabschnitt[] = [];
  const auflagen: Titelauflage[] = [];
  for (const [i, { von, bis, schichten }] of abschnitte.entries()) {
    const unten = schichten.filter((schicht) => schichtclips(schicht).some((clip) => bleibt.has(clip)));
    const clips = schichten.filter((schicht) => !unten.includes(schicht)).flatMap(schichtclips);
    // A cut between the same things has another reason, and stays.
    const nurOben = !gleiche(abschnitte[i - 1]?.schichten, schichten, gleicheSchicht);
    const letzter = grund.at(-1);
    if (letzter && nurOben && gleiche(letzter.schichten, unten, gleicheSchicht)) letzter.bis = bis;
    else grund.push({ von, bis, schichten: unten });
    const letzte = auflagen.at(-1);
    if (letzte && gleiche(letzte.clips, clips)) letzte.bis = bis;
    else auflagen.push({ von, bis, clips });
  }
  return { grund, auflagen };
}
