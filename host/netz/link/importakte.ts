import { createHash } from 'node:crypto';
import { join } from 'node:path';
import { istDatensatz } from '../../../src/lib/datensatz.ts';
import type { Linkart, Linkimporteintrag, Plattform } from '../../../src/lib/link/typen.ts';
import { jsonDatei } from '../../ablage/jsondatei.ts';
import { vermutlichDa } from '../../dateien/nachsehen.ts';
import type { Benutzerordner } from '../../schale/schale.ts';

/** What is to be fetched, as far as it is known. */
export interface Quelle {
  url: string;
  art: Linkart;
  plattform: Plattform;
  /** Number of the film on its platform; empty while it isn't known. */
  id: string;
}

/** Tells sources apart: by their number on a platform, else by their address. */
export function quellKennung({ url, art, plattform, id }: Quelle): string {
  const basis = plattform !== 'andere' && id ? `p:${plattform}/${id}` : `u:${url}`;
  return createHash('md5').update(`${basis}|${art}`).digest('hex').slice(0, 16);
}

const istEintrag = (wert: unknown): wert is Linkimporteintrag =>
  istDatensatz(wert) && typeof wert.kennung === 'string' && typeof wert.ziel === 'string' && wert.ziel !== '';

/** What was fetched so far, so that nothing is fetched twice. */
export function importakte({ daten }: Benutzerordner) {
  const datei = jsonDatei<{ eintraege: Linkimporteintrag[] }>(
    join(daten, 'linkimporte.json'),
    (roh) =>
      istDatensatz(roh)
        ? { ...roh, eintraege: Array.isArray(roh.eintraege) ? roh.eintraege.filter(istEintrag) : [] }
        : undefined,
    () => ({ eintraege: [] }),
    1,
  );
  return {
    liste: async () => (await datei.lesen()).eintraege,

    /** An earlier import of the same source whose file is still there. */
    async schonDa(quelle: Quelle): Promise<Linkimporteintrag | null> {
      const { eintraege } = await datei.lesen();
      for (const kennung of new Set([quellKennung(quelle), quellKennung({ ...quelle, id: '' })])) {
        const eintrag = eintraege.find((einer) => einer.kennung === kennung);
        if (eintrag && (await vermutlichDa(eintrag.ziel))) return eintrag;
      }
      return null;
    },

    /** Adds an import in place of an earlier one of the same source. */
    aufnehmen: (eintrag: Linkimporteintrag) =>
      datei.aendern((alt) => ({
        ...alt,
        eintraege: [...alt.eintraege.filter(({ kennung }) => kennung !== eintrag.kennung), eintrag],
      })),
  };
}
