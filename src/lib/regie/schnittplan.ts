/*
 * Builds a cut plan from the chosen takes. `schnittPlanen` cuts each take, groups the results by
 * role, spreads zooms over the whole chain, and then adds scenes and subtitles. It returns the
 * plan together with the takes, full scene rows and corrections found on the way;
 * `schnittplanBauen` keeps only the plan. `eintragSchalten` works on a finished plan and shares
 * `dauerVon` with the builder, so both count the length alike.
 */
import type {
  PlanEintrag,
  Plantake,
  Schnittplan,
  Schnittplaneingabe,
  Schnittvorgabe,
  Szenengruppe,
  Szenenzeile,
} from '../projekt/plantypen.ts';
import type { Wortkorrektur } from '../wortschatz/korrektur.ts';
import { takeSchneiden } from './planeintrag.ts';
import { eingeschaltete, kettenEintraege } from './planlinie.ts';
import { planSzenen } from './planszenen.ts';
import { planUntertitel } from './planuntertitel.ts';
import type { Ranker } from './szenenplan.ts';
import { vorgabe as vorgabeMitId } from './vorgaben.ts';
import { zoomsVerteilen } from './zoomplan.ts';

/** A cut plan, and what was found out while it was made. */
export interface Planung {
  plan: Schnittplan;
  vorgabe: Schnittvorgabe;
  /** With their names spelled right. */
  takeVon: (eintrag: PlanEintrag) => Plantake;
  szenen: Szenengruppe<Szenenzeile>[];
  korrekturen: Wortkorrektur[];
}

const dauerVon = (abschnitte: Schnittplan['abschnitte']): number =>
  eingeschaltete(kettenEintraege(abschnitte)).reduce((summe, { dauer }) => summe + dauer, 0);

/** Cuts what was chosen for an ad: every take is in it. `ranker` knows which scenes the user likes. */
export function schnittPlanen(eingabe: Schnittplaneingabe, ranker?: Ranker | null): Planung {
  const vorgabe = vorgabeMitId(eingabe.vorgabe);
  const geschnitten = eingabe.takes.map((take) => takeSchneiden(take, eingabe.wortschatz, vorgabe));
  const nachKennung = new Map(geschnitten.map(({ eintrag, take }) => [eintrag.id, take]));
  // Only for entries of this planning: an id it does not know gives undefined despite the `!`.
  const takeVon = ({ id }: PlanEintrag) => nachKennung.get(id)!;
  const mitRolle = (gesucht: Plantake['rolle']) => geschnitten.filter(({ take }) => take.rolle === gesucht);

  // The order of the roles here is the order in the film; a role without takes gets no section.
  const roh = (['hook', 'kern', 'abschluss'] as const).flatMap((rolle) => {
    const eintraege = mitRolle(rolle).map(({ eintrag }) => eintrag);
    return eintraege.length ? { rolle, eintraege } : [];
  });
  // Zooms are dealt out over all sections at once and handed back by a running number, so the
  // lists must stay in the order of the chain. Sorting or filtering `roh` in between would give
  // entries the zooms of others.
  const zooms = zoomsVerteilen(kettenEintraege(roh), vorgabe);
  let nr = 0;
  const abschnitte = roh.map(({ rolle, eintraege }) => ({
    rolle,
    eintraege: eintraege.map((eintrag) => ({ ...eintrag, zooms: zooms[nr++]! })),
  }));

  const zeilen = kettenEintraege(abschnitte);
  // Scenes that were removed or swapped out must not be offered again.
  const ohne = new Set([...(eingabe.weg ?? []), ...(eingabe.getauscht ?? [])]);
  const brolls = eingabe.brolls.filter(({ assetId }) => !ohne.has(assetId));
  const gesagt = { hook: mitRolle('hook'), kern: mitRolle('kern') };
  const szenen = planSzenen(gesagt, { ...eingabe, brolls }, vorgabe, ranker);
  const untertitel =
    eingabe.wunsch?.untertitel === false
      ? []
      : planUntertitel(zeilen, (eintrag) => {
          const { von: ab, woerter } = takeVon(eintrag);
          // Words count from the start of their take, the pieces of an entry from that of the
          // file: a word at 6.6 in a take from 30 on lies at 36.6.
          return woerter.map(({ text, von, bis }) => ({ text, von: ab + von, bis: ab + bis }));
        });
  const plan = {
    vorgabe: vorgabe.id,
    format: eingabe.wunsch?.format || null,
    abschnitte,
    szenen: szenen.flatMap(({ plan: reihen, ...gruppe }) => {
      // Rows without a recording show no b-roll and stay out of the plan, as do groups left empty
      // by that. The returned `szenen` still has them, with text and reason.
      const gezeigte = reihen.filter(({ assetId }) => assetId);
      return gezeigte.length
        ? { ...gruppe, plan: gezeigte.map(({ text: _, grund: __, ...stelle }) => stelle) }
        : [];
    }),
    untertitel,
    dauer: dauerVon(abschnitte),
  };
  return { plan, vorgabe, takeVon, szenen, korrekturen: geschnitten.flatMap((eines) => eines.korrekturen) };
}

export const schnittplanBauen = (eingabe: Schnittplaneingabe, ranker?: Ranker | null): Schnittplan =>
  schnittPlanen(eingabe, ranker).plan;

/** A plan with one of its lines switched on or off. */
export function eintragSchalten<P extends Schnittplan>(plan: P, eintragId: string, an: boolean): P {
  const abschnitte = plan.abschnitte.map((abschnitt) => ({
    ...abschnitt,
    eintraege: abschnitt.eintraege.map((eintrag) =>
      eintrag.id === eintragId ? { ...eintrag, an } : eintrag,
    ),
  }));
  // Length depends on which lines are on, so it is summed anew. The given plan stays unchanged,
  // and an unknown id switches nothing.
  return { ...plan, abschnitte, dauer: dauerVon(abschnitte) };
}
