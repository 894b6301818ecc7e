import type { AdsPlan } from '../projekt/anzeigentypen.ts';
import type { Projekt } from '../projekt/typen.ts';
import { zeitachseMit } from '../zeitachse/sequenzen.ts';

/** Id of the timeline in which the user may have gone on with an ad; null when it is gone, or nothing is left in it. */
export const zeitachseDerAd = (projekt: Projekt, { seqId }: Pick<AdsPlan, 'seqId'>): string | null =>
  seqId && zeitachseMit(projekt, seqId)?.clips.length ? seqId : null;
