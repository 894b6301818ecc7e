import type { Anzeigevariante } from '../projekt/anzeigentypen.ts';
import type { Brollquelle } from '../projekt/plantypen.ts';
import type { Planlogeintrag, Quellstelle } from '../projekt/typen.ts';

/** A time on the grid of 0.1 s by which plans are compared. */
export function aufRaster(sekunden: number): number {
  return Math.round(sekunden * 10) / 10;
}

/** Spans on the grid, with the fingerprint of their recording. */
export function stellenAufRaster(stellen: readonly Quellstelle[]): Quellstelle[] {
  return stellen.map(({ assetId, von, bis, quellStand }) => {
    const stelle = { assetId, von: aufRaster(von), bis: aufRaster(bis) };
    return quellStand ? { ...stelle, quellStand } : stelle;
  });
}

/** A plan's fingerprint: equal for the same spans in the same order, whatever the plan is called. */
export const planAbdruck = (stellen: readonly Quellstelle[]): string =>
  `s=${stellenAufRaster(stellen)
    .map(({ assetId, von, bis }) => `${assetId}:${von.toFixed(1)}-${bis.toFixed(1)}`)
    .join('|')}`;

/** Today's form of a plan's fingerprint. Older ones began with the variant's name, which plays no part. */
export function abdruckNormal(abdruck: string): string {
  if (!abdruck.startsWith('a=')) return abdruck;
  const strich = abdruck.indexOf('/');
  return `s=${strich < 0 ? '' : abdruck.slice(strich + 1)}`;
}

const istText = (wert: unknown): wert is string => typeof wert === 'string';

function istStelle(wert: unknown): wert is Quellstelle {
  const stelle = wert as Partial<Quellstelle> | null;
  return (
    istText(stelle?.assetId) &&
    Number.isFinite(stelle.von) &&
    Number.isFinite(stelle.bis) &&
    stelle.bis! > stelle.von!
  );
}

/** The plan log of a project file in its present form. Entries that name no plan are dropped. */
export function planLogLesen(wert: unknown): Planlogeintrag[] {
  if (!Array.isArray(wert)) return [];
  return wert.flatMap((eintrag: Partial<Record<keyof Planlogeintrag, unknown>> | null) => {
    const { planId, abdruck, ansatz, segmentIds, stellen, brolls, hookSegmentId, stand, zeit } =
      eintrag ?? {};
    if (!istText(planId) || !planId || !istText(abdruck) || !abdruck) return [];
    return {
      planId,
      abdruck: abdruckNormal(abdruck),
      ansatz: istText(ansatz) ? ansatz : '',
      segmentIds: Array.isArray(segmentIds) ? segmentIds.filter(istText) : [],
      stellen: Array.isArray(stellen) ? stellenAufRaster(stellen.filter(istStelle)) : [],
      ...(Array.isArray(brolls) && { brolls: brolls.filter(istText) }),
      hookSegmentId: istText(hookSegmentId) ? hookSegmentId : null,
      stand: stand === 'verworfen' || stand === 'exportiert' ? stand : 'erzeugt',
      zeit: Number.isFinite(zeit) ? (zeit as number) : 0,
    };
  });
}

/** What the log keeps of an ad and compares: what is said in it, not the scenes over it. */
export interface Plansicht {
  ansatz: string;
  segmentIds: string[];
  stellen: Quellstelle[];
  hookSegmentId: string | null;
  /** All but the opening. */
  ohneHookIds: string[];
  /** Fingerprints of the b-rolls that it shows, and of all that it could choose from. */
  gezeigt?: string[];
  brolls?: string[];
}

/** B-rolls by what was in their files when they were looked at. */
export const brollstaende = (brolls: Iterable<Brollquelle>): string[] =>
  [...brolls].flatMap(({ quellStand }) => quellStand || []);

/** An ad as the log sees it. What counts is the role that a piece plays in it. */
export function planSicht(
  { ansatz, stuecke }: Pick<Anzeigevariante, 'ansatz' | 'stuecke'>,
  brolls?: readonly Brollquelle[],
): Plansicht {
  const gesagt = stuecke.filter(({ rolle }) => rolle !== 'broll');
  return {
    ansatz,
    segmentIds: gesagt.map(({ segmentId }) => segmentId),
    stellen: gesagt.map(({ stelle }) => stelle),
    hookSegmentId: gesagt.find(({ rolle }) => rolle === 'hook')?.segmentId ?? null,
    ohneHookIds: gesagt.filter(({ rolle }) => rolle !== 'hook').map(({ segmentId }) => segmentId),
    ...(brolls && { brolls: brollstaende(brolls) }),
  };
}

/** The log with one more ad. */
export function planLogAnhaengen(
  log: readonly Planlogeintrag[],
  { ansatz, segmentIds, stellen, brolls, hookSegmentId }: Plansicht,
  planId: string,
  stand: Planlogeintrag['stand'] = 'erzeugt',
  zeit = 0,
): Planlogeintrag[] {
  const neu = { planId, abdruck: planAbdruck(stellen), ansatz, segmentIds: [...segmentIds] };
  const raster = stellenAufRaster(stellen);
  return [...log, { ...neu, stellen: raster, ...(brolls && { brolls }), hookSegmentId, stand, zeit }];
}

/** The log without the entries of a plan, which may then be made again. */
export function planLogEntfernen(log: readonly Planlogeintrag[], planId: string): Planlogeintrag[] {
  return log.filter((eintrag) => eintrag.planId !== planId);
}

/** What the timeline of an ad is called; `n` counts from 1. */
export function variantenName({ ansatz }: { ansatz: string }, n: number): string {
  const name = ansatz.trim();
  return name ? `${n}. ${name}` : `Variante ${n}`;
}
