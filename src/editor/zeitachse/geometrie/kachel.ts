import { begrenzt } from '../../../lib/begrenzt.ts';
import type { Clip, Medium, Spur } from '../../../lib/projekt/typen.ts';
import { clipDauer } from '../../../lib/tempo/dauer.ts';
import { KACHEL_RAND } from '../../../lib/zeitachse/masse.ts';

/** Narrower tiles of files show no name. */
const NAME_AB = 54;
/** Titles, subtitles and stickers have nothing but their words and signs: even a few letters tell them apart. */
const SCHRIFT_AB = 24;

const NAMENBAND = 15;
/** Lower tiles need all their height for the picture. */
const NAMENBAND_AB = 34;

/** Clips that cover more layers begin no lower. */
const HOECHSTE_STUFE = 2;

/** Where a tile lies: its lane, and how many layers of clips it covers there. */
export interface Kachellage {
  art: Spur['kind'];
  /** Height of the lane. */
  hoehe: number;
  stufe?: number;
}

/** A clip's tile in pixels. From top to bottom: picture, with the name on it, and sound; a part that is missing is 0 high. */
export interface Kachelmass {
  links: number;
  /** From the lane's upper edge. */
  oben: number;
  breite: number;
  hoehe: number;
  bild: number;
  /** Height of the sound band, whether it plays or not. */
  band: number;
}

/** Whether a clip is heard on its own account; tracks may still be silent. */
function spieltTon(clip: Clip, medium: Medium | undefined): boolean {
  return clip.type === 'media' && Boolean(medium?.hasAudio) && !clip.muted;
}

/** Whether a tile has a sound band: every clip on a sound track has one. */
export function hatTonband(clip: Clip, medium: Medium | undefined, art: Spur['kind']): boolean {
  return art === 'audio' || spieltTon(clip, medium);
}

/** Width of a clip's tile. */
export function kachelBreite(clip: Clip, zoom: number): number {
  return Math.max(8, clipDauer(clip) * zoom);
}

/** Upper edge of a tile. One that covers others leaves a strip of them free, so that they are seen and taken. */
export function kachelOben({ hoehe, stufe = 0 }: Pick<Kachellage, 'hoehe' | 'stufe'>): number {
  const streifen = Math.min(NAMENBAND + 1, Math.round((hoehe - 2 * KACHEL_RAND) * 0.28));
  return KACHEL_RAND + streifen * Math.min(HOECHSTE_STUFE, stufe);
}

/** From this width on a tile has words. */
export const worteAb = ({ type }: Clip): number => (type === 'media' ? NAME_AB : SCHRIFT_AB);

/** Whether a clip's name can be read on its tile: on the picture, or where there is none. */
export function zeigtName(clip: Clip, lage: Kachellage, breite: number): boolean {
  const hoehe = lage.hoehe - KACHEL_RAND - kachelOben(lage);
  const ohneBild = lage.art === 'audio' || clip.type !== 'media';
  return breite >= worteAb(clip) && (ohneBild || hoehe >= NAMENBAND_AB);
}

/** Measures a clip's tile. */
export function kachelMass(
  clip: Clip,
  medium: Medium | undefined,
  lage: Kachellage,
  zoom: number,
): Kachelmass {
  const { art } = lage;
  const breite = kachelBreite(clip, zoom);
  const oben = kachelOben(lage);
  const hoehe = lage.hoehe - KACHEL_RAND - oben;
  const aufTon = art === 'audio';
  const band = aufTon ? hoehe : begrenzt(Math.round(hoehe * 0.38), 14, 26);
  return {
    links: clip.start * zoom,
    oben,
    breite,
    hoehe,
    bild: aufTon ? 0 : spieltTon(clip, medium) ? hoehe - band : hoehe,
    band,
  };
}
