import { fehlerworte } from '../fehlerworte.ts';

/** How work under a deadline ended. */
export interface Fristergebnis<T> {
  wert: T | null;
  abgelaufen: boolean;
  ms: number;
  fehler: string | null;
}

/**
 * Runs work for at most so many milliseconds; 0 means no limit. When they are over, `absagen` is called, and what the
 * work still brings is dropped. Never fails.
 */
export async function mitFrist<T>(
  aufgabe: (istAbgelaufen: () => boolean) => T | Promise<T>,
  fristMs: number,
  absagen?: () => unknown,
): Promise<Fristergebnis<T>> {
  const anfang = performance.now();
  let abgelaufen = false;
  let frist: ReturnType<typeof setTimeout> | undefined;
  const ablauf = new Promise<null>((fertig) => {
    if (!(fristMs > 0)) return;
    frist = setTimeout(() => {
      abgelaufen = true;
      fertig(null);
    }, fristMs);
  });
  const ende = (wert: T | null, fehler: string | null) => ({
    wert,
    abgelaufen,
    ms: performance.now() - anfang,
    fehler,
  });
  try {
    const wert = await Promise.race([(async () => aufgabe(() => abgelaufen))(), ablauf]);
    if (abgelaufen) await Promise.resolve(absagen?.()).catch(() => {});
    return ende(abgelaufen ? null : wert, null);
  } catch (fehler) {
    return ende(null, abgelaufen ? null : fehlerworte(fehler));
  } finally {
    clearTimeout(frist);
  }
}
