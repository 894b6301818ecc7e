import type { Exportausgabe } from './nutzlast.ts';

/** Endings that a file may have for each codec, the usual one first. */
export const EXPORT_ENDUNGEN: Record<Exportausgabe['codec'], readonly string[]> = {
  h264: ['.mp4', '.mov'],
  h265: ['.mp4', '.mov'],
  prores: ['.mov'],
  audio: ['.m4a', '.wav'],
  aeUebergabe: ['.mov'],
};
