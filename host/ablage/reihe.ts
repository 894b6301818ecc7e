import { resolve } from 'node:path';

const enden = new Map<string, Promise<unknown>>();

/** Runs work on files one after another, in the order of the requests; work on other files runs beside it. */
export function nacheinander<T>(pfade: string | string[], arbeit: () => Promise<T>): Promise<T> {
  const schluessel = [pfade].flat().map((pfad) => resolve(pfad));
  const davor = schluessel.map((pfad) => enden.get(pfad));
  const lauf = Promise.allSettled(davor).then(arbeit);
  const ende = lauf
    .catch(() => {})
    .then(() => {
      for (const pfad of schluessel) if (enden.get(pfad) === ende) enden.delete(pfad);
    });
  for (const pfad of schluessel) enden.set(pfad, ende);
  return lauf;
}

/** Waits for all work on files that has begun or stands in line. */
export async function laufendeAbwarten(): Promise<void> {
  await Promise.all(enden.values());
}
