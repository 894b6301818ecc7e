import type { Sekunden } from '../sekunden.ts';

/**
 * The keyframes or points around a clip time, and how far it is from the first to the second; before and after all
 * others both are one.
 */
export function umgebung<K extends { t: number }>(
  sortierte: readonly K[],
  zeit: Sekunden<'clip'>,
): { a: K; b: K; u: number } | null {
  const danach = sortierte.findIndex(({ t }) => t > zeit);
  const b = sortierte.at(danach);
  if (!b) return null;
  const a = danach > 0 ? sortierte[danach - 1]! : b;
  return { a, b, u: a === b ? 0 : (zeit - a.t) / Math.max(1e-6, b.t - a.t) };
}
