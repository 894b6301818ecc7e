import type {
  Kettenstueck,
  Kettenszene,
  Plankette,
  Schnittplan,
  Schnittvorgabe,
} from '../projekt/plantypen.ts';
import type { Untertitelzeile } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { KLEINSTE_DAUER } from '../tempo/dauer.ts';
import { eingeschaltete, kettenEintraege } from './planlinie.ts';
import { zoomKfFuerStueck } from './zoomkurve.ts';

const KUERZESTE_SZENE = 0.2;
const KUERZESTER_UNTERTITEL = 0.2;
/** A subtitle that begins later than this before the end is never read. */
const ZU_SPAET = 0.05;

/** Names a scene's own line in the plan. One b-roll can show at the same second of two lines. */
export const belegKennung = (eintragId: string, assetId: string, von: Sekunden<'eintrag'>): string =>
  `beleg-${eintragId}-${assetId}-${von.toFixed(2)}`;

/** Lays a plan end to end. `dauerVon` tells how long a recording is; null when it is gone. */
export function planKette(
  plan: Schnittplan,
  vorgabe: Pick<Schnittvorgabe, 'zoomDauer'>,
  dauerVon: (assetId: string) => number | null,
): Plankette {
  const kette = eingeschaltete(kettenEintraege(plan.abschnitte));
  const stuecke: Kettenstueck[] = [];
  const lagen = new Map<string, { start: Sekunden<'plan'>; dauer: number }>();
  let gesamt = 0;
  for (const { id, assetId, name, rolle, volume, dauer, zooms, stuecke: behalten } of kette) {
    const anfang = gesamt;
    lagen.set(id, { start: anfang, dauer });
    for (const { von, bis } of behalten) {
      const laenge = Math.max(KLEINSTE_DAUER, bis - von);
      const kf = zoomKfFuerStueck({ zooms, dauer }, gesamt - anfang, laenge, vorgabe);
      const stueck = { eintragId: id, assetId, name, rolle, start: gesamt, dauer: laenge, von, bis, volume };
      stuecke.push({ ...stueck, ...(kf && { kf }) });
      gesamt += laenge;
    }
  }

  const belege = plan.abschnitte
    .filter(({ rolle }) => rolle === 'beleg')
    .flatMap(({ eintraege }) => eintraege);
  const abgewaehlt = new Set(belege.filter(({ an }) => !an).map(({ id }) => id));
  const szenen = plan.szenen.flatMap(({ eintragId, plan: reihen }): Kettenszene[] => {
    const lage = lagen.get(eintragId);
    if (!lage) return [];
    return reihen.flatMap(({ assetId, name, von, bis, quellVon }) => {
      const vorhanden = assetId === null ? null : dauerVon(assetId);
      if (assetId === null || vorhanden === null) return [];
      if (abgewaehlt.has(belegKennung(eintragId, assetId, von))) return [];
      const dauer = Math.max(KUERZESTE_SZENE, Math.min(bis - von, vorhanden));
      // Near the end of its recording a scene begins earlier, so that it lasts.
      const ab = Math.max(0, Math.min(quellVon, vorhanden - dauer));
      const szene = { eintragId, assetId, name: name ?? '', start: lage.start + von, dauer };
      return { ...szene, von: ab, bis: ab + dauer };
    });
  });

  return {
    kette,
    stuecke,
    szenen,
    untertitel: untertitelDer(plan, lagen, gesamt),
    gesamt,
    lageVon: Object.fromEntries(lagen),
  };
}

/** The subtitles of the lines that are on. The plan keeps all of them, at the times that they have with every line. */
function untertitelDer(
  plan: Schnittplan,
  lagen: ReadonlyMap<string, { start: Sekunden<'plan'> }>,
  gesamt: number,
): Untertitelzeile<'plan'>[] {
  let ende = 0;
  const bereiche = kettenEintraege(plan.abschnitte).map(({ id, dauer }) => {
    const von = ende;
    ende += dauer;
    return { von, bis: ende, jetzt: lagen.get(id)?.start };
  });
  return plan.untertitel.flatMap((zeile) => {
    const bereich = bereiche.find(({ bis }) => zeile.start < bis) ?? bereiche.at(-1);
    if (bereich?.jetzt === undefined) return [];
    const versatz = bereich.jetzt - bereich.von;
    const start = zeile.start + versatz;
    if (start >= gesamt - ZU_SPAET) return [];
    return {
      start,
      ende: Math.max(start + KUERZESTER_UNTERTITEL, Math.min(gesamt, zeile.ende + versatz)),
      text: zeile.text,
      worte: (zeile.worte ?? []).map(({ text, von, bis }) => ({
        text,
        von: von + versatz,
        bis: bis + versatz,
      })),
    };
  });
}

/** The scene that shows at a time; of several the one that began last. */
export const ketteSzeneBei = ({ szenen }: Plankette, zeit: Sekunden<'plan'>): Kettenszene | null =>
  szenen
    .filter(({ start, dauer }) => start <= zeit && zeit < start + dauer)
    .sort((a, b) => b.start - a.start)[0] ?? null;

export const ketteUntertitelBei = ({ untertitel }: Plankette, zeit: Sekunden<'plan'>): string =>
  untertitel.find(({ start, ende }) => start <= zeit && zeit < ende)?.text ?? '';
