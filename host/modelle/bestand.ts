import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { fileUrl } from '../../src/lib/medien/adresse.ts';
import { dateienVon, type Modellbestand, type Modellfund } from '../../src/lib/modellbestand/bestand.ts';
import { dateienFuer, istModell } from '../../src/lib/modellbestand/dateien.ts';
import type { Werk } from '../../src/lib/rechnen/tabelle.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { ordnerGroesse } from '../dateien/ordnergroesse.ts';

/** Whether a file of a model is there; an empty one is as good as none. */
export const dateiDa = async (pfad: string): Promise<boolean> => ((await nachsehen(pfad))?.size ?? 0) > 0;

/**
 * Whether all that a model needs to compute there lies in the model folder. What can't be looked up counts as missing.
 */
export async function schonDa(ordner: string, modell: string, werk: Werk = 'wasm'): Promise<boolean> {
  return ordner !== '' && istModell(modell) && alleDa(join(ordner, modell), dateienFuer(modell, werk));
}

async function alleDa(ordner: string, dateien: readonly string[]): Promise<boolean> {
  const da = dateien.map((datei) => dateiDa(join(ordner, datei)).catch(() => false));
  return (await Promise.all(da)).every(Boolean);
}

/** Address of a folder for pages, with one slash at its end. */
export const ordnerAdresse = (ordner: string): string => `${fileUrl(ordner).replace(/\/+$/, '')}/`;

/** What lies in the model folder. */
export async function modellbestand(ordner: string): Promise<Modellbestand> {
  // Asked first, so that a drive that sleeps holds up one look-up, not hundreds.
  const da = (await nachsehen(ordner).catch(() => null))?.isDirectory() ?? false;
  return {
    ordner,
    da,
    url: ordnerAdresse(ordner),
    modelle: da ? await modelleZaehlen(ordner) : [],
    bytes: da ? await ordnerGroesse(ordner, { tief: true }) : 0,
  };
}

/** The models in a folder: one sub-folder each, sometimes inside one that names its maker. */
export async function modelleZaehlen(ordner: string, vorsatz = ''): Promise<Modellfund[]> {
  const eintraege = await readdir(ordner, { withFileTypes: true }).catch(() => []);
  const funde = await Promise.all(
    eintraege
      .filter((eintrag) => eintrag.isDirectory())
      .map(async (eintrag) => {
        const pfad = join(ordner, eintrag.name);
        const name = vorsatz + eintrag.name;
        if ((await nachsehen(join(pfad, 'config.json')))?.isFile())
          return [
            {
              name,
              bytes: await ordnerGroesse(pfad, { tief: true }),
              ganz: await alleDa(pfad, dateienVon(name)),
            },
          ];
        return vorsatz ? [] : modelleZaehlen(pfad, `${name}/`);
      }),
  );
  return funde.flat();
}
