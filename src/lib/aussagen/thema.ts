/*
 * Counts the terms of a recording to tell what it is about. Both exported functions fill a map
 * from term to count and rank it with haeufigste; they differ in how they take words from a
 * sentence and in whether a term said once may stay.
 */
import type { Satz } from './saetze.ts';
import { inhaltsBegriffe, traegtInhalt, wortKern } from './wortarten.ts';

/** A term and how often it was said. */
export interface Begriffszahl {
  wort: string;
  zahl: number;
}

/** What a recording is about. */
export interface Themenbild {
  begriffe: Begriffszahl[];
  /** When each term was first said. */
  ersteNennung: Map<string, number>;
  haeufigkeit: Map<string, number>;
  text: string;
}

const abc = new Intl.Collator('de');

/**
 * Equal counts are ordered by the German alphabet, so the result doesn't depend on which term came
 * first.
 */
const haeufigste = (haeufigkeit: Map<string, number>, anzahl: number): Begriffszahl[] =>
  [...haeufigkeit]
    .map(([wort, zahl]) => ({ wort, zahl }))
    .sort((a, b) => b.zahl - a.zahl || abc.compare(a.wort, b.wort))
    .slice(0, anzahl);

export function themaFinden(saetze: readonly Satz[], anzahl = 8): Themenbild {
  const ersteNennung = new Map<string, number>();
  const haeufigkeit = new Map<string, number>();
  for (const { text, von } of saetze)
    for (const begriff of inhaltsBegriffe(text)) {
      // Keeps the von of the first sentence in the list, so the sentences must come in order of
      // time.
      if (!ersteNennung.has(begriff)) ersteNennung.set(begriff, von);
      haeufigkeit.set(begriff, (haeufigkeit.get(begriff) ?? 0) + 1);
    }
  // Counts of 3, 2 and 1 leave two terms. The returned haeufigkeit still holds those said once.
  const begriffe = haeufigste(haeufigkeit, anzahl).filter(({ zahl }) => zahl >= 2);
  const fuehrende = begriffe.slice(0, 4).map(({ wort }) => wort);
  const text = fuehrende.length
    ? `Es geht um: ${fuehrende.join(', ')}.`
    : 'Ein durchgehendes Thema ist nicht zu erkennen.';
  return { begriffe, ersteNennung, haeufigkeit, text };
}

/** The words said most, hyphenated ones whole; one said once can be among them. */
export function haeufigeBegriffe(saetze: readonly Satz[], anzahl = 6): Begriffszahl[] {
  const haeufigkeit = new Map<string, number>();
  for (const { worte } of saetze)
    for (const { text } of worte) {
      const kern = wortKern(text);
      if (kern.length >= 4 && traegtInhalt(kern)) haeufigkeit.set(kern, (haeufigkeit.get(kern) ?? 0) + 1);
    }
  return haeufigste(haeufigkeit, anzahl);
}
