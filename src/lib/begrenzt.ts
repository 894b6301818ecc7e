/** A number held between two limits. */
export const begrenzt = (wert: number, von: number, bis: number): number =>
  Math.min(bis, Math.max(von, wert));
