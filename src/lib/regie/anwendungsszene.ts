import type { Brollquelle, Schnittplaneingabe, Schnittvorgabe } from '../projekt/plantypen.ts';
import type { Segment } from './materialtypen.ts';
import type { Schnittzeile } from './planeintrag.ts';
import { planSzenen } from './planszenen.ts';
import { szenenLage } from './szenenlage.ts';
import { NICHTS_GENANNT, type Ranker } from './szenenplan.ts';

/** What would show over the speaker of an ad that could be made: what its cut plan shows, once it is. */
export interface Szenenaussicht {
  gezeigt: readonly Brollquelle[];
  /** Why there are none. */
  grund: string;
}

/** Looks ahead, for whoever chooses among ads. */
export type Szenenblick = (hook: Segment | null, haupt: readonly Segment[]) => Szenenaussicht;

export const OHNE_SZENEN: Szenenaussicht = {
  gezeigt: [],
  grund: szenenLage([]).satz,
};

/** `zeilen` are the statements as they are once they are cut. */
export function szenenblick(
  zeilen: ReadonlyMap<Segment, Schnittzeile>,
  eingabe: Schnittplaneingabe,
  vorgabe: Schnittvorgabe,
  ranker?: Ranker | null,
): Szenenblick {
  const lage = szenenLage(eingabe.brolls);
  const geschnitten = (segmente: readonly Segment[]) => segmente.flatMap((eines) => zeilen.get(eines) ?? []);
  const sehen: Szenenblick = (hook, haupt) => {
    const gesagt = { hook: geschnitten(hook ? [hook] : []), kern: geschnitten(haupt) };
    const szenen = planSzenen(gesagt, eingabe, vorgabe, ranker).flatMap(({ plan }) => plan);
    const ids = new Set(szenen.map(({ assetId }) => assetId));
    const gezeigt = eingabe.brolls.filter(({ assetId }) => ids.has(assetId));
    if (gezeigt.length) return { gezeigt, grund: '' };
    const naechste = szenen.find(({ grund }) => grund !== NICHTS_GENANNT) ?? szenen[0];
    return { gezeigt, grund: lage.ok ? (naechste?.grund ?? '') : lage.satz };
  };

  /** Openings only differ in how long the speaker shows by then, up to what is asked for. */
  const bekannt = new WeakMap<readonly Segment[], Map<number, Szenenaussicht>>();
  return (hook, haupt) => {
    const bisher = bekannt.get(haupt) ?? new Map<number, Szenenaussicht>();
    bekannt.set(haupt, bisher);
    const dauer = hook ? (zeilen.get(hook)?.eintrag.dauer ?? 0) : 0;
    const genug = Math.min(dauer, vorgabe.brollSprecherErst);
    const aussicht = bisher.get(genug) ?? sehen(hook, haupt);
    bisher.set(genug, aussicht);
    return aussicht;
  };
}
