import { fehlerworte } from '../lib/fehlerworte.ts';

/** How the library says that there was no room; its words come from several systems. */
const OHNE_PLATZ = /bad_alloc|out of memory|memory allocation|allocation failed|allocate memory/i;

/** What the user reads when a model fails. Its own words are English and meant for its makers. */
export function fehlersatz(name: string, was: string, fehler: unknown): string {
  const worte = fehlerworte(fehler);
  return OHNE_PLATZ.test(worte)
    ? `Für das ${name} ist zu wenig Arbeitsspeicher frei. Schließ andere Programme und versuch es noch einmal.`
    : `Das ${name} ${was}. (${worte.trim().slice(0, 200)})`;
}
