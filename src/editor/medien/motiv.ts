/*
 * Takes a small picture from a media file at the given second, has a mask made from it and derives
 * the subject's point from that mask.
 */
import type { Wunsch } from '../../lib/arbeit.ts';
import { motivpunkt } from '../../lib/formatwechsel/motivpunkt.ts';
import type { Motivfund } from '../../lib/formatwechsel/typen.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { maskeFuer } from '../../modelle/hintergrund.ts';
import { dateibild } from './dateibild.ts';

const BILDHOEHE = 320;
const MASKENKANTE = 224;

/** The subject at a second of a file; null when there is no picture. */
export async function motivBei(
  medium: Medium,
  zeit: Sekunden<'datei'>,
  wunsch: Wunsch,
): Promise<Motivfund | null> {
  const bild = await dateibild(medium, zeit, BILDHOEHE).catch(() => null);
  if (!bild) return null;
  const maske = await maskeFuer(bild, MASKENKANTE, wunsch).catch(() => null);
  // Without a mask punkt is null, yet the find still names file and second; only a missing picture
  // makes the whole result null.
  return { assetId: medium.id, zeit, punkt: maske && motivpunkt(maske) };
}
