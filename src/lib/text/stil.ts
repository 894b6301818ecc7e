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

/** A stored number; another one where a file holds something else. */
export const zahl = (wert: unknown, vorgabe: number): number =>
  Number.isFinite(wert) ? (wert as number) : vorgabe;
const text = (wert: unknown, vorgabe: string) => (typeof wert === 'string' && wert) || vorgabe;

/** Given fields with the layout fields of a stored style added. */
export function satzStilAus<T extends object>(stil: Partial<TextStil>, felder: T): T & Satzfelder {
  return {
    ...felder,
    autoUmbruch: stil.autoUmbruch === true,
    maxBreite: zahl(stil.maxBreite, 1 - 2 * SICHER_RAND),
    sicherRand: zahl(stil.sicherRand, SICHER_RAND),
  };
}

/** A stored style with every default filled in; what a file holds in a wrong form counts as missing. */
export function textStilNormal(stil: Partial<TextStil>): TextstilVoll {
  const verlauf = Array.isArray(stil.verlauf) ? stil.verlauf.filter((farbe) => text(farbe, '')) : [];
  return satzStilAus(stil, {
    content: stil.content == null ? '' : String(stil.content),
    size: Math.max(0, zahl(stil.size, 0)) || 72,
    color: text(stil.color, '#ffffff'),
    align: stil.align === 'left' || stil.align === 'right' ? stil.align : 'center',
    x: begrenzt(zahl(stil.x, 0.5), 0, 1),
    y: begrenzt(zahl(stil.y, 0.82), 0, 1),
    font: text(stil.font, STANDARD_FONT),
    weight: begrenzt(zahl(Number(stil.weight), 0) || 700, 1, 1000),
    italic: Boolean(stil.italic),
    uppercase: Boolean(stil.uppercase),
    tracking: zahl(stil.tracking, 0),
    lineHeight: zahl(stil.lineHeight, 0) || 1.18,
    outlineWidth: Math.max(0, zahl(stil.outlineWidth, 0)),
    outlineColor: text(stil.outlineColor, '#000000'),
    shadow: Boolean(stil.shadow),
    glow: text(stil.glow, ''),
    glowStaerke: Math.max(0, zahl(stil.glowStaerke, 0)),
    verlauf: verlauf.length < 2 ? null : verlauf,
    verlaufRichtung: stil.verlaufRichtung === 'waagerecht' ? 'waagerecht' : 'senkrecht',
    box: Boolean(stil.box),
    boxColor: text(stil.boxColor, '#000000'),
    boxOpacity: begrenzt(zahl(stil.boxOpacity, 0.55), 0, 1),
    boxRadius: Math.max(0, zahl(stil.boxRadius, 0)),
    boxPadX: Math.max(0, zahl(stil.boxPadX, 0.3)),
    boxPadY: Math.max(0, zahl(stil.boxPadY, 0.16)),
    boxPerLine: stil.boxPerLine !== false,
    hervorArt: stil.hervorArt === 'kasten' || stil.hervorArt === 'wachsen' ? stil.hervorArt : 'farbe',
    hervorFarbe: text(stil.hervorFarbe, '#ffd400'),
    hervorSkala: zahl(stil.hervorSkala, 0) || 1.12,
  });
}
