/*
 * Serves two ways to get an update, 'gh' and 'cloud', with one shared onlineupdates object. Only
 * the check takes an address from the window; loading, cancelling and applying name just the way,
 * so what they work on comes from that shared object.
 */
import type { Netzweg } from '../../src/lib/updates/netzstand.ts';
import { type Antworten, melden } from '../bruecke.ts';
import { alsText } from '../eingang.ts';
import { alsErgebnis } from '../hub/antwort.ts';
import type { Programm } from '../programm.ts';
import type { Fenster } from '../schale/schale.ts';
import { onlineupdates } from '../updates/online.ts';

/** New versions from the net. */
export function netzupdateAnfragen(programm: Programm): Partial<Antworten> {
  const updates = onlineupdates(programm);

  // Each way has its own channel for download progress, so a window can show both side by side.
  // Applying uses one channel for both.
  const laden = (weg: Netzweg, von: Fenster, abo: 'onGhFortschritt' | 'onCloudFortschritt') =>
    alsErgebnis(() => updates.laden(weg, (stand) => melden(von, abo, stand)));

  const abbrechen = (weg: Netzweg) => {
    updates.abbrechen(weg);
    return true;
  };

  const einspielen = (weg: Netzweg, von: Fenster) =>
    alsErgebnis(() =>
      updates.einspielen(weg, (text, prozent) => melden(von, 'onUpdateFortschritt', { text, prozent })),
    );

  return {
    ghPruefen: (_von, repository) => alsErgebnis(() => updates.pruefen(alsText(repository).trim())),
    ghLaden: (von) => laden('gh', von, 'onGhFortschritt'),
    ghAbbrechen: () => abbrechen('gh'),
    ghEinspielen: (von) => einspielen('gh', von),

    cloudPruefen: (_von, adresse) => alsErgebnis(() => updates.manifestPruefen(alsText(adresse).trim())),
    cloudLaden: (von) => laden('cloud', von, 'onCloudFortschritt'),
    cloudAbbrechen: () => abbrechen('cloud'),
    cloudEinspielen: (von) => einspielen('cloud', von),
  };
}
