import { befristet } from '../auftraege/befristet.ts';
import type { Fenster, Meldung, Schale } from '../schale/schale.ts';
import { beenden } from './ende.ts';

/** How long the user has to wait again after choosing to. */
const NOCHMAL_MS = 15_000;

const NACHFRAGE: Meldung = {
  art: 'warnung',
  titel: 'Velmo',
  text: 'Das Fenster von Velmo antwortet nicht.',
  detail: 'Warte noch einen Moment, oder beende Velmo. Ungespeicherte Änderungen gehen dabei verloren.',
  knoepfe: ['Warten', 'Beenden'],
  vorgabe: 0,
  abbruch: 0,
};

let fragt = false;

/**
 * Brings a window to the front. One that doesn't come, or whose page hangs, can't even be closed: the user then gets
 * a way to end the program.
 */
export async function vorzeigen(schale: Schale, fenster: Fenster, geduld: number): Promise<void> {
  const da = await befristet(fenster.zeigen(), geduld, '').then(
    () => true,
    () => false,
  );
  if ((da && !fenster.haengt) || !fenster.steht || fragt) return;
  fragt = true;
  // A question about a window that has gone would keep the program from ending.
  const weg = new AbortController();
  const abmelden = fenster.auf('geschlossen', () => weg.abort());
  const antwort = await schale.melden(NACHFRAGE, undefined, weg.signal).finally(() => {
    abmelden();
    fragt = false;
  });
  if (antwort === 1) await beenden(schale);
  else if (!da && fenster.steht) await vorzeigen(schale, fenster, NOCHMAL_MS);
}
