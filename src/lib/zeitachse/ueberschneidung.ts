import { anzahlVor, type Spanne } from './platzierung.ts';

/** Gives those of some stretches that share time with another one, without looking at all of them each time. */
export function ueberschneidungSuche<T extends Spanne>(spannen: readonly T[]): (spanne: Spanne) => T[] {
  const folge = spannen.toSorted((a, b) => a.start - b.start);
  let spaetestes = Number.NEGATIVE_INFINITY;
  /** For each place the latest end up to there. */
  const enden = folge.map(({ ende }) => {
    spaetestes = Math.max(spaetestes, ende);
    return spaetestes;
  });
  return ({ start, ende }) => {
    const gefunden: T[] = [];
    for (let i = anzahlVor(folge, ende) - 1; i >= 0 && enden[i]! > start; i--)
      if (folge[i]!.ende > start) gefunden.push(folge[i]!);
    return gefunden.reverse();
  };
}
