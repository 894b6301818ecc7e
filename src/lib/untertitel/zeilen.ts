import { begrenzt } from '../begrenzt.ts';
import type { Untertitelzeile, Wortzeit } from '../projekt/typen.ts';
import type { Sekunden, Zeitbezug } from '../sekunden.ts';

/** Characters that a cue holds at most. */
export const ZEILE_MAX_ZEICHEN = 42;
/** Seconds of silence that end a cue. */
export const ZEILE_LUECKE = 0.55;

/** Reading time of a typed line: seconds per character, and the least and most for a line. */
const LESEZEIT = { proZeichen: 0.062, min: 1.2, max: 7 };
/** Seconds between two typed lines. */
const ABSTAND = 0.06;

/** One cue for each line of a text, from `start` on, each for as long as it takes to read. */
export function textZuZeilen(
  text: string,
  start: Sekunden<'film'>,
  proZeichen: number = LESEZEIT.proZeichen,
): Untertitelzeile[] {
  let naechster = start;
  return text
    .split('\n')
    .map((zeile) => zeile.trim())
    .filter((zeile) => zeile)
    .map((zeile) => {
      const dauer = begrenzt(zeile.length * proZeichen, LESEZEIT.min, LESEZEIT.max);
      const cue = { start: naechster, ende: naechster + dauer, text: zeile };
      naechster = cue.ende + ABSTAND;
      return cue;
    });
}

const verbunden = (worte: readonly { text: string }[]) => worte.map((wort) => wort.text).join(' ');

/** Breaks words into as few lines as they need, all about equally long: no word is left to a line of its own. */
export function umbrechen<W extends { text: string }>(worte: readonly W[], maxZeichen: number): W[][] {
  const gefuellt = (grenze: number) => {
    const zeilen: W[][] = [];
    for (const wort of worte) {
      const zeile = zeilen.at(-1);
      if (zeile && verbunden([...zeile, wort]).length <= grenze) zeile.push(wort);
      else zeilen.push([wort]);
    }
    return zeilen;
  };
  const wenigste = gefuellt(maxZeichen).length;
  let [zuKurz, reicht] = [0, maxZeichen];
  while (reicht - zuKurz > 1) {
    const mitte = (zuKurz + reicht) >> 1;
    if (gefuellt(mitte).length > wenigste) zuKurz = mitte;
    else reicht = mitte;
  }
  return gefuellt(reicht);
}

/** Joins timed words into cues that end with a sentence, before a pause or where the line is full. */
export function woerterZuZeilen<A extends Zeitbezug>(
  woerter: readonly Wortzeit<A>[],
  maxZeichen: number = ZEILE_MAX_ZEICHEN,
): Untertitelzeile<A>[] {
  const gruppen: Wortzeit<A>[][] = [];
  let zuEnde = true;
  woerter.forEach((wort, i) => {
    if (zuEnde) gruppen.push([]);
    gruppen.at(-1)!.push({ ...wort });
    const danach = woerter[i + 1];
    zuEnde =
      /[.!?…]$/.test(wort.text.trim()) || (danach !== undefined && danach.von - wort.bis >= ZEILE_LUECKE);
  });
  return gruppen
    .flatMap((gruppe) => umbrechen(gruppe, maxZeichen))
    .map((worte) => ({
      start: worte[0]!.von,
      ende: worte.at(-1)!.bis,
      text: verbunden(worte).replace(/\s+([.,!?;:…])/g, '$1'),
      worte,
    }));
}

/** The words of a cue with times that count from its start, as a text clip keeps them. */
export function worteRelativ<A extends Zeitbezug>({
  start,
  worte = [],
}: Untertitelzeile<A>): Wortzeit<'clip'>[] {
  return worte.map(({ text, von, bis }) => ({
    text,
    von: Math.max(0, von - start),
    bis: Math.max(0, bis - start),
  }));
}
