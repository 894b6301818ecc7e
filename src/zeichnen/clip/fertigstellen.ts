import { ausschnittBei } from '../../lib/bild/zuschnitt.ts';
import type { Malauftrag } from '../../lib/export/malauftrag.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { type VfxRechner, vfxWerk } from '../gl/vfxwerk.ts';
import { eingangFuer } from './farben.ts';
import { bildRechnen } from './stufen.ts';

const OHNE_GRAFIKKARTE =
  'Die Effekte brauchen die Grafikkarte, und die steht hier nicht zur Verfügung. In den Einstellungen unter „Effekte“ steht, woran es liegt.';

const OHNE_GRENZE = { arbeitsmass: Number.POSITIVE_INFINITY, ausschnittsmass: Number.POSITIVE_INFINITY };

const rohflaeche = arbeitsflaeche();
const fertigflaeche = arbeitsflaeche();

/** What computes effects in this window; fails in words for the user where that is impossible. */
export function effektwerk(): VfxRechner {
  const werk = vfxWerk();
  if (!werk) throw new Error(OHNE_GRAFIKKARTE);
  return werk;
}

/** Does everything to a picture of a clip that happens before it is laid into the frame, as the monitor does it. */
export function bildFertigstellen(
  roh: ArrayBuffer,
  u: number,
  { clip, medium, rahmen, mass, gezeigt: { b, h } }: Malauftrag,
): Uint8ClampedArray<ArrayBuffer> {
  const von = rohflaeche(mass.b, mass.h);
  von.putImageData(new ImageData(new Uint8ClampedArray(roh), mass.b, mass.h), 0, 0);
  for (;;) {
    const werk = effektwerk();
    const { quelle, masse, ausschnitt } = bildRechnen(
      { quelle: von.canvas, masse: mass, ausschnitt: ausschnittBei(clip, u, mass) },
      { clip, u, rahmen, ...OHNE_GRENZE, eingang: () => eingangFuer(medium) },
    );
    const [x, y] = [ausschnitt.x * masse.b, ausschnitt.y * masse.h];
    const fertig = fertigflaeche(b, h);
    fertig.drawImage(quelle, x, y, ausschnitt.b * masse.b, ausschnitt.h * masse.h, 0, 0, b, h);
    const { data } = fertig.getImageData(0, 0, b, h);
    // Had the system taken the graphics card away meanwhile, there would be nothing in the picture.
    if (vfxWerk() === werk) return data;
  }
}
