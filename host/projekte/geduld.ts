import { resolve } from 'node:path';
import { befristet } from '../auftraege/befristet.ts';

/** So soon the user reads that a drive doesn't answer. One that wakes up, or has an export to write, mostly needs less. */
const GEDULD_MS = 8000;
/** A slow one may take so long for each megabyte. */
const JE_MEGABYTE_MS = 1000;
/** One that has needed longer before gets twice that, but no more than this. */
const HOECHSTENS_MS = 20_000;

const WORTE =
  'Das Laufwerk antwortet nicht. Vielleicht schläft es nur, dann hilft ein neuer Versuch. Sonst speichere an einem anderen Ort.';

/** Files whose drive still has a write to answer. */
const offen = new Set<string>();
/** Milliseconds that the last write to a file took. */
const zuletzt = new Map<string, number>();

/** Fails while a write to this file hangs: nothing else may come in between, and each try would hold another thread. */
export function wennFrei(pfad: string): void {
  if (offen.has(resolve(pfad))) throw new Error(WORTE);
}

/**
 * Writes a file of so many bytes, and fails when its drive doesn't answer soon, so that all that waits can go on. No write
 * can be called back: it ends when the drive answers, and hears from `istSpaet` that nobody waits for it.
 */
export async function mitGeduld<T>(
  pfad: string,
  bytes: number,
  schreiben: (istSpaet: () => boolean) => Promise<T>,
): Promise<T> {
  wennFrei(pfad);
  const datei = resolve(pfad);
  const wieZuletzt = Math.min(HOECHSTENS_MS, 2 * (zuletzt.get(datei) ?? 0));
  const frist = Math.max(GEDULD_MS + (bytes / 2 ** 20) * JE_MEGABYTE_MS, wieZuletzt);
  const beginn = performance.now();
  let spaet = false;
  offen.add(datei);
  const lauf = schreiben(() => spaet).finally(() => {
    offen.delete(datei);
    zuletzt.set(datei, performance.now() - beginn);
  });
  try {
    return await befristet(lauf, frist, WORTE);
  } finally {
    spaet = true;
  }
}
