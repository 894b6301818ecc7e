import { widersprechenSich } from '../aussagen/widerspruch.ts';
import { inhaltsBegriffe } from '../aussagen/wortarten.ts';
import { jaccard } from '../aussagen/wortmenge.ts';
import type { Segment } from './materialtypen.ts';

/** How alike two texts are, from 0 to 1. */
export type Textnaehe = (a: string, b: string) => number;

/** From these on two statements are tries at the same one: by their meaning, or by their words. */
const TAKE_GLEICH_SATZMODELL = 0.86;
const TAKE_GLEICH_WOERTER = 0.7;

/** Remembers the terms of each text, since every text is compared with all others. */
function begriffsnaehe(): Textnaehe {
  const bekannt = new Map<string, Set<string>>();
  const begriffe = (text: string) => {
    const schon = bekannt.get(text) ?? new Set(inhaltsBegriffe(text));
    bekannt.set(text, schon);
    return schon;
  };
  return (a, b) => jaccard(begriffe(a), begriffe(b));
}

/** How many terms two texts share. */
export const begriffsJaccard: Textnaehe = (a, b) => begriffsnaehe()(a, b);

/** Likeness by meaning. A text without a vector is compared by its terms. */
export function naeheAusEinbettungen(
  texte: readonly string[],
  vektoren: readonly ArrayLike<number>[],
): Textnaehe {
  const vektor = new Map(texte.map((text, i) => [text, vektoren[i]]));
  const nachBegriffen = begriffsnaehe();
  return (a, b) => {
    const [links, rechts] = [vektor.get(a), vektor.get(b)];
    if (!links || !rechts || links.length !== rechts.length) return nachBegriffen(a, b);
    let produkt = 0;
    for (let i = 0; i < links.length; i++) produkt += links[i]! * rechts[i]!;
    return Math.min(1, Math.max(0, produkt));
  };
}

/** How two statements stand to each other. */
export type Aussagenvergleich = { art: 'gleich' | 'verschieden' } | { art: 'widerspruch'; grund: string };

/** A measure of whether two texts are tries at the same statement. */
function aussagenVergleichen(
  naehe?: Textnaehe | null,
  gleichAb = naehe ? TAKE_GLEICH_SATZMODELL : TAKE_GLEICH_WOERTER,
): (a: string, b: string) => Aussagenvergleich {
  const messen = naehe ?? begriffsnaehe();
  return (a, b) => {
    if (messen(a, b) < gleichAb) return { art: 'verschieden' };
    const grund = widersprechenSich(a, b);
    return grund ? { art: 'widerspruch', grund } : { art: 'gleich' };
  };
}

export interface Takegruppenoptionen {
  naehe?: Textnaehe | null | undefined;
  gleichAb?: number | undefined;
}

/** What a segment says, in its carrying sentence or as a whole. */
export const gesagtes = ({ aussage, transkript }: Segment): string => aussage ?? transkript;

/** Finds tries at the same statement in different recordings, and statements that contradict each other. */
export function takeGruppenBilden(
  segmente: readonly Segment[],
  { naehe, gleichAb }: Takegruppenoptionen = {},
): Segment[] {
  const neu = segmente.map((segment) => ({ ...segment }));
  const vergleichen = aussagenVergleichen(naehe, gleichAb);
  const eltern = new Map(neu.map(({ id }) => [id, id]));
  const wurzel = (id: string): string => {
    let oben = id;
    while (eltern.get(oben) !== oben) oben = eltern.get(oben)!;
    eltern.set(id, oben);
    return oben;
  };
  const sprechende = neu.filter((segment) => !segment.stumm && gesagtes(segment));
  sprechende.forEach((a, i) => {
    for (const b of sprechende.slice(i + 1)) {
      if (a.rolle !== b.rolle || a.stelle.assetId === b.stelle.assetId) continue;
      const vergleich = vergleichen(gesagtes(a), gesagtes(b));
      if (vergleich.art === 'gleich') eltern.set(wurzel(a.id), wurzel(b.id));
      if (vergleich.art !== 'widerspruch') continue;
      for (const [eins, anderes] of [
        [a, b],
        [b, a],
      ] as const)
        eins.widersprichtAnderen = [
          ...(eins.widersprichtAnderen ?? []),
          `Klingt wie „${gesagtes(anderes).slice(0, 60)}", sagt aber etwas anderes: ${vergleich.grund}`,
        ];
    }
  });
  const groesse = new Map<string, number>();
  for (const { id } of neu) groesse.set(wurzel(id), (groesse.get(wurzel(id)) ?? 0) + 1);
  for (const segment of neu) {
    const gruppe = wurzel(segment.id);
    if (groesse.get(gruppe)! < 2) continue;
    segment.takeGruppe = `tg:${gruppe}`;
    if (!naehe)
      segment.unsicher = [
        ...segment.unsicher,
        'Anläufe wurden ohne Satzmodell über gemeinsame Wörter erkannt — gröber.',
      ];
  }
  return neu;
}
