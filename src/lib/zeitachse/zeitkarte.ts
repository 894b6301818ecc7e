import { begrenzt } from '../begrenzt.ts';
import type { Clip } from '../projekt/typen.ts';
import { quelleZuClipZeit, quellZeitBei } from '../tempo/zeiten.ts';
import { BERUEHRUNG, type Spanne } from './platzierung.ts';

/** A clip and the pieces that take its place, from where it began; none where it goes. */
export interface Wechsel {
  clip: Clip;
  stuecke: readonly Clip[];
  ende: number;
  neuesEnde: number;
}

/** Where the times of a track go when some of its clips were replaced and the rest follows. */
export interface Zeitkarte {
  /** New start of a clip that began at a time. */
  platz(zeit: number): number;
  /** When that is seen and heard which was at a time. What is gone collapses into the cut. */
  moment(zeit: number): number;
}

/** A track on which nothing moves. */
export const STILLSTAND: Zeitkarte = { platz: (zeit) => zeit, moment: (zeit) => zeit };

/** Seconds of some stretches that lie before a time. */
const davon = (spannen: readonly Spanne[], zeit: number): number =>
  spannen.reduce((summe, { start, ende }) => summe + begrenzt(zeit - start, 0, ende - start), 0);

/** The moment of a replaced clip within its pieces. */
function inStuecken({ clip, stuecke }: Wechsel, zeit: number): number {
  const quelle = quellZeitBei(clip, zeit - clip.start);
  const stueck = stuecke.find(({ out }) => quelle < out) ?? stuecke.at(-1)!;
  return stueck.start + quelleZuClipZeit(stueck, begrenzt(quelle, stueck.in, stueck.out));
}

/**
 * `luecken` are the stretches that close. With `aufruecken` what comes after a clip that became longer makes room.
 */
export function zeitkarte(
  wechsel: readonly Wechsel[],
  luecken: readonly Spanne[],
  aufruecken: boolean,
): Zeitkarte {
  const laengere = wechsel.filter(({ ende, neuesEnde }) => aufruecken && neuesEnde > ende);
  const gewachsen = (zeit: number) =>
    laengere.reduce(
      (summe, { ende, neuesEnde }) => summe + (ende <= zeit + BERUEHRUNG ? neuesEnde - ende : 0),
      0,
    );
  const platz = (zeit: number) => zeit - davon(luecken, zeit) + gewachsen(zeit);
  return {
    platz,
    moment(zeit) {
      // What only touches the clip lies before it or after it.
      const darunter = wechsel.find(
        ({ clip, stuecke, ende }) =>
          stuecke.length > 0 && clip.start + BERUEHRUNG < zeit && zeit < ende - BERUEHRUNG,
      );
      if (!darunter) return platz(zeit);
      const { start } = darunter.clip;
      return inStuecken(darunter, zeit) + platz(start) - start;
    },
  };
}

/** What is left of some stretches without the times that others take. */
export function spannenOhne(spannen: readonly Spanne[], belegte: readonly Spanne[]): Spanne[] {
  return belegte.reduce<Spanne[]>(
    (rest, { start, ende }) =>
      rest.flatMap((spanne) =>
        spanne.ende <= start || spanne.start >= ende
          ? [spanne]
          : [
              { start: spanne.start, ende: start },
              { start: ende, ende: spanne.ende },
            ].filter((teil) => teil.ende > teil.start),
      ),
    [...spannen],
  );
}
