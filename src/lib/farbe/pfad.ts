import type { Farbfenster } from '../projekt/farbtypen.ts';
import type { Sekunden } from '../sekunden.ts';

/** Where the middle of a tracked window is at which clip time, in shares of the cropped picture. */
export type Fensterpfad = NonNullable<Farbfenster['verlauf']>;

/** Points closer in time than this are one. */
export const PFAD_NAH = 0.02;

const nachZeit = (pfad: Fensterpfad) => pfad.toSorted((a, b) => a.t - b.t);

/** The place on a path at a clip time. */
export function pfadPosition(pfad: Fensterpfad, zeit: Sekunden<'clip'>): { x: number; y: number } {
  const danach = pfad.findIndex(({ t }) => t > zeit);
  const b = pfad.at(danach);
  if (!b) return { x: 0.5, y: 0.5 };
  const a = danach > 0 ? pfad[danach - 1]! : b;
  const u = a === b ? 0 : (zeit - a.t) / Math.max(1e-6, b.t - a.t);
  return { x: a.x + (b.x - a.x) * u, y: a.y + (b.y - a.y) * u };
}

/** The path with its point at a clip time set. */
export function pfadPunktSetzen(
  pfad: Fensterpfad,
  zeit: Sekunden<'clip'>,
  x: number,
  y: number,
): Fensterpfad {
  return nachZeit([...pfad.filter(({ t }) => Math.abs(t - zeit) > PFAD_NAH), { t: zeit, x, y }]);
}

/** The path moved from a clip time on; before it, its course stays. */
export function pfadAbVerschieben(
  pfad: Fensterpfad,
  zeit: Sekunden<'clip'>,
  dx: number,
  dy: number,
): Fensterpfad {
  if (!pfad.length) return pfad;
  const { x, y } = pfadPosition(pfad, zeit);
  const verankert = pfad.some(({ t }) => Math.abs(t - zeit) <= PFAD_NAH)
    ? pfad
    : pfadPunktSetzen(pfad, zeit, x, y);
  return verankert.map((punkt) =>
    punkt.t >= zeit - PFAD_NAH ? { ...punkt, x: punkt.x + dx, y: punkt.y + dy } : punkt,
  );
}
