/*
 * Collects the yes-or-no questions on hooks, calls to action and repeated takes, before any answer
 * exists. Silent, forbidden and statement-free segments are dropped first, then pairs are formed
 * and stored by key.
 */
import type { Regieauftrag } from '../projekt/anzeigentypen.ts';
import { einstiegKandidaten } from './einstieg.ts';
import type { Segment } from './materialtypen.ts';
import { gesagtes } from './takegruppen.ts';

/** What a language model is asked about the statements of a run. */

export type Urteilsart = 'hookPasst' | 'ctaPasst' | 'gleicheAussage';

export interface Urteilsfrage {
  art: Urteilsart;
  a: string;
  b: string;
  /**
   * The first pair with this wording; later pairs with the same words add no ids.
   */
  segmentIds: [string, string];
}

/**
 * Made of the spoken words, so takes worded alike share an answer. The order of a and b matters:
 * whoever looks up an answer must keep it.
 */
export const urteilsSchluessel = (art: Urteilsart, a: string, b: string): string => [art, a, b].join('|');

/** The answers, by the key of their question. What is missing was not answered. */
export type Urteilsantworten = ReadonlyMap<string, boolean>;

/** The questions of a run, each once. */
export function urteilsFragenSammeln(
  segmente: readonly Segment[],
  { verboten, einstiegHoechstens, rollenwechsel }: Regieauftrag,
  dauerVon?: (segment: Segment) => number,
): Urteilsfrage[] {
  const sprechende = segmente.filter(
    ({ id, stumm, keineAussage }) => !stumm && !keineAussage && !verboten.includes(id),
  );
  const haupt = sprechende.filter(({ rolle }) => rolle === 'main');
  const fragen = new Map<string, Urteilsfrage>();
  const fragenNach = (art: Urteilsart, a: Segment, b: Segment) => {
    const schluessel = urteilsSchluessel(art, gesagtes(a), gesagtes(b));
    if (!fragen.has(schluessel))
      fragen.set(schluessel, { art, a: gesagtes(a), b: gesagtes(b), segmentIds: [a.id, b.id] });
  };
  const einstiege = einstiegKandidaten(sprechende, {
    hoechstens: einstiegHoechstens,
    auchHauptteile: rollenwechsel,
    ...(dauerVon && { dauerVon }),
  });
  // A part that depends on other segments isn't asked about.
  for (const { segment } of einstiege)
    for (const teil of haupt)
      if (teil !== segment && !teil.brauchtSegmentIds.length) fragenNach('hookPasst', segment, teil);
  // Asked only where both contain a digit.
  for (const cta of sprechende.filter(({ rolle }) => rolle === 'cta'))
    for (const teil of haupt)
      if (/\d/.test(cta.transkript) && /\d/.test(teil.transkript)) fragenNach('ctaPasst', teil, cta);
  const gruppen = new Map<string, Segment[]>();
  for (const segment of sprechende)
    if (segment.takeGruppe)
      gruppen.set(segment.takeGruppe, [...(gruppen.get(segment.takeGruppe) ?? []), segment]);
  // Each pair once: three takes give three questions.
  for (const gruppe of gruppen.values())
    gruppe.forEach((a, i) => {
      for (const b of gruppe.slice(i + 1)) fragenNach('gleicheAussage', a, b);
    });
  return [...fragen.values()];
}
