import { istDatensatz } from '../datensatz.ts';

/**
 * Reads a value of a file as what it should be; undefined when it can't be that. `verloren` is told of every list
 * entry that had to be left out on the way.
 */
export type Leser<T> = (wert: unknown, verloren: () => void) => T | undefined;

type Felder<T> = { [K in keyof T]?: Leser<T[K]> };

export const zahl: Leser<number> = (wert) => (Number.isFinite(wert) ? (wert as number) : undefined);
export const text: Leser<string> = (wert) => (typeof wert === 'string' ? wert : undefined);
/** A text that names something, so it can't be empty. */
export const kennung: Leser<string> = (wert) => (typeof wert === 'string' && wert) || undefined;
export const zahlenpaar: Leser<[number, number]> = (wert) =>
  Array.isArray(wert) && wert.length === 2 && wert.every(Number.isFinite)
    ? (wert as [number, number])
    : undefined;

/** One of a few values. */
export const eines =
  <T>(...werte: T[]): Leser<T> =>
  (wert) =>
    werte.find((einer) => einer === wert);

/** The value, or another one where it is missing or beyond use. */
export const sonst =
  <T>(lesen: Leser<T>, ersatz: T): Leser<T> =>
  (wert, verloren) =>
    lesen(wert, verloren) ?? ersatz;

/** Fields with base values, which hold wherever a value of that kind is missing. */
export function grundwerte<T extends object>(werte: T): Felder<T> {
  const felder = Object.entries(werte).map(([feld, grundwert]) => [
    feld,
    (wert: unknown) => (typeof wert === typeof grundwert ? wert : grundwert),
  ]);
  return Object.fromEntries(felder);
}

/** A list without the entries beyond use. */
export function liste<T>(eintrag: Leser<T>): Leser<T[]> {
  return (wert, verloren) => {
    if (!Array.isArray(wert)) return undefined;
    return wert.flatMap((einer) => {
      const gelesen = eintrag(einer, verloren);
      if (gelesen === undefined) verloren();
      return gelesen === undefined ? [] : [gelesen];
    });
  };
}

/** A record whose fields are all of one kind, without those beyond use. */
export function karte<T>(eintrag: Leser<T>): Leser<Record<string, T>> {
  return (wert, verloren) => {
    if (!istDatensatz(wert)) return undefined;
    const felder = Object.entries(wert).flatMap(([feld, einer]) => {
      const gelesen = eintrag(einer, verloren);
      return gelesen === undefined ? [] : [[feld, gelesen] as const];
    });
    return Object.fromEntries(felder);
  };
}

/**
 * A record. Without a field of `muss` it is beyond use; a field of `kann` goes when it is. Fields named in
 * neither stay as they are.
 */
export function satz<T extends object>(muss: Felder<T>, kann: Felder<T> = {}): Leser<T> {
  const felder = Object.entries<Leser<unknown> | undefined>({ ...kann, ...muss });
  return (wert, verloren) => {
    if (!istDatensatz(wert)) return undefined;
    const neu = { ...wert };
    for (const [feld, lesen] of felder) {
      const gelesen = lesen?.(wert[feld], verloren);
      if (gelesen !== undefined) neu[feld] = gelesen;
      else if (feld in muss) return undefined;
      else delete neu[feld];
    }
    return neu as T;
  };
}
