/** Fails with these words when a promise takes longer. Nothing may wait for another program without an end. */
export function befristet<T>(was: Promise<T>, ms: number, worte: string): Promise<T> {
  return new Promise((fertig, fehler) => {
    const frist = setTimeout(() => fehler(new Error(worte)), ms);
    was.then(fertig, fehler).finally(() => clearTimeout(frist));
  });
}
