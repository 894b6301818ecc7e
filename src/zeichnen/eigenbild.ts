import { eigenerPunkt } from '../lib/bild/titel.ts';
import type { Eigenbild } from '../lib/bild/umriss.ts';
import type { Pixelmass } from '../lib/bild/zelle.ts';
import type { StickerStil } from '../lib/projekt/stile.ts';
import type { Clip } from '../lib/projekt/typen.ts';
import { sichtbares } from './ausschnitt.ts';
import { zeichneSticker } from './sticker/sticker.ts';
import { messeText } from './text/textsatz.ts';

/** Side of the surface on which stickers are measured. */
const PROBE = 256;
/** How far a sticker's shape reaches from its middle at most, in shares of its size. */
const WEITESTE_FORM = 1.1;
/** Room for the ends of a line, in widths of the line. */
const LINIENENDE = 8;

let stift: OffscreenCanvasRenderingContext2D | null = null;
function messflaeche(): OffscreenCanvasRenderingContext2D {
  stift ??= new OffscreenCanvas(PROBE, PROBE).getContext('2d', { willReadFrequently: true })!;
  stift.reset();
  return stift;
}

/** What a title or sticker covers in a frame before its clip moves it. */
export function eigenbild(clip: Clip, rahmen: Pixelmass): Eigenbild {
  if (clip.sticker) return stickerbild(clip.sticker, rahmen);
  const { x, y, w, h } = messeText(messflaeche(), clip.text ?? {}, rahmen.b, rahmen.h);
  const punkt = eigenerPunkt(clip);
  return { x: x - punkt.x * rahmen.b, y: y - punkt.y * rahmen.h, b: w, h, drehung: 0 };
}

/** Nobody knows how far a shape or an emoji reaches but the one who draws it. */
function stickerbild(sticker: StickerStil, { h: hoehe }: Pixelmass): Eigenbild {
  const { groesse, laenge = 0, strichstaerke = 0, drehung } = sticker;
  const reicht = hoehe * (Math.max(groesse, laenge) * WEITESTE_FORM + strichstaerke * LINIENENDE);
  const k = PROBE / 2 / reicht;
  const probe = messflaeche();
  probe.setTransform(k, 0, 0, k, PROBE / 2, PROBE / 2);
  zeichneSticker(probe, { ...sticker, x: 0, y: 0, drehung: 0, deckkraft: 1 }, 0, hoehe);
  const { x, y, b, h } = sichtbares(probe.getImageData(0, 0, PROBE, PROBE)) ?? {
    x: PROBE / 4,
    y: PROBE / 4,
    b: PROBE / 2,
    h: PROBE / 2,
  };
  const mitte = PROBE / 2;
  return { x: (x - mitte) / k, y: (y - mitte) / k, b: b / k, h: h / k, drehung: drehung || 0 };
}
