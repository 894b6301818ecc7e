import type { Projekt, Spur } from '../projekt/typen.ts';

/** The tracks whose pictures the film shows, the lowest first. What else a hidden track does, `filmclips.ts` knows. */
export const bildspuren = ({ tracks }: Pick<Projekt, 'tracks'>): Spur[] =>
  tracks.filter(({ kind, hidden }) => kind === 'video' && !hidden).toSorted((a, b) => a.index - b.index);
