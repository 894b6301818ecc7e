import type { Clip } from '../projekt/typen.ts';

/** What the base fields of a clip hold until someone changes them. */
export const CLIP_GRUNDWERTE = {
  in: 0,
  speed: 1,
  volume: 1,
  muted: false,
  opacity: 1,
  scale: 1,
  posX: 0,
  posY: 0,
  rotation: 0,
  fadeIn: 0,
  fadeOut: 0,
} as const satisfies Partial<Clip>;

/** Colours that tell the clips of neighbouring media apart on the timeline. */
const CLIP_FARBEN = ['#2e2e33', '#35353b', '#3c3c43', '#43434b', '#4a4a53', '#51515b'] as const;

/** Colours of clips without a medium, by what made them. */
export const CLIPFARBE = {
  text: '#f0a02c',
  sticker: '#3d9bf5',
  untertitel: '#22c1a4',
  afterEffects: '#e0913a',
} as const;

/** Timeline colour of a medium's clips; `stelle` is its place in the order of import. */
export function medienFarbe(stelle: number): string {
  return CLIP_FARBEN[Math.max(0, stelle) % CLIP_FARBEN.length]!;
}
