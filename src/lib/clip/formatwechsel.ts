import { hatKf } from '../keyframes/liste.ts';
import { type Lagefelder, lageFuer } from '../medien/lage.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { istGesperrt } from '../zeitachse/sperre.ts';
import type { Clippatch } from './patchen.ts';

const LAGE = ['scale', 'posX', 'posY'] as const;
/** A clip that lies closer to its automatic place hasn't been moved. */
const UNBERUEHRT = 0.02;

const liegtWie = (clip: Clip, lage: Lagefelder) =>
  LAGE.every((feld) => Math.abs(clip[feld] - lage[feld]) <= UNBERUEHRT);

/** The size of what a clip shows of a file; null without a picture. */
function bildgroesse({ type, assetId }: Clip, assets: Projekt['assets']) {
  const medium = type === 'media' && assetId ? assets[assetId] : undefined;
  return medium?.width && medium.height ? medium : null;
}

/** Clips with a picture, whether or not a new format moves them. */
export const bildclips = ({ clips, assets }: Pick<Projekt, 'clips' | 'assets'>): Clip[] =>
  clips.filter((clip) => bildgroesse(clip, assets));

/**
 * What to write into the clips that still lie where they were put, so that they fill a frame of another size. Those on
 * locked tracks stay.
 */
export function formatPatches(
  { clips, tracks, assets, settings }: Pick<Projekt, 'clips' | 'tracks' | 'assets' | 'settings'>,
  breite: number,
  hoehe: number,
): Clippatch[] {
  const gesperrt = istGesperrt(tracks);
  return clips.flatMap((clip) => {
    const medium = bildgroesse(clip, assets);
    if (!medium || gesperrt(clip) || clip.platz || clip.zuschnitt || LAGE.some((feld) => hatKf(clip, feld)))
      return [];
    const bisher = lageFuer(medium.width, medium.height, settings.width, settings.height, true);
    if (!liegtWie(clip, bisher)) return [];
    // Nobody knows whether a picture that just fits was to fill the frame. An upright one would lose most of itself.
    const fuellen = bisher.scale > 1 + UNBERUEHRT || medium.width >= medium.height || breite <= hoehe;
    return [{ id: clip.id, patch: lageFuer(medium.width, medium.height, breite, hoehe, fuellen) }];
  });
}
