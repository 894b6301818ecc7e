import type { Punkt } from '../bild/punkt.ts';
import type { StickerStil, TextStil, VfxGlied } from '../projekt/stile.ts';
import type { Keyframe } from '../projekt/typen.ts';

/** The groups of the motion graphics templates in display order. */
export const MG_GRUPPEN = ['Bauchbinde', 'Titel', 'Hinweis', 'Abschluss'] as const;

/** One clip of a template. */
export interface MgTeil {
  /** Seconds from the start of the template to that of the clip. */
  ab: number;
  /** Parts of one layer share a track; a higher layer covers a lower one. */
  ebene: number;
  label: string;
  /** `x` and `y` are shares of the frame. */
  text?: TextStil & Punkt;
  /** A shape, named by `zeichen`. */
  sticker?: Partial<StickerStil> & Pick<StickerStil, 'zeichen' | 'groesse'> & Punkt;
  kf: Partial<Record<'posX' | 'posY' | 'scale' | 'opacity', Keyframe[]>>;
  vfx?: Pick<VfxGlied, 'art' | 'werte'>[];
}

/** A small animated composition of titles and shapes. */
export interface MgVorlagenEintrag {
  id: string;
  name: string;
  gruppe: (typeof MG_GRUPPEN)[number];
  dauer: number;
  hinweis: string;
  /** The texts that the user gives. */
  felder: readonly { key: string; name: string; standard: string }[];
  /** The point of the frame that the composition keeps in a frame of another shape. */
  anker: readonly [x: number, y: number];
  teile: (texte: Readonly<Record<string, string>>, farbe: string) => MgTeil[];
}
