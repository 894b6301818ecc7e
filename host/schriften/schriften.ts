import { join } from 'node:path';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import type { Schriftenstand } from '../../src/lib/schriften/typen.ts';
import { jsonDatei } from '../ablage/jsondatei.ts';
import { liegtIn } from '../dateien/liegtin.ts';
import { nachsehen } from '../dateien/nachsehen.ts';
import type { Benutzerordner } from '../schale/schale.ts';
import { buendeln, sammeln } from './sammeln.ts';

interface Ordnerliste {
  ordner: string[];
}

/** The folders of font files that the user pointed the program at, and what lies in them. */
export function schriften({ daten }: Benutzerordner) {
  const datei = jsonDatei<Ordnerliste>(
    join(daten, 'schriften.json'),
    (roh) =>
      istDatensatz(roh)
        ? {
            ...roh,
            ordner: Array.isArray(roh.ordner) ? roh.ordner.filter((pfad) => typeof pfad === 'string') : [],
          }
        : undefined,
    () => ({ ordner: [] }),
    2,
  );

  const aendern = (aendere: (ordner: string[]) => string[]) =>
    datei.aendern((alt) => ({ ...alt, ordner: aendere(alt.ordner) }));

  return {
    /** Reads all folders anew. One that was moved away counts nothing and stays remembered. */
    durchsehen: async (): Promise<Schriftenstand> => {
      const gelesen = await Promise.all(
        (await datei.lesen()).ordner.map(async (pfad) => {
          const da = (await nachsehen(pfad).catch(() => null))?.isDirectory() ?? false;
          return { pfad, da, dateien: da ? await sammeln(pfad) : [] };
        }),
      );
      const dateien = gelesen.flatMap((ordner) => ordner.dateien);
      return {
        ordner: gelesen.map(({ pfad, da, dateien: eigene }) => ({ pfad, da, anzahl: eigene.length })),
        familien: buendeln(dateien),
        anzahl: dateien.length,
      };
    },
    /** Remembers a folder in place of those inside it. */
    ordnerHinzu: (neu: string) =>
      aendern((ordner) =>
        ordner.some((alter) => liegtIn(neu, alter))
          ? ordner
          : [...ordner.filter((alter) => !liegtIn(alter, neu)), neu],
      ),
    ordnerWeg: (weg: string) => aendern((ordner) => ordner.filter((alter) => alter !== weg)),
  };
}
