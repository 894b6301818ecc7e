import type { Clip } from '../projekt/typen.ts';

/** A clip without all that makes it a window of a short. */
export const ohneFenster = ({
  zuschnitt,
  zuschnittKf,
  zuschnittFest,
  platz,
  teiltMit,
  shortsGruppe,
  shortsZone,
  shortsLayout,
  shortsStueck,
  ...clip
}: Clip): Clip => clip;
