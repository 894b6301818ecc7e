import type { AdsPlan } from '../projekt/anzeigentypen.ts';
import type { Medium, Projekt, Quellstelle } from '../projekt/typen.ts';
import type { Materialaenderung } from './planeingabe.ts';
import { kettenEintraege } from './planlinie.ts';

/** Fingerprint of a recording's file, by which a change is noticed; empty for none. */
export function quellAbdruck(
  medium: Partial<Pick<Medium, 'inhaltAbdruck' | 'sizeBytes'> & { mtimeMs: number }> | null | undefined,
): string {
  if (!medium) return '';
  const { inhaltAbdruck, sizeBytes = 0, mtimeMs = 0 } = medium;
  return inhaltAbdruck || `b${sizeBytes}~m${Math.round(mtimeMs)}`;
}

/** The recordings of some spans that are gone or have changed, each once. `namen` knows those that are gone. */
export function materialVeraendert(
  stellen: readonly Quellstelle[],
  assets: Projekt['assets'],
  namen: ReadonlyMap<string, string> = new Map(),
): Materialaenderung[] {
  const erste = new Map<string, Quellstelle>();
  for (const stelle of stellen)
    if (stelle.assetId && !erste.has(stelle.assetId)) erste.set(stelle.assetId, stelle);
  return [...erste.values()].flatMap(({ assetId, quellStand }) => {
    const medium = assets[assetId];
    if (!medium) return { assetId, name: namen.get(assetId) || assetId, fehlt: true };
    if (!quellStand || quellStand === quellAbdruck(medium)) return [];
    return { assetId, name: medium.name || assetId, fehlt: false };
  });
}

/** The recordings of an ad that are gone or were made anew since it was planned. */
export const anzeigeVeraendert = (
  { plan, schnittplan }: Pick<AdsPlan, 'plan' | 'schnittplan'>,
  assets: Projekt['assets'],
): Materialaenderung[] =>
  materialVeraendert(
    plan.stuecke.map(({ stelle }) => stelle),
    assets,
    new Map(kettenEintraege(schnittplan.abschnitte).map(({ assetId, name }) => [assetId, name])),
  );
