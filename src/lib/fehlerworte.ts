/** What a caught value says in its own words. */
export const fehlerworte = (fehler: unknown): string =>
  fehler instanceof Error ? fehler.message : String(fehler);
