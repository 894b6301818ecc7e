import { fehlerworte } from '../../src/lib/fehlerworte.ts';
import type { Einspielergebnis } from '../../src/lib/updates/typen.ts';
import type { Schale } from '../schale/schale.ts';
import { spieleEin } from './einspielen.ts';
import { type Geladen, unveraendert } from './paket.ts';

let vorgemerkt: Geladen | null = null;

/** Lets the program apply a package when it ends. */
export const vormerken = (paket: Geladen): void => {
  vorgemerkt = paket;
};

/** Applies an update at the user's wish. None that waits for the end of the program may come over it. */
export async function jetztEinspielen(...was: Parameters<typeof spieleEin>): Promise<Einspielergebnis> {
  const ergebnis = await spieleEin(...was);
  vorgemerkt = null;
  return ergebnis;
}

/** Applies the package that waits for the end of the program. A failure leaves everything as it was. */
export async function vorgemerktesEinspielen(schale: Schale): Promise<void> {
  if (!vorgemerkt) return;
  // The program ends already, and has asked what there was to ask.
  const programm = { schale, darfEinspielen: async () => true, weichen: async () => {} };
  try {
    await unveraendert(vorgemerkt);
    await spieleEin(programm, vorgemerkt.pfad, () => {});
  } catch (fehler) {
    console.error(`[Update] ${fehlerworte(fehler)}`);
  }
}
