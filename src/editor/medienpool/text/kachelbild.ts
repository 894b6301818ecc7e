import { type Textvorlage, vorlageStil } from '../../../lib/textvorlagen/vorlage.ts';
import { messeText } from '../../../zeichnen/text/textsatz.ts';
import { drawText } from '../../../zeichnen/text/zeichnen.ts';
import type { Vorlagenansicht } from './ansicht.ts';

const DUNKEL = '#121214';
const HELL = '#ededeb';

/** Size of a tile's picture in pixels of the layout. */
export const KACHEL_BREITE = 150;
export const KACHEL_HOEHE = 104;

/** Shares of a tile that a whole title may take. */
const FUELLUNG = { b: 0.86, h: 0.8 };
/** Room around a title in its frame, as a share of its height. */
const UMGEBUNG = 0.3;

interface Rahmen {
  width: number;
  height: number;
}

/**
 * Draws a template on a tile: laid out in the project's frame, as it will be inserted, and so near that the text fills
 * the tile. "imBild" stays within the frame and shows a light and a dark ground.
 */
export function kachelZeichnen(
  leinwand: HTMLCanvasElement,
  vorlage: Textvorlage,
  { width, height }: Rahmen,
  ansicht: Vorlagenansicht,
): void {
  const dichte = Math.min(2, devicePixelRatio || 1);
  const [breite, hoehe] = [Math.round(KACHEL_BREITE * dichte), Math.round(KACHEL_HOEHE * dichte)];
  Object.assign(leinwand, { width: breite, height: hoehe });
  const stift = leinwand.getContext('2d')!;
  stift.fillStyle = DUNKEL;
  stift.fillRect(0, 0, breite, hoehe);

  const stil = vorlageStil(vorlage, width, height);
  const { x, y, w, h } = messeText(stift, stil, width, height);
  const mitte = { x: x + w / 2, y: y + h / 2 };
  const blick = { b: Math.max(1, w) / FUELLUNG.b, h: Math.max(1, h) / FUELLUNG.h };
  if (ansicht === 'imBild') {
    stift.fillStyle = HELL;
    stift.fillRect(0, 0, breite / 2, hoehe);
    blick.b = w + 2 * UMGEBUNG * h;
    blick.h = h + 2 * UMGEBUNG * h;
  }
  const skala = Math.min(breite / blick.b, hoehe / blick.h);
  const [b, t] = [breite / skala, hoehe / skala];
  const imRahmen = (wert: number, weite: number, ganz: number) => Math.max(0, Math.min(wert, ganz - weite));
  const links = mitte.x - b / 2;
  const oben = mitte.y - t / 2;
  stift.scale(skala, skala);
  if (ansicht === 'imBild') stift.translate(-imRahmen(links, b, width), -imRahmen(oben, t, height));
  else stift.translate(-links, -oben);
  drawText(stift, stil, width, height);
}
