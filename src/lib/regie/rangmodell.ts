import { istDatensatz } from '../datensatz.ts';
import { MERKMAL_VERSION, type VelmiModellFassung } from '../projekt/lernen.ts';

/** What is measured about a recording as a scene for a sentence, in the order of weights and feature lists. */
export const MERKMALE = [
  'bildPassung',
  'textPassung',
  'dauerPassung',
  'schonBenutzt',
  'bildGuete',
  'stelleGefunden',
] as const;

const zahlOderNull = (wert: unknown): number => (Number.isFinite(wert) ? (wert as number) : 0);

/** A stored version of the ranking model, complete; null when it can't rank by today's features. */
export function modellPruefen(wert: unknown): VelmiModellFassung | null {
  if (!istDatensatz(wert)) return null;
  const { version, gewichte, merkmalVersion, guete, ausPaaren, geltung, bereichId, zeit } = wert;
  const taugt =
    merkmalVersion === MERKMAL_VERSION &&
    zahlOderNull(version) >= 1 &&
    Array.isArray(gewichte) &&
    gewichte.length === MERKMALE.length &&
    gewichte.every(Number.isFinite);
  if (!taugt) return null;
  return {
    version: version as number,
    gewichte: [...gewichte],
    merkmalVersion: MERKMAL_VERSION,
    guete: zahlOderNull(guete),
    ausPaaren: zahlOderNull(ausPaaren),
    geltung: geltung === 'nutzer' ? 'nutzer' : 'projekt',
    bereichId: typeof bereichId === 'string' ? bereichId : '',
    zeit: zahlOderNull(zeit),
  };
}

/** What a recording is worth by its features. */
export function punktzahl(gewichte: readonly number[], merkmale: readonly number[]): number {
  const laenge = Math.min(gewichte.length, merkmale.length);
  let summe = 0;
  for (let i = 0; i < laenge; i++) summe += gewichte[i]! * merkmale[i]!;
  return Number.isFinite(summe) ? summe : 0;
}

/** What a version thinks of a scene; null when it may not choose any in this project. */
export const rankerVon = (fassung: VelmiModellFassung | null, bereichId: string) =>
  fassung && (fassung.geltung === 'nutzer' || fassung.bereichId === bereichId)
    ? (merkmale: readonly number[]) => punktzahl(fassung.gewichte, merkmale)
    : null;
