import { spurmatteNach } from '../../lib/effekte/spurmatten.ts';
import { svgFilter } from '../../lib/effekte/svgfilter.ts';
import { arbeitsflaeche } from '../flaeche.ts';

const flaeche = arbeitsflaeche();

/** Turns brightness into opacity; what is transparent counts as black. */
const HELLIGKEIT_ALS_DECKUNG = svgFilter(
  `<feColorMatrix values='0 0 0 0 1 0 0 0 0 1 0 0 0 0 1 0.2126 0.7152 0.0722 0 0'/>`,
  `<feComposite operator='in' in2='SourceAlpha'/>`,
);

/**
 * A layer as a stencil of some kind (an id of `SPURMATTEN`): white, and opaque where the clip below shows. Null for
 * an unknown kind. The next call draws on the same surface.
 */
export function matteAlsAlpha(
  ebene: CanvasImageSource,
  art: string,
  breite: number,
  hoehe: number,
): HTMLCanvasElement | null {
  const matte = spurmatteNach(art);
  if (!matte) return null;
  const stift = flaeche(breite, hoehe);
  stift.fillStyle = '#fff';
  stift.fillRect(0, 0, breite, hoehe);
  stift.globalCompositeOperation = matte.um ? 'destination-out' : 'destination-in';
  if (matte.luma) stift.filter = HELLIGKEIT_ALS_DECKUNG;
  stift.drawImage(ebene, 0, 0, breite, hoehe);
  return stift.canvas;
}
