import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { DATEIEN, istModell } from '../../src/lib/modellbestand/dateien.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import { ordnerGroesse } from '../dateien/ordnergroesse.ts';

/** Whether a file of a model is there; an empty one is as good as none. */
export const dateiDa = async (pfad: string): Promise<boolean> => ((await nachsehen(pfad))?.size ?? 0) > 0;

/** Whether every file of a model lies in the model folder. What can't be looked up counts as missing. */
export async function schonDa(ordner: string, modell: string): Promise<boolean> {
  if (!ordner || !istModell(modell)) return false;
  const da = DATEIEN[modell].map((datei) => dateiDa(join(ordner, modell, datei)).catch(() => false));
  return (await Promise.all(da)).every(Boolean);
}

/** The models in a folder: one sub-folder each, sometimes inside one that names its maker. */
export async function modelleZaehlen(
  ordner: string,
  vorsatz = '',
): Promise<{ name: string; bytes: number }[]> {
  const eintraege = await readdir(ordner, { withFileTypes: true }).catch(() => []);
  const funde = await Promise.all(
    eintraege
      .filter((eintrag) => eintrag.isDirectory())
      .map(async (eintrag) => {
        const pfad = join(ordner, eintrag.name);
        const name = vorsatz + eintrag.name;
        if ((await nachsehen(join(pfad, 'config.json')))?.isFile())
          return [{ name, bytes: await ordnerGroesse(pfad, { tief: true }) }];
        return vorsatz ? [] : modelleZaehlen(pfad, `${name}/`);
      }),
  );
  return funde.flat();
}
