import type { PlanEintrag, Plantake, Schnittvorgabe } from '../projekt/plantypen.ts';
import type { Wortschatzeintrag } from '../projekt/typen.ts';
import { transkriptKorrigieren, type Wortkorrektur } from '../wortschatz/korrektur.ts';
import { rohschnitt, stueckDauer, verschoben } from './rohschnitt.ts';
import { zoomStellen, zoomStumm } from './zoomplan.ts';

/** The name by which a plan knows a take. */
export const eintragKennung = ({ takeId, assetId }: Pick<Plantake, 'takeId' | 'assetId'>): string =>
  `ein-${takeId ?? assetId}`;

/** Cuts a take, and makes a line of the plan of it. */
export function planEintragBauen(take: Plantake, vorgabe: Schnittvorgabe): PlanEintrag {
  const { woerter, pausen, von: ab = 0, assetId, name, rolle, volume = 1 } = take;
  const { stuecke } = rohschnitt(woerter, pausen, take.dauer, vorgabe, take.vorlauf);
  const dauer = stueckDauer(stuecke);
  return {
    id: eintragKennung(take),
    assetId,
    name,
    rolle,
    dauer,
    an: true,
    volume,
    stuecke: stuecke.map(({ von, bis }) => ({ von: ab + von, bis: ab + bis })),
    // Every one that fits; the plan chooses among all of its lines.
    zooms: woerter.length
      ? zoomStellen(woerter, dauer, vorgabe, (zeit) => verschoben(zeit, stuecke), 99)
      : zoomStumm(dauer, vorgabe),
  };
}

/** A take that was cut: with its names spelled right, and the line that it is in the plan. */
export interface Schnittzeile {
  take: Plantake;
  eintrag: PlanEintrag;
  korrekturen: readonly Wortkorrektur[];
}

export function takeSchneiden(
  take: Plantake,
  wortschatz: readonly Wortschatzeintrag[],
  vorgabe: Schnittvorgabe,
): Schnittzeile {
  const { woerter, korrekturen } =
    wortschatz.length && take.woerter.length
      ? transkriptKorrigieren(take.woerter, wortschatz)
      : { woerter: take.woerter, korrekturen: [] };
  const richtig = { ...take, woerter };
  return { take: richtig, eintrag: planEintragBauen(richtig, vorgabe), korrekturen };
}
