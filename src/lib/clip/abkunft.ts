import type { Clip } from '../projekt/typen.ts';

/** Whether two clips show the same recording, be it stabilised or as it was shot. */
export const gleicheAufnahme = (a: Clip, b: Clip): boolean =>
  (a.stabilOriginal ?? a.assetId) === (b.stabilOriginal ?? b.assetId);

/** Times of cuts are rounded. */
const SPIEL = 0.001;

/** Whether a clip shows nothing of its recording but what another one shows, too. */
export const zeigtTeilVon = (neu: Clip, alter: Clip): boolean =>
  gleicheAufnahme(neu, alter) && neu.in >= alter.in - SPIEL && neu.out <= alter.out + SPIEL;

/** Whether a new clip was cut from another one, of which `rest` is left. A copy shows what is still there. */
export const istSchnittstueck = (neu: Clip, alter: Clip, rest: Clip | undefined): boolean =>
  zeigtTeilVon(neu, alter) && (!rest || neu.in >= rest.out - SPIEL || neu.out <= rest.in + SPIEL);
