/*
 * Gathers what the sibling modules export into two plain objects that scripts can call without the
 * editor. Most functions pass through as they are, and a few are wrapped to take flatter arguments
 * or to return more. In an object literal a later key wins, so the wrappers have to stand below
 * the spreads whose functions they replace.
 */
import { kurvenSignatur, quellSignatur } from '../clip/signatur.ts';
import type { Clip, Kachel } from '../projekt/typen.ts';
import type { Bildguete } from '../regie/bildguete.ts';
import * as abschnitte from './abschnitte.ts';
import * as bildurteil from './bildurteil.ts';
import * as gruppe from './gruppe.ts';
import * as layouts from './layouts.ts';
import * as zone from './zone.ts';
import * as zonenclips from './zonenclips.ts';

/** The layout of shorts, for scripts outside the editor. */
export const shortsModul = {
  ...layouts,
  ...zone,
  ...abschnitte,
  ...zonenclips,
  ...gruppe,
  kurvenSignatur,
  quellSignatur,
  // Takes the four sizes one after another and pairs them up again, source first, then frame.
  schaerfeHinweis: (
    eine: zone.Zone,
    kachel: Kachel,
    ...[quelleB, quelleH, rahmenB, rahmenH]: [number, number, number, number]
  ) => layouts.schaerfeHinweis(eine, kachel, [quelleB, quelleH], [rahmenB, rahmenH]),
  // Each piece also carries itself, unspread, as `quelle`.
  gruppeStuecke: (clips: readonly Clip[]) =>
    gruppe.gruppeStuecke(clips).map((stueck) => ({ ...stueck, quelle: stueck })),
};

type Bildnoten<B, T> = (bilder: readonly B[], fragen: readonly string[]) => Promise<T>;

/** The verdict on an excerpt's pictures; scripts hand them over with who looks at them. */
export const bildstelleModul = {
  ...bildurteil,
  bildStelle<B>(
    messungen: readonly (Bildguete | null)[],
    helligkeiten: readonly number[],
    {
      bilder = [],
      erkennenJeBild,
      erkennen,
    }: {
      bilder?: readonly B[];
      erkennenJeBild?: Bildnoten<B, number[][]>;
      erkennen?: Bildnoten<B, number[]>;
    } = {},
  ) {
    // Verdicts for each picture come first. Only when they are empty or failed is `erkennen` asked
    // about all pictures at once, and its one row is wrapped so that both ways give rows. A
    // failure of `erkennen` isn't caught here.
    return bildurteil.bildStelle(messungen, helligkeiten, async (fragen) => {
      if (!bilder.length) return [];
      const jeBild = (await erkennenJeBild?.(bilder, fragen).catch(() => [])) ?? [];
      const alle = !jeBild.length && (await erkennen?.(bilder, fragen));
      return alle ? [alle] : jeBild;
    });
  },
};
