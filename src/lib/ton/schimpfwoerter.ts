import type { Sekunden } from '../sekunden.ts';
import type { Sprachzeile } from '../sprache/zeilen.ts';
import { normal } from '../wortschatz/klang.ts';

/** Words that the filter always looks for. */
export const SCHIMPFWOERTER = [
  ...['scheiße', 'scheisse', 'scheiß', 'arschloch', 'fick', 'fotze', 'hurensohn', 'wichser'],
  ...['fuck', 'fucking', 'shit', 'bitch', 'asshole'],
] as const;

/** A spot where listed words are said. */
export interface Fundstelle {
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
  /** The words as they were heard. */
  wort: string;
  /** What in the list they match. */
  eintrag: string;
}

/** Seconds that the volume takes at each edge of a muted spot, so that it doesn't click. */
export const STUMM_RAMPE = 0.02;
/** Room that a word keeps on both sides: its first and last sounds would still tell it. */
const WORTRAND = 0.03;

/** The user's own words from a field with commas. */
export const eigeneWoerter = (text: string): string[] => text.split(',').flatMap((teil) => teil.trim() || []);

/** A list entry and what it matches; with a star at its end every word that begins like it. */
function muster(eintrag: string): { eintrag: string; passt: (form: string) => boolean } {
  const form = normal(eintrag);
  const beginnt = eintrag.endsWith('*');
  return {
    eintrag,
    passt: (wort) => form !== '' && (beginnt ? wort.startsWith(form) : wort === form),
  };
}

/** Where listed words are said, by time; what follows at once is one spot. */
export function schimpfwoerterFinden(
  woerter: readonly Sprachzeile[],
  liste: readonly string[] = SCHIMPFWOERTER,
): Fundstelle[] {
  const alle = liste.map((eintrag) => muster(eintrag.trim()));
  const stellen: Fundstelle[] = [];
  for (const { von, bis, text } of woerter.toSorted((a, b) => a.von - b.von)) {
    const form = normal(text);
    const treffer = alle.find(({ passt }) => passt(form));
    if (!treffer) continue;
    const stelle = {
      von: Math.max(0, von - WORTRAND),
      bis: bis + WORTRAND,
      wort: text.trim(),
      eintrag: treffer.eintrag,
    };
    const vorige = stellen.at(-1);
    if (!vorige || stelle.von > vorige.bis + 2 * STUMM_RAMPE) stellen.push(stelle);
    else {
      vorige.bis = Math.max(vorige.bis, stelle.bis);
      vorige.wort += ` ${stelle.wort}`;
    }
  }
  return stellen;
}
