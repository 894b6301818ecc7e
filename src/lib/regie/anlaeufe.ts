import type { Materialmessung, Segment } from './materialtypen.ts';
import { takeAus } from './planeingabe.ts';
import { takesBewerten } from './takewahl.ts';

/**
 * Keeps the best of several tries at a statement, so that no ad gets one that breaks off. What rested on another try
 * rests on the best one.
 */
export function besteAnlaeufe(
  segmente: readonly Segment[],
  messung: Readonly<Record<string, Partial<Materialmessung>>>,
): Segment[] {
  const gruppen = new Map<string, Segment[]>();
  for (const segment of segmente) {
    if (!segment.takeGruppe || segment.stumm) continue;
    const gruppe = `${segment.rolle} ${segment.takeGruppe}`;
    gruppen.set(gruppe, [...(gruppen.get(gruppe) ?? []), segment]);
  }
  const statt = new Map<string, string>();
  for (const gruppe of gruppen.values()) {
    const takes = gruppe.map((segment) => takeAus(segment, 'kern', messung[segment.stelle.assetId]));
    const bester = takesBewerten(takes)[0]!.takeId;
    for (const { id } of gruppe) if (id !== bester) statt.set(id, bester);
  }
  return segmente
    .filter(({ id }) => !statt.has(id))
    .map((segment) => {
      if (!segment.brauchtSegmentIds.some((id) => statt.has(id))) return segment;
      const braucht = segment.brauchtSegmentIds.map((id) => statt.get(id) ?? id);
      return { ...segment, brauchtSegmentIds: braucht.filter((id) => id !== segment.id) };
    });
}
