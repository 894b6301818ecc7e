import { begrenzt } from '../begrenzt.ts';
import type { TextStil } from '../projekt/stile.ts';

/** Smallest safe margin of a title as a share of the frame's width and height. */
export const SICHER_RAND = 0.06;
/** Font families of a title that names none. */
export const STANDARD_FONT = '"Segoe UI", "IBM Plex Sans", system-ui, -apple-system, sans-serif';

/** The layout fields of a style; a stored style without them is neither wrapped nor moved. */
export type Satzfelder = Required<Pick<TextStil, 'autoUmbruch' | 'maxBreite' | 'sicherRand'>>;

/** Everything that the drawing of a title reads, with no field missing. */
export interface TextstilVoll extends Satzfelder {
  content: string;
  size: number;
  color: string;
  align: 'left' | 'center' | 'right';
  x: number;
  y: number;
  font: string;
  weight: number;
  italic: boolean;
  uppercase: boolean;
  tracking: number;
  lineHeight: number;
  outlineWidth: number;
  outlineColor: string;
  shadow: boolean;
  glow: string;
  glowStaerke: number;
  verlauf: readonly string[] | null;
  verlaufRichtung: 'senkrecht' | 'waagerecht';
  box: boolean;
  boxColor: string;
  boxOpacity: number;
  boxRadius: number;
  boxPadX: number;
  boxPadY: number;
  boxPerLine: boolean;
  hervorArt: 'farbe' | 'kasten' | 'wachsen';
  hervorFarbe: string;
  hervorSkala: number;
}

/** A number that a style holds, or the default where there is none. */
export const zahlOder = (wert: unknown, vorgabe: number): number =>
  Number.isFinite(wert) ? (wert as number) : vorgabe;

/** Given fields with the layout fields of a stored style added. */
export function satzStilAus<T extends object>(stil: Partial<TextStil>, felder: T): T & Satzfelder {
  return {
    ...felder,
    autoUmbruch: stil.autoUmbruch === true,
    maxBreite: zahlOder(stil.maxBreite, 1 - 2 * SICHER_RAND),
    sicherRand: zahlOder(stil.sicherRand, SICHER_RAND),
  };
}

/** A stored style with every default filled in. */
export function textStilNormal(stil: Partial<TextStil>): TextstilVoll {
  return satzStilAus(stil, {
    content: stil.content ?? '',
    size: Math.max(0, zahlOder(stil.size, 0)) || 72,
    color: stil.color || '#ffffff',
    align: stil.align ?? 'center',
    x: begrenzt(zahlOder(stil.x, 0.5), 0, 1),
    y: begrenzt(zahlOder(stil.y, 0.82), 0, 1),
    font: stil.font || STANDARD_FONT,
    weight: begrenzt(zahlOder(stil.weight, 700), 1, 1000),
    italic: stil.italic ?? false,
    uppercase: stil.uppercase ?? false,
    tracking: zahlOder(stil.tracking, 0),
    lineHeight: zahlOder(stil.lineHeight, 0) || 1.18,
    outlineWidth: Math.max(0, zahlOder(stil.outlineWidth, 0)),
    outlineColor: stil.outlineColor || '#000000',
    shadow: stil.shadow ?? false,
    glow: stil.glow ?? '',
    glowStaerke: Math.max(0, zahlOder(stil.glowStaerke, 0)),
    verlauf: stil.verlauf && stil.verlauf.length > 1 ? stil.verlauf : null,
    verlaufRichtung: stil.verlaufRichtung ?? 'senkrecht',
    box: stil.box ?? false,
    boxColor: stil.boxColor || '#000000',
    boxOpacity: begrenzt(zahlOder(stil.boxOpacity, 0.55), 0, 1),
    boxRadius: Math.max(0, zahlOder(stil.boxRadius, 0)),
    boxPadX: Math.max(0, zahlOder(stil.boxPadX, 0.3)),
    boxPadY: Math.max(0, zahlOder(stil.boxPadY, 0.16)),
    boxPerLine: stil.boxPerLine !== false,
    hervorArt: stil.hervorArt ?? 'farbe',
    hervorFarbe: stil.hervorFarbe || '#ffd400',
    hervorSkala: zahlOder(stil.hervorSkala, 0) || 1.12,
  });
}
