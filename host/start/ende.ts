import { laufendeAbwarten } from '../ablage/reihe.ts';
import { auftraegeBeenden } from '../auftraege/auftrag.ts';
import { bautenAbwarten } from '../medien/cache.ts';
import { laeufeBeenden } from '../medien/lauf.ts';
import type { Schale } from '../schale/schale.ts';
import { startbefehl } from '../updates/installation.ts';

/** Longest wait for files that are still being written. */
const HOECHSTENS_MS = 5000;

/** The first way out counts: closing the windows on it would look like another one. */
let endet = false;
export const amEnde = (): boolean => endet;

/** Stops background work and lets running writes finish, so that no half-written file stays behind. */
async function abschliessen(): Promise<void> {
  const auftraege = auftraegeBeenden();
  laeufeBeenden();
  const frist = new Promise((fertig) => setTimeout(fertig, HOECHSTENS_MS));
  await Promise.race([Promise.all([auftraege, laufendeAbwarten(), bautenAbwarten()]), frist]);
}

async function gehen(weg: () => Promise<void>, vorher?: () => Promise<void>): Promise<void> {
  if (endet) return;
  endet = true;
  await vorher?.();
  await abschliessen();
  await weg();
}

/** Ends the program; `vorher` has all the time that it needs. */
export const beenden = (schale: Schale, vorher?: () => Promise<void>): Promise<void> =>
  gehen(() => schale.beenden(0), vorher);

/** Ends the program and starts it anew, as it lies on the disk then. */
export const neuStarten = (schale: Schale): Promise<void> => gehen(() => schale.neuStarten(...startbefehl()));

/** Ends the program in order also when the system or a terminal tells it to go; `vorher` saves what is open. */
export function aufSignaleEnden(schale: Schale, vorher: () => Promise<void>): void {
  // A terminal and `npm start` both pass Ctrl+C on; the second one must not cut the end short.
  let gerufen = false;
  for (const zeichen of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const)
    process.on(zeichen, () => {
      if (!gerufen) void vorher().then(() => beenden(schale));
      gerufen = true;
    });
}
