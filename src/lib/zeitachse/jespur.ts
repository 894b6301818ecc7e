/** Things that lie on tracks, by track id. */
export type JeSpur<T> = ReadonlyMap<string, readonly T[]>;

/**
 * Sorts clips or transitions by track. A track that holds the same as in `vorher` keeps its list, so that only
 * the lanes that changed are drawn again.
 */
export function jeSpur<T>(dinge: readonly T[], spurVon: (ding: T) => string, vorher?: JeSpur<T>): JeSpur<T> {
  const neu = new Map<string, T[]>();
  for (const ding of dinge) {
    const spurId = spurVon(ding);
    const liste = neu.get(spurId);
    if (liste) liste.push(ding);
    else neu.set(spurId, [ding]);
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
