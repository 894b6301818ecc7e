import type { Clip } from '../../src/lib/projekt/typen.ts';
import type { Sekunden } from '../../src/lib/sekunden.ts';
import type { Filmlauf } from './lauf.ts';

/** Frames of the film; `bis` is the first one after them. */
export interface Framebereich {
  von: number;
  bis: number;
}

/** A clip as it shows in some frames. */
export interface Auftritt extends Framebereich {
  clip: Clip;
  /** Second of the film at which it stands still all the while, as the new clip does in a transition. */
  steht?: Sekunden<'film'>;
}

/** A value of the clip for each frame; one that never changes only once. */
export function jeFrame<T>(lauf: Filmlauf, { clip, von, bis, steht }: Auftritt, wert: (u: number) => T): T[] {
  const u = (zeit: number) => Math.max(0, zeit - clip.start);
  if (steht !== undefined) return [wert(u(steht))];
  return Array.from({ length: bis - von }, (_, i) => wert(u(lauf.zeit(von + i))));
}
