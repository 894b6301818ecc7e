import { hatKf } from '../keyframes/liste.ts';
import { type Lage, lageFuer } from '../medien/lage.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Clippatch } from './patchen.ts';

const LAGE = ['scale', 'posX', 'posY'] as const;
/** A clip that lies closer to its automatic place hasn't been moved. */
const UNBERUEHRT = 0.02;

const liegtWie = (clip: Clip, lage: Lage) =>
  LAGE.every((feld) => Math.abs(clip[feld] - lage[feld]) <= UNBERUEHRT);

/** What to write into the clips that still lie where they were put, so that they fill a frame of another size. */
export function formatPatches(
  { clips, assets, settings }: Pick<Projekt, 'clips' | 'assets' | 'settings'>,
  breite: number,
  hoehe: number,
): Clippatch[] {
  return clips.flatMap((clip) => {
    const medium = clip.assetId ? assets[clip.assetId] : undefined;
    if (clip.type !== 'media' || !medium?.width || !medium.height) return [];
    if (clip.platz || clip.zuschnitt || LAGE.some((feld) => hatKf(clip, feld))) return [];
    const bisher = lageFuer(medium.width, medium.height, settings.width, settings.height, true);
    if (!liegtWie(clip, bisher)) return [];
    return [{ id: clip.id, patch: lageFuer(medium.width, medium.height, breite, hoehe, true) }];
  });
}
