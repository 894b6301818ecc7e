import type { Rechenarbeiten } from './auftragsdienst.ts';

/** Every kind of job that this page computes. */
export const ARBEITEN: Rechenarbeiten = {};
