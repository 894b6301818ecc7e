import { begrenzt } from './begrenzt.ts';

/** How far a fade of some seconds has come, from 0 to 1. One of no length is always whole, also a hair before its start. */
export const eingeblendet = (vergangen: number, dauer: number): number =>
  dauer > 0 ? begrenzt(vergangen / dauer, 0, 1) : 1;
