import { menge } from './muster.ts';

/** Words that two texts share although they say different things. */
const STOPPWOERTER = menge(`
  der die das den dem des ein eine einen einem einer eines und oder aber ist sind war waren hat
  haben wird werden ich du er sie es wir ihr man mir mich dir dich in im an am auf aus bei mit nach
  von vom zu zum zur für als wie so auch nicht noch nur schon sehr dann da
`);

/** A word's letters and digits alone, in lower case. */
export const normalform = (wort: string): string => wort.toLowerCase().replace(/[^\p{L}\p{N}]/gu, '');

/** The words by which texts are compared. */
export const wortMenge = (text: string): Set<string> =>
  new Set(
    text
      .split(/\s+/)
      .map(normalform)
      .filter((wort) => wort.length >= 3 && !STOPPWOERTER.has(wort)),
  );

const gemeinsame = (a: ReadonlySet<string>, b: ReadonlySet<string>): number => {
  let anzahl = 0;
  for (const wort of a) if (b.has(wort)) anzahl++;
  return anzahl;
};

/** How much of the smaller set stands in the other one, from 0 to 1. */
export const ueberschneidung = (a: ReadonlySet<string>, b: ReadonlySet<string>): number =>
  gemeinsame(a, b) / (Math.min(a.size, b.size) || 1);

/** How much two sets have in common of all that stands in either, from 0 to 1. */
export const jaccard = (a: ReadonlySet<string>, b: ReadonlySet<string>): number => {
  const beide = gemeinsame(a, b);
  return beide / (a.size + b.size - beide || 1);
};
