import { schichtclips } from '../bild/filmschichten.ts';
import type { Clip } from '../projekt/typen.ts';
import { auflagenTrennen, type Titelauflage } from './aufleger.ts';
import type { Filmabschnitt } from './filmplan.ts';
import { liestWeiter } from './weiterlesen.ts';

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
  /** Frames up to which a run takes on twice as many: each costs time to start, and a whole picture in the file. */
  kurz?: number;
}

/** The part of something that lies between two frames; none when it lies elsewhere. */
const teil = <T extends { von: number; bis: number }>(ganzes: T, von: number, bis: number): T[] =>
  ganzes.von < bis && ganzes.bis > von
    ? [{ ...ganzes, von: Math.max(von, ganzes.von), bis: Math.min(bis, ganzes.bis) }]
    : [];

/**
 * Share of the work for a picture of the film that a title costs, which is small and only laid on top, and one whose file is
 * being read already.
 */
const ANTEIL = 0.25;

/** Work for the pictures of a stretch, after the one before it. */
function bildarbeit({ schichten }: Filmabschnitt, davor: Filmabschnitt | undefined): number {
  const gelesene = davor?.schichten.flatMap(schichtclips) ?? [];
  const liegtOffen = (clip: Clip) =>
    !gelesene.includes(clip) && gelesene.some((einer) => liestWeiter(einer, clip));
  const arbeit = schichten.map((schicht) => (schichtclips(schicht).every(liegtOffen) ? ANTEIL : 1));
  return arbeit.reduce((summe, eine) => summe + eine, 0) || 1;
}

/** Frames at which a run ends: where something begins, and within what is long where it must. */
function grenzen(
  grund: readonly Filmabschnitt[],
  auflagen: readonly Titelauflage[],
  { frames, bilder, kurz = 0 }: Streckengrenzen,
): number[] {
  const ende = grund.at(-1)?.bis ?? 0;
  const arbeit = [
    ...grund.map((einer, i) => ({ von: einer.von, bis: einer.bis, bilder: bildarbeit(einer, grund[i - 1]) })),
    ...auflagen.map(({ von, bis, clips }) => ({ von, bis, bilder: ANTEIL * clips.length })),
  ].sort((a, b) => a.von - b.von);
  const stellen = [0];
  const zuLang = (bis: number) => bis - stellen.at(-1)! > frames;
  let laufend: typeof arbeit = [];
  for (const [i, eine] of arbeit.entries()) {
    laufend.push(eine);
    const bis = arbeit[i + 1]?.von ?? ende;
    if (bis === eine.von) continue;
    const erlaubt = eine.von - stellen.at(-1)! < kurz ? 2 * bilder : bilder;
    const voll = laufend.reduce((summe, einer) => summe + einer.bilder, 0) > erlaubt || zuLang(bis);
    if (voll && eine.von > stellen.at(-1)!) {
      stellen.push(eine.von);
      laufend = laufend.filter((einer) => einer.bis > eine.von);
    }
    while (zuLang(bis)) stellen.push(stellen.at(-1)! + frames);
  }
  return stellen.at(-1) === ende ? stellen : [...stellen, ende];
}

/** Cuts the film into runs. Together they have exactly its frames. */
export function inStrecken(abschnitte: readonly Filmabschnitt[], hoechstens: Streckengrenzen): Strecke[] {
  const { grund, auflagen } = auflagenTrennen(abschnitte);
  const stellen = grenzen(grund, auflagen, hoechstens);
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
