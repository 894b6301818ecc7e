import { join } from 'node:path';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import type { Vorlageneintrag } from '../../src/lib/einstellungen/typen.ts';
import { jsonDatei } from '../ablage/jsondatei.ts';
import type { Benutzerordner } from '../schale/schale.ts';

const HOECHSTENS = 200;
const NAME_LAENGE = 60;

/** The user's own presets that all projects share, by the file that holds them. */
const VORLAGENDATEIEN = {
  eigenfilter: 'eigene-filter.json',
  textvorlage: 'eigene-textvorlagen.json',
} as const;

const istEintrag = (wert: unknown): wert is Vorlageneintrag =>
  istDatensatz(wert) && typeof wert.id === 'string' && wert.id !== '';

/** One list of own presets, newest first. */
export function vorlagenliste(ordner: Benutzerordner, art: keyof typeof VORLAGENDATEIEN) {
  const datei = jsonDatei<Vorlageneintrag[]>(
    join(ordner.daten, VORLAGENDATEIEN[art]),
    // One that is no record would keep all others from being changed.
    (roh) => (Array.isArray(roh) ? (roh.filter(istDatensatz) as unknown as Vorlageneintrag[]) : undefined),
    () => [],
    1,
  );
  return {
    lesen: datei.lesen,
    speichern: (eintrag: unknown) =>
      istEintrag(eintrag)
        ? datei.aendern((liste) =>
            [eintrag, ...liste.filter((anderer) => anderer.id !== eintrag.id)].slice(0, HOECHSTENS),
          )
        : datei.lesen(),
    loeschen: (id: string) => datei.aendern((liste) => liste.filter((eintrag) => eintrag.id !== id)),
    umbenennen: (id: string, name: string) =>
      datei.aendern((liste) =>
        liste.map((eintrag) =>
          eintrag.id === id ? { ...eintrag, name: name.slice(0, NAME_LAENGE) } : eintrag,
        ),
      ),
  };
}
