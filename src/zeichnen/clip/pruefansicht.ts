import { FREISTELLEN_STANDARD } from '../../lib/freistellen/standard.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import type { Bildstufe } from './stufen.ts';

/** How the user checks a clip without its background: against a ground, or as its mask alone. No film shows that. */

const GRUENDE = { hell: '#f2f2f2', dunkel: '#161616' };
const KAROS = ['#8c8c8c', '#b4b4b4'] as const;
/** Squares of the chessboard along a picture's width. */
const KAROZAHL = 40;

const flaeche = arbeitsflaeche();

const werteVon = ({ kiMaske }: Clip) => ({ ...FREISTELLEN_STANDARD, ...kiMaske });

/** Whether the user checks a clip now. */
export function wirdGeprueft(clip: Clip): boolean {
  const { an, nurMaske, pruefgrund } = werteVon(clip);
  return an && (nurMaske || pruefgrund !== 'aus');
}

function schachbrett(stift: CanvasRenderingContext2D): CanvasPattern {
  const karo = Math.max(2, Math.round(stift.canvas.width / KAROZAHL));
  const muster = new OffscreenCanvas(2 * karo, 2 * karo);
  const feld = muster.getContext('2d')!;
  for (const i of [0, 1, 2, 3]) {
    feld.fillStyle = KAROS[i === 0 || i === 3 ? 0 : 1];
    feld.fillRect((i % 2) * karo, Math.floor(i / 2) * karo, karo, karo);
  }
  return stift.createPattern(muster, 'repeat')!;
}

/** Lays the ground below the finished picture. */
export const pruefansicht: Bildstufe['rechnen'] = (bild, auftrag) => {
  if (!auftrag.pruefansicht) return null;
  const { nurMaske, pruefgrund } = werteVon(auftrag.clip);
  const { b, h } = bild.masse;
  const stift = flaeche(b, h);
  stift.drawImage(bild.quelle, 0, 0, b, h);
  if (nurMaske) {
    stift.globalCompositeOperation = 'source-in';
    stift.fillStyle = '#fff';
    stift.fillRect(0, 0, b, h);
  }
  stift.globalCompositeOperation = 'destination-over';
  if (nurMaske) stift.fillStyle = '#000';
  else if (pruefgrund === 'schachbrett') stift.fillStyle = schachbrett(stift);
  else if (pruefgrund !== 'aus') stift.fillStyle = GRUENDE[pruefgrund];
  stift.fillRect(0, 0, b, h);
  return { ...bild, quelle: stift.canvas };
};
