import type { Clip } from '../projekt/typen.ts';
import type { Filmabschnitt, Schicht } from './filmplan.ts';

/** Frames of the film that are made in one run. */
export interface Strecke {
  von: number;
  bis: number;
  abschnitte: Filmabschnitt[];
}

/** The clips that a layer is made of. */
export function schichtclips(schicht: Schicht): Clip[] {
  if (schicht.art === 'uebergang') return [schicht.geltend.a, schicht.geltend.b];
  return schicht.matte ? [schicht.clip, schicht.matte] : [schicht.clip];
}

/** How much one run may take on: every file that it opens costs memory. */
export interface Streckengrenzen {
  frames: number;
  clips: number;
}

/** Cuts the film into runs, at cuts where it can. Together they have exactly its frames. */
export function inStrecken(abschnitte: readonly Filmabschnitt[], grenzen: Streckengrenzen): Strecke[] {
  const strecken: Strecke[] = [];
  let clips = new Set<Clip>();
  for (const abschnitt of abschnitte) {
    const eigene = abschnitt.schichten.flatMap(schichtclips);
    for (let von = abschnitt.von; von < abschnitt.bis; ) {
      const offen = strecken.at(-1);
      const platz = offen ? grenzen.frames - (von - offen.von) : 0;
      const passt = offen && platz > 0 && new Set([...clips, ...eigene]).size <= grenzen.clips;
      // What would only begin in this run begins better in a new one.
      const lohnt = passt && (abschnitt.bis - von <= platz || abschnitt.bis - abschnitt.von > grenzen.frames);
      const strecke = lohnt ? offen : { von, bis: von, abschnitte: [] };
      if (strecke !== offen) {
        strecken.push(strecke);
        clips = new Set();
      }
      for (const clip of eigene) clips.add(clip);
      const bis = Math.min(abschnitt.bis, strecke.von + grenzen.frames);
      strecke.abschnitte.push({ ...abschnitt, von, bis });
      strecke.bis = bis;
      von = bis;
    }
  }
  return strecken;
}
