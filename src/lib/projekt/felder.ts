/** Writes the given fields into a record; a field given as undefined is taken out of it. */
export function felderSetzen<T extends object>(ziel: T, felder: Partial<T>): void {
  for (const feld of Object.keys(felder) as (keyof T)[]) {
    const wert = felder[feld];
    if (wert === undefined) delete ziel[feld];
    else ziel[feld] = wert;
  }
}
