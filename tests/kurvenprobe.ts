import type { Keyframeort } from '../src/editor/kurven/geometrie/auswahl.ts';
import type { KfKarte } from '../src/lib/projekt/typen.ts';

/** Two properties: one that goes up and down again, and one with a single keyframe. */
export const KF = {
  scale: [
    { t: 1, v: 1 },
    { t: 2, v: 2 },
    { t: 3, v: 1 },
  ],
  posX: [{ t: 2, v: 0 }],
} satisfies KfKarte;

/** Their points, as the curve editor selects them. */
export const scale = (i: number): Keyframeort => ({ feld: 'scale', i, t: i + 1 });
export const posX: Keyframeort = { feld: 'posX', i: 0, t: 2 };
