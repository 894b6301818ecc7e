import { velmo } from '../../bruecke/zugang.ts';
import { aeBegleit, aeName } from '../../lib/aftereffects/begleit.ts';
import { aeNutzlast } from '../../lib/aftereffects/nutzlast.ts';
import { aePruefung } from '../../lib/aftereffects/pruefung.ts';
import type { AeInstallation } from '../../lib/aftereffects/typen.ts';
import { aeSchritte } from '../../lib/aftereffects/worte.ts';
import { aeCodecArgs } from '../../lib/export/prores.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';

/** What a search for After Effects has found, on which system. */
export interface AeFassungen {
  liste: AeInstallation[];
  platt: string;
  fehler?: string;
}

/** Looks for After Effects on this computer; a failure is a search that found none. */
export async function aeFassungen(): Promise<AeFassungen> {
  if (!velmo)
    return {
      liste: [],
      platt: 'unbekannt',
      fehler: 'Diese Fassung von Velmo kennt die Brücke nicht.',
    };
  try {
    const { liste, platt, ...antwort } = await velmo.aeErkennen();
    return { liste, platt, ...(!antwort.ok && { fehler: antwort.fehler }) };
  } catch (fehler) {
    return { liste: [], platt: 'unbekannt', fehler: fehlerworte(fehler) };
  }
}

/** All that the hand-over consists of, for scripts outside the editor. */
export const aeModul = {
  aeBegleit,
  aeCodecArgs,
  aeFassungen,
  aeName,
  aePruefung,
  aeSchritte,
  /** As a script hands it to `startExport`. */
  aeNutzlast(...wie: Parameters<typeof aeNutzlast>) {
    const { projekt, output } = aeNutzlast(...wie);
    return { ...projekt, output };
  },
};
