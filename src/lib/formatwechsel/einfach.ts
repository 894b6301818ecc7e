import type { Clippatch } from '../clip/patchen.ts';
import { hatKf } from '../keyframes/liste.ts';
import { type Lagefelder, lageFuer } from '../medien/lage.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { istGesperrt } from '../zeitachse/sperre.ts';

const LAGE = ['scale', 'posX', 'posY'] as const;
/** A clip that lies closer to its automatic place hasn't been moved. */
const UNBERUEHRT = 0.02;

const liegtWie = (clip: Clip, lage: Lagefelder) =>
  LAGE.every((feld) => Math.abs(clip[feld] - lage[feld]) <= UNBERUEHRT);

/** The clips whose picture a new format places. */
export function bildclips({ clips, tracks, assets }: Pick<Projekt, 'clips' | 'tracks' | 'assets'>): Clip[] {
  const spuren = new Set(tracks.filter(({ kind }) => kind === 'video').map(({ id }) => id));
  return clips.filter(({ type, trackId, assetId }) => {
    const kind = assets[assetId ?? '']?.kind;
    return type === 'media' && spuren.has(trackId) && (kind === 'video' || kind === 'image');
  });
}

/**
 * What to write into the clips that still lie where they were put, so that they fill a frame of another size. Those on
 * locked tracks stay.
 */
export function formatPatches(
  projekt: Pick<Projekt, 'clips' | 'tracks' | 'assets' | 'settings'>,
  breite: number,
  hoehe: number,
): Clippatch[] {
  const { tracks, assets, settings } = projekt;
  const gesperrt = istGesperrt(tracks);
  return bildclips(projekt).flatMap((clip) => {
    const medium = assets[clip.assetId!]!;
    if (
      !medium.width ||
      !medium.height ||
      gesperrt(clip) ||
      clip.platz ||
      clip.zuschnitt ||
      LAGE.some((feld) => hatKf(clip, feld))
    )
      return [];
    const bisher = lageFuer(medium.width, medium.height, settings.width, settings.height, true);
    if (!liegtWie(clip, bisher)) return [];
    // Nobody knows whether a picture that just fits was to fill the frame. An upright one would lose most of itself.
    const fuellen = bisher.scale > 1 + UNBERUEHRT || medium.width >= medium.height || breite <= hoehe;
    return [{ id: clip.id, patch: lageFuer(medium.width, medium.height, breite, hoehe, fuellen) }];
  });
}
