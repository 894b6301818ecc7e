import { readdir, stat } from 'node:fs/promises';
import { platform } from 'node:os';
import { join } from 'node:path';
import { fileUrl } from '../../src/lib/medien/adresse.ts';
import { UEBERGAENGE } from '../../src/lib/uebergaenge/tabelle.ts';
import { ordnerGroesse } from '../dateien/ordnergroesse.ts';
import { modellOrdner } from '../einstellungen/einstellungen.ts';
import { anzeige, status, version } from '../fassung.ts';
import type { Antworten } from '../hub/hub.ts';
import { FFMPEG } from '../medien/programme.ts';
import type { Programm } from '../start/programm.ts';

/** Facts about the program, its restart and its model folder. */
export function programmAnfragen({ schale, neuStarten }: Programm): Partial<Antworten> {
  return {
    info: (von) => ({
      version: version(),
      status: status(),
      anzeige: anzeige(),
      ffmpeg: FFMPEG,
      platform: platform(),
      rahmenlos: von.rahmenlos,
    }),

    winIsMaximized: (von) => von.istMaximiert(),

    transitions: () => UEBERGAENGE.map(({ type }) => type),

    appNeustart: () => neuStarten(),

    modelleInfo: async () => {
      const ordner = await modellOrdner(schale.ordner);
      return {
        ordner,
        url: `${fileUrl(ordner).replace(/\/+$/, '')}/`,
        modelle: await modelleFinden(ordner),
        bytes: await ordnerGroesse(ordner, { tief: true }),
      };
    },

    modelleOeffnen: async () => {
      const ordner = await modellOrdner(schale.ordner);
      await schale.ordnerZeigen(ordner);
      return ordner;
    },
  };
}

/** The folder holds one sub-folder per model, sometimes inside one that names its maker. */
async function modelleFinden(ordner: string, vorsatz = ''): Promise<{ name: string; bytes: number }[]> {
  const unterordner = (await readdir(ordner, { withFileTypes: true }).catch(() => [])).filter((e) =>
    e.isDirectory(),
  );
  const funde = await Promise.all(
    unterordner.map(async (eintrag) => {
      const pfad = join(ordner, eintrag.name);
      const name = vorsatz + eintrag.name;
      const istModell = await stat(join(pfad, 'config.json')).catch(() => null);
      if (istModell) return [{ name, bytes: await ordnerGroesse(pfad, { tief: true }) }];
      return vorsatz ? [] : modelleFinden(pfad, `${name}/`);
    }),
  );
  return funde.flat();
}
