import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { vfxWerteBei } from '../../lib/effekte/vfxkette.ts';
import type { Clip, Rechteck } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { vfxWerk, vorschauTeiler } from '../gl/vfxwerk.ts';
import { type Arbeitsrahmen, arbeitsgroesse } from './arbeitsmass.ts';

const flaeche = arbeitsflaeche();

/**
 * A picture after the effects of a clip at clip time `u`; null where the window can't compute any. With `teil`, in shares
 * of its size, only that is right. The next call draws on the same surface.
 */
export function effekteAnwenden(
  bild: CanvasImageSource,
  masse: Pixelmass,
  clip: Clip,
  u: Sekunden<'clip'>,
  { rahmen, arbeitsmass, vergroebert }: Arbeitsrahmen,
  teil?: Rechteck,
): { quelle: OffscreenCanvas; masse: Pixelmass } | null {
  const werk = vfxWerk();
  if (!werk) return null;
  const teiler = vergroebert ? vorschauTeiler() : 1;
  if (teiler > 1) vergroebert?.();
  const { b, h } = arbeitsgroesse(masse, arbeitsmass, teiler);
  const stift = flaeche(b, h);
  stift.drawImage(bild, 0, 0, b, h);
  // Grain is as coarse on a small monitor and in a large file as in the frame that the picture fits into.
  const k = Math.min(rahmen.b / masse.b, rahmen.h / masse.h);
  const gezeigt = { b: masse.b * k, h: masse.h * k };
  const quelle = werk.rechne(stift.canvas, vfxWerteBei(clip, u), b, h, u, gezeigt, teil);
  return quelle && { quelle, masse: { b, h } };
}
