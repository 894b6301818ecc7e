import type { Sekunden } from '../sekunden.ts';

/** Longest film whose working copy is there soon enough that others can wait for it. */
const KURZ: Sekunden<'datei'> = 10 * 60;

/** Whether the copy of so long a film is made beside those of short ones, which would else wait for it. */
export const dauertLange = (dauer: Sekunden<'datei'>): boolean => dauer > KURZ;
