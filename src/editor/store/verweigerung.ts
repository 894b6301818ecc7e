import type { Projekt } from '../../lib/projekt/typen.ts';
import { sperreVerletzt } from '../../lib/zeitachse/sperre.ts';

/** Ends an action whose write is refused; the message is the sentence for the user. */
export class Verweigerung extends Error {}

/** Nothing changes what lies on a locked track, whichever way it comes. */
export function sperrenAchten(vorher: Projekt, nachher: Projekt): void {
  const grund = sperreVerletzt(vorher, nachher);
  if (grund) throw new Verweigerung(grund);
}
