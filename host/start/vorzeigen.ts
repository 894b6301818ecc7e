import { befristet } from '../auftraege/befristet.ts';
import type { Fenster, Schale } from '../schale/schale.ts';
import { beenden } from './ende.ts';

/** How long the user has to wait again after choosing to. */
const NOCHMAL_MS = 15_000;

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
  const antwort = await schale
    .melden({
      art: 'warnung',
      titel: 'Velmo',
      text: 'Das Fenster von Velmo antwortet nicht.',
      detail: 'Warte noch einen Moment, oder beende Velmo. Ungespeicherte Änderungen gehen dabei verloren.',
      knoepfe: ['Warten', 'Beenden'],
      vorgabe: 0,
      abbruch: 0,
    })
    .finally(() => {
      fragt = false;
    });
  if (antwort === 1) await beenden(schale);
  else if (!da) await vorzeigen(schale, fenster, NOCHMAL_MS);
}
