/** A list of ids with one taken in, or out if it was there: a selection after a click with Control. */
export function umgeschaltet(ids: readonly string[], id: string): string[] {
  const andere = ids.filter((eine) => eine !== id);
  return andere.length < ids.length ? andere : [...andere, id];
}
