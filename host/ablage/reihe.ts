import { resolve } from 'node:path';

const enden = new Map<string, Promise<unknown>>();

/** Runs work on a file one after another, in the order of the requests; work on other files runs beside it. */
export function nacheinander<T>(pfad: string, arbeit: () => Promise<T>): Promise<T> {
  const datei = resolve(pfad);
  const lauf = (enden.get(datei) ?? Promise.resolve()).then(arbeit);
  const ende = lauf
    .catch(() => {})
    .then(() => {
      if (enden.get(datei) === ende) enden.delete(datei);
    });
  enden.set(datei, ende);
  return lauf;
}

/** Waits for all work on files that has begun or stands in line. */
export async function laufendeAbwarten(): Promise<void> {
  await Promise.all(enden.values());
}
