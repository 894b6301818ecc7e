import type { Clip, Projekt } from '../projekt/typen.ts';
import { linienlaenge } from '../sticker/standard.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { bildspuren } from './bildspuren.ts';
import { sichtbareClips } from './filmclips.ts';

/**
 * What may lie over a recording to hide something of it, such as a sticker on a face. Nobody can tell whether it does: where
 * it parts from the picture below, the user is asked to look.
 */

type Schnitt = Pick<Projekt, 'clips' | 'tracks'>;

const istAufkleber = ({ sticker }: Clip): boolean => sticker !== undefined && !linienlaenge(sticker);

/** What the film shows over a clip and may hide something of it: stickers, and the same recording once more. */
export function deckelUeber(schnitt: Schnitt, clip: Clip): Clip[] {
  const hoehe = new Map(bildspuren(schnitt).map(({ id, index }) => [id, index]));
  const eigene = hoehe.get(clip.trackId) ?? -1;
  return sichtbareClips(schnitt).filter(
    (einer) =>
      (istAufkleber(einer) || (einer.assetId && einer.assetId === clip.assetId)) &&
      hoehe.get(einer.trackId)! > eigene &&
      einer.start < clipEnde(clip) &&
      clipEnde(einer) > clip.start,
  );
}

/** What to say when the frame has got another shape; empty without stickers. */
export const aufkleberPruefen = (schnitt: Schnitt): string =>
  sichtbareClips(schnitt).some(istAufkleber)
    ? 'Aufkleber liegen jetzt anders über dem Bild: Sieh nach, ob sie noch verdecken, was sie sollen.'
    : '';
