/** Somebody has waited long enough; another time it may well go. */
export class Fristfehler extends Error {}

/** Fails with these words when a promise takes longer. Nothing may wait for another program without an end. */
export function befristet<T>(was: Promise<T>, ms: number, worte: string): Promise<T> {
  return new Promise((fertig, fehler) => {
    const frist = setTimeout(() => fehler(new Fristfehler(worte)), ms);
    was.then(fertig, fehler).finally(() => clearTimeout(frist));
  });
}
