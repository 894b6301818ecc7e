import type { Wunsch } from '../../src/lib/arbeit.ts';
import type { Holergebnis } from '../../src/lib/modellbestand/holergebnis.ts';
import type { Werk } from '../../src/lib/rechnen/tabelle.ts';
import { modellOrdner, readSettings } from '../einstellungen/einstellungen.ts';
import type { Benutzerordner } from '../schale/schale.ts';
import { schonDa } from './bestand.ts';
import { holen, MODELLSERVER } from './modelleholen.ts';

/**
 * Sees to it that a model lies in the user's model folder, as far as the settings allow. `darf` is asked before
 * anything is downloaded. What only the graphics card lacks is no failure: the processor computes then.
 */
export async function modellBereitstellen(
  ordner: Benutzerordner,
  modell: string,
  werk: Werk,
  wunsch: Wunsch,
  darf: () => Promise<boolean>,
): Promise<Holergebnis> {
  const ziel = await modellOrdner(ordner);
  if (await schonDa(ziel, modell, werk)) return { ok: true, geholt: 0, schonDa: true };
  const prozessorKann = await schonDa(ziel, modell);
  const holenWennErlaubt = async (): Promise<Holergebnis> => {
    if ((await readSettings(ordner)).modelleAusDemNetz === false)
      return {
        ok: false,
        geholt: 0,
        grund: `„${modell}" liegt nicht im Modellordner, und „Fehlende Modelle aus dem Netz holen" ist ausgeschaltet (Einstellungen → Leistung).`,
      };
    // Whoever has the model has agreed.
    if (!prozessorKann && !(await darf()))
      return {
        ok: false,
        geholt: 0,
        abgelehnt: true,
        grund: `„${modell}" ist nur für nicht gewerbliche Zwecke frei und wurde deshalb nicht geholt. Nach einem Neustart fragt Velmo noch einmal.`,
      };
    return holen(ziel, modell, werk, wunsch, { basis: process.env.VELMO_MODELLSERVER || MODELLSERVER });
  };
  const ergebnis = await holenWennErlaubt();
  return prozessorKann ? { ok: true, geholt: ergebnis.geholt } : ergebnis;
}
