/** Numbers of a version: the leading digits of each field. */
function zahlen(version: string): number[] {
  return (version || '0')
    .replace(/^v/i, '')
    .split(/[.+-]/)
    .map((feld) => Number.parseInt(feld, 10) || 0);
}

/**
 * Above 0 when version `a` is the newer one, below 0 when it is the older one. Three fields count, so that a
 * pre-release equals its release; with `felder` Infinity everything behind them counts, too.
 */
export function vergleicheFassungen(a: string, b: string, felder = 3): number {
  const [links, rechts] = [zahlen(a), zahlen(b)];
  const anzahl = Math.min(felder, Math.max(links.length, rechts.length));
  for (let i = 0; i < anzahl; i++) {
    const unterschied = (links[i] ?? 0) - (rechts[i] ?? 0);
    if (unterschied) return unterschied;
  }
  return 0;
}
