import { alsAnteil, innerhalb, umschliessend } from '../../lib/bild/zuschnitt.ts';
import { vfxBlickfeld, vfxWerteBei } from '../../lib/effekte/vfxkette.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { vfxWerk, vorschauTeiler } from '../gl/vfxwerk.ts';
import { type Arbeitsrahmen, arbeitsgroesse } from './arbeitsmass.ts';
import type { Clipbild } from './stufen.ts';

const flaeche = arbeitsflaeche();

/**
 * What shows of a picture after the effects of a clip at clip time `u`; null where the window can't compute any. The next
 * call draws on the same surface.
 */
export function effekteAnwenden(
  { quelle: bild, masse, ausschnitt }: Clipbild,
  clip: Clip,
  u: Sekunden<'clip'>,
  { rahmen, arbeitsmass, vergroebert }: Arbeitsrahmen,
): Clipbild | null {
  const werk = vfxWerk();
  if (!werk) return null;
  const teiler = vergroebert ? vorschauTeiler() : 1;
  if (teiler > 1) vergroebert?.();
  const mass = arbeitsgroesse(masse, arbeitsmass, teiler);
  const { b, h } = mass;
  const schritte = vfxWerteBei(clip, u);
  const da = umschliessend([vfxBlickfeld(schritte, ausschnitt, b / h)], mass);
  const gesucht = umschliessend([ausschnitt], mass);
  const stift = flaeche(da.b, da.h);
  stift.drawImage(bild, -da.x, -da.y, b, h);
  // Grain is as coarse on a small monitor and in a large file as in the frame that the picture fits into.
  const k = Math.min(rahmen.b / masse.b, rahmen.h / masse.h);
  const gezeigt = { b: masse.b * k, h: masse.h * k };
  const quelle = werk.rechne(stift.canvas, schritte, b, h, u, gezeigt, { da, gesucht });
  return quelle && { quelle, masse: gesucht, ausschnitt: innerhalb(ausschnitt, alsAnteil(gesucht, mass)) };
}
