import { feldnamen } from '../datensatz.ts';

/** A record of those fields that are there. */
export function nurVorhandene<T extends object>(felder: T): Partial<T> {
  const neu: Partial<T> = {};
  felderSetzen(neu, felder);
  return neu;
}

/** Writes the given fields into a record; a field given as undefined is taken out of it. */
export function felderSetzen<T extends object>(ziel: T, felder: Partial<T>): void {
  for (const feld of feldnamen(felder)) {
    const wert = felder[feld];
    if (wert === undefined) delete ziel[feld];
    else ziel[feld] = wert;
  }
}
