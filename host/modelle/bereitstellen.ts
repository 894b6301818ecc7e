import type { Fortschritt, Wunsch } from '../../src/lib/arbeit.ts';
import type { Holergebnis } from '../../src/lib/modellbestand/holergebnis.ts';
import { modellOrdner, readSettings } from '../einstellungen/einstellungen.ts';
import type { Benutzerordner } from '../schale/schale.ts';
import { schonDa } from './bestand.ts';
import { BASIS, holen } from './modelleholen.ts';

/**
 * Sees to it that a model lies in the user's model folder, as far as the settings allow. `darf` is asked before
 * anything is downloaded.
 */
export async function modellBereitstellen(
  ordner: Benutzerordner,
  modell: string,
  wunsch: Wunsch<Fortschritt>,
  darf: () => Promise<boolean>,
): Promise<Holergebnis> {
  const ziel = await modellOrdner(ordner);
  if (await schonDa(ziel, modell)) return { ok: true, geholt: 0, schonDa: true };
  if ((await readSettings(ordner)).modelleAusDemNetz === false)
    return {
      ok: false,
      geholt: 0,
      grund: `„${modell}" liegt nicht im Modellordner, und „Fehlende Modelle aus dem Netz holen" ist ausgeschaltet (Einstellungen → Leistung).`,
    };
  if (!(await darf()))
    return {
      ok: false,
      geholt: 0,
      abgelehnt: true,
      grund: `„${modell}" ist nur für nicht gewerbliche Zwecke frei und wurde deshalb nicht geholt. Nach einem Neustart fragt Velmo noch einmal.`,
    };
  return holen(ziel, modell, wunsch, { basis: process.env.VELMO_MODELLSERVER || BASIS });
}
