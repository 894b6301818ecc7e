/** What a caught value says in its own words. */
export const fehlerworte = (fehler: unknown): string =>
  fehler instanceof Error ? fehler.message : String(fehler);

/** More than any sentence of our own, all of which say what to do at their end; those of outside programs may go on for pages. */
const HOECHSTENS = 300;

/** The same as a part of a sentence: without its last full stop, and never cut within a word. */
export function grundworte(fehler: unknown): string {
  const worte = fehlerworte(fehler).trim();
  if (worte.length <= HOECHSTENS) return worte.replace(/\.$/, '');
  const ende = worte.lastIndexOf(' ', HOECHSTENS);
  return `${worte.slice(0, ende > 0 ? ende : HOECHSTENS)}…`;
}
