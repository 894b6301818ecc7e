import { auflagenTrennen, type Titelauflage } from './aufleger.ts';
import type { Filmabschnitt } from './filmplan.ts';

/** Frames of the film that are made in one run, and what lies on top of them. */
export interface Strecke {
  von: number;
  bis: number;
  abschnitte: Filmabschnitt[];
  auflagen: Titelauflage[];
}

/** How much one run may take on: every file that it opens costs memory. */
export interface Streckengrenzen {
  frames: number;
  /** Things to draw, counted anew at each cut. */
  bilder: number;
}

/** The part of something that lies between two frames; none when it lies elsewhere. */
const teil = <T extends { von: number; bis: number }>(ganzes: T, von: number, bis: number): T[] =>
  ganzes.von < bis && ganzes.bis > von
    ? [{ ...ganzes, von: Math.max(von, ganzes.von), bis: Math.min(bis, ganzes.bis) }]
    : [];

/** Frames at which a run ends: at cuts, and within a long clip where it must. */
function grenzen(abschnitte: readonly Filmabschnitt[], { frames, bilder }: Streckengrenzen): number[] {
  const stellen = [0];
  let begonnen = 0;
  for (const { von, bis, schichten } of abschnitte) {
    const eigene = Math.max(1, schichten.length);
    const voll = begonnen + eigene > bilder || bis - stellen.at(-1)! > frames;
    if (voll && von > stellen.at(-1)!) {
      stellen.push(von);
      begonnen = 0;
    }
    begonnen += eigene;
    while (bis - stellen.at(-1)! > frames) stellen.push(stellen.at(-1)! + frames);
  }
  const ende = abschnitte.at(-1)?.bis ?? 0;
  return stellen.at(-1) === ende ? stellen : [...stellen, ende];
}

/** Cuts the film into runs. Together they have exactly its frames. */
export function inStrecken(abschnitte: readonly Filmabschnitt[], hoechstens: Streckengrenzen): Strecke[] {
  const { grund, auflagen } = auflagenTrennen(abschnitte);
  const stellen = grenzen(grund, hoechstens);
  return stellen.slice(1).map((bis, i) => {
    const von = stellen[i]!;
    return {
      von,
      bis,
      abschnitte: grund.flatMap((einer) => teil(einer, von, bis)),
      auflagen: auflagen.flatMap((einer) => teil(einer, von, bis)),
    };
  });
}
