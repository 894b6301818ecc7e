import { velmo } from '../bruecke/zugang.ts';
import { Abgebrochen } from '../lib/abbruch.ts';
import type { Rechenfortschritt } from '../lib/rechenauftrag.ts';

/** What somebody who waits for a job may bring: an ear for its progress and a way to cancel it. */
export interface Rechenwunsch {
  melde?: (stand: Rechenfortschritt) => void;
  signal?: AbortSignal;
}

/**
 * Has model work done away from this page. Fails with a German sentence, and with `Abgebrochen` only when the caller
 * has cancelled it: a crash is news for the user.
 */
export async function rechnenLassen<T>(
  art: string,
  args: Record<string, unknown>,
  { melde, signal }: Rechenwunsch = {},
): Promise<T> {
  if (!velmo) throw new Error('Hier lässt sich nichts berechnen: Velmo selbst läuft nicht.');
  if (signal?.aborted) throw new Abgebrochen();
  const { rechne, rechnerAbbrechen, aufRechenfortschritt } = velmo;
  // Chosen here, so that a cancel finds the job however early it comes.
  const id = crypto.randomUUID();
  const abbrechen = () => void rechnerAbbrechen(id).catch(() => {});
  const abmelden = aufRechenfortschritt((wessen, stand) => {
    if (wessen !== id) return;
    // Long arguments travel on a way of their own, and the cancel may have been there before them.
    if (signal?.aborted) abbrechen();
    else melde?.(stand);
  });
  signal?.addEventListener('abort', abbrechen);
  try {
    const ergebnis = await rechne(art, args, id);
    if (signal?.aborted) throw new Abgebrochen();
    if (ergebnis.ok) return ergebnis.wert as T;
    throw new Error(ergebnis.fehler || 'Die Analyse ist fehlgeschlagen.');
  } finally {
    abmelden();
    signal?.removeEventListener('abort', abbrechen);
  }
}
