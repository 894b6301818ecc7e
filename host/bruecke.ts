import {
  type Aboname,
  type Anfragename,
  type Antwort,
  type Argumente,
  type Notizname,
  TABELLE,
} from '../src/bruecke/tabelle.ts';
import type { Fenster } from './schale/schale.ts';

/** Outside values arrive unchecked, whatever the table promises: every handler checks them itself. */
type Ungeprueft<A extends unknown[]> = { [I in keyof A]?: unknown };

/** Handlers by the request that they answer. */
export type Antworten = {
  [M in Anfragename]: (
    von: Fenster,
    ...argumente: Ungeprueft<Argumente<M>>
  ) => Antwort<M> | Promise<Antwort<M>>;
};
/** Handlers by the notice that they act on. */
export type Notizen = {
  [M in Notizname]: (von: Fenster, ...argumente: Ungeprueft<Argumente<M>>) => void;
};

/** Pushes an event of the table to a window. */
export function melden<M extends Aboname>(an: Fenster | null, mitglied: M, ...daten: Argumente<M>): void {
  an?.senden(TABELLE[mitglied].kanal, ...daten);
}
