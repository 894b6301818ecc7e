import { join } from 'node:path';
import { istDatensatz } from '../../src/lib/datensatz.ts';
import type { RecentsEintrag } from '../../src/lib/einstellungen/typen.ts';
import { jsonDatei } from '../ablage/jsondatei.ts';
import { vermutlichDa } from '../dateien/nachsehen.ts';
import { nachbarDesVerschollenen } from '../projekte/nachtrag.ts';
import type { Benutzerordner } from '../schale/schale.ts';

/** The page of all projects reads as if it knew every one; each brings a picture of some KB. */
const HOECHSTENS = 200;
const BILD_FASSUNG = 3;

const istEintrag = (wert: unknown): wert is RecentsEintrag =>
  istDatensatz(wert) && typeof wert.path === 'string' && wert.path !== '';

/**
 * The recent projects, newest first. The list shows those that are there, or come back when they are opened; the file
 * also keeps those whose drive is gone just now. They only help to find a project, so a failed write is no failure.
 */
export function zuletztListe(ordner: Benutzerordner) {
  const datei = jsonDatei<RecentsEintrag[]>(
    join(ordner.daten, 'zuletzt.json'),
    (roh) => (Array.isArray(roh) ? roh.filter(istEintrag) : undefined),
    () => [],
    2,
  );
  const nurVorhandene = async (liste: RecentsEintrag[]) => {
    const da = await Promise.all(
      liste.map(async ({ path }) => (await vermutlichDa(path)) || !!(await nachbarDesVerschollenen(path))),
    );
    return liste.filter((_, i) => da[i]);
  };
  const lesen = () => datei.lesen().then(nurVorhandene);
  const aendern = (aendere: (liste: RecentsEintrag[]) => RecentsEintrag[]) =>
    datei.aendern((alt) => aendere(alt).slice(0, HOECHSTENS)).then(nurVorhandene, lesen);

  return {
    lesen,
    aufnehmen: (eintrag: unknown) =>
      istEintrag(eintrag)
        ? aendern((liste) => [
            { ...eintrag, zuletzt: Date.now() },
            ...liste.filter((anderer) => anderer.path !== eintrag.path),
          ])
        : lesen(),
    entfernen: (pfad: string) => aendern((liste) => liste.filter((eintrag) => eintrag.path !== pfad)),
    bildSetzen: (pfad: string, thumb: string) =>
      aendern((liste) =>
        liste.map((eintrag) =>
          eintrag.path === pfad ? { ...eintrag, thumb, thumbV: BILD_FASSUNG } : eintrag,
        ),
      ),
  };
}
