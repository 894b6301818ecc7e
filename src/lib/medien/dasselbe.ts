import type { Medium } from '../projekt/typen.ts';
import type { Probeergebnis } from './typen.ts';

/** Seconds by which the lengths of a file and its copy may differ. */
export const GLEICH_LANG = 0.5;

/**
 * Whether a file that was just read is the one that a project knows. Cameras give their files the same names over and
 * over; only old projects don't know what was in a file.
 */
export const istDasselbe = (medium: Medium, gelesen: Probeergebnis): boolean =>
  medium.inhaltAbdruck
    ? medium.inhaltAbdruck === gelesen.inhaltAbdruck
    : medium.kind === gelesen.kind && Math.abs(medium.duration - gelesen.duration) < GLEICH_LANG;
