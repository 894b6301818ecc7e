/** Things that lie on tracks, by track id. */
export type JeSpur<T> = ReadonlyMap<string, readonly T[]>;

/**
 * Sorts clips or transitions by track. A track that holds the same as in `vorher` keeps its list, so that only
 * the lanes that changed are drawn again.
 */
export function jeSpur<T extends { trackId: string }>(dinge: readonly T[], vorher?: JeSpur<T>): JeSpur<T> {
  const neu = new Map<string, T[]>();
  for (const ding of dinge) {
    const liste = neu.get(ding.trackId);
    if (liste) liste.push(ding);
    else neu.set(ding.trackId, [ding]);
  }
  if (!vorher) return neu;
  return new Map(
    Array.from(neu, ([id, liste]) => {
      const alt = vorher.get(id);
      const gleich = alt?.length === liste.length && liste.every((ding, i) => ding === alt[i]);
      return [id, gleich ? alt : liste];
    }),
  );
}
