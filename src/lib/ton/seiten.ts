import type { Tonseiten } from '../projekt/typen.ts';

/** What of a file's sound decides what one hears left and right. */
export interface Tonspur {
  channels?: number;
  seiten?: Tonseiten;
}

/** How much of each channel one hears on a side. */
type Anteile = readonly number[];
export type Seitenmischung = readonly [links: Anteile, rechts: Anteile];

/** Two channels that belong together: each side has its own. */
export const JE_SEITE: Seitenmischung = [
  [1, 0],
  [0, 1],
];

/** Two that have somebody each are heard on both sides: who listens with one ear would hear half of a talk. */
const GETRENNTE: Seitenmischung = [
  [1, 1],
  [1, 1],
];

/**
 * Where FFmpeg would lose some of it: it makes a single channel quieter, and leaves out a third, though a recorder may
 * have somebody's microphone there.
 */
const AUF_ZWEI: Readonly<Record<number, Seitenmischung>> = {
  1: [[1], [1]],
  3: [
    [1, 0, Math.SQRT1_2],
    [0, 1, Math.SQRT1_2],
  ],
};

/** How a file's channels go onto the two sides; null where that is as usual. */
export const seitenmischung = ({ channels = 0, seiten }: Tonspur): Seitenmischung | null =>
  seiten === 'getrennt' ? GETRENNTE : (AUF_ZWEI[channels] ?? null);
