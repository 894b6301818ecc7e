import { velmo } from '../bruecke/zugang.ts';
import { Abgebrochen } from '../lib/abbruch.ts';
import type { Wunsch } from '../lib/arbeit.ts';
import type { Rechenargumente, Rechenart, Rechenwert } from '../lib/rechnen/tabelle.ts';

/**
 * Has model work done away from this page. Fails with a German sentence, and with `Abgebrochen` only when the caller
 * has cancelled it: a crash is news for the user.
 */
export async function rechnenLassen<A extends Rechenart, X extends Rechenargumente<A>>(
  art: A,
  args: X,
  { signal, melden }: Wunsch = {},
): Promise<Rechenwert<A, X>> {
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
    else melden?.(stand);
  });
  signal?.addEventListener('abort', abbrechen);
  try {
    const ergebnis = await rechne(art, args, id);
    if (signal?.aborted) throw new Abgebrochen();
    if (ergebnis.ok) return ergebnis.wert as Rechenwert<A, X>;
    throw new Error(ergebnis.fehler || 'Die Analyse ist fehlgeschlagen.');
  } finally {
    abmelden();
    signal?.removeEventListener('abort', abbrechen);
  }
}
