import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { ausschnittBei } from '../../lib/bild/zuschnitt.ts';
import { vfxAktiv } from '../../lib/effekte/vfxkette.ts';
import type { Malauftrag } from '../../lib/export/malauftrag.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { MaskenAlpha } from '../../lib/freistellen/maske.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { bildrechner } from '../gl/bildrechner.ts';
import { type VfxRechner, vfxStand, vfxWerk } from '../gl/vfxwerk.ts';
import { freistellen } from '../masken/freistellen.ts';
import { bildRechnen } from './stufen.ts';

const OHNE_GRAFIKKARTE = 'Die Effekte brauchen die Grafikkarte, und die steht hier nicht zur Verfügung';

const OHNE_GRENZE = { arbeitsmass: Number.POSITIVE_INFINITY, ausschnittsmass: Number.POSITIVE_INFINITY };

const rohflaeche = arbeitsflaeche();
const fertigflaeche = arbeitsflaeche();

/** What computes effects in this window; fails in words for the user where that is impossible. */
export function effektwerk(): VfxRechner {
  const werk = vfxWerk();
  if (!werk) throw new Error(`${OHNE_GRAFIKKARTE}: ${vfxStand().grund}.`);
  return werk;
}

/** The picture of which a part was sent. */
function rohbild(roh: ArrayBuffer, { mass, teil }: Pick<Malauftrag, 'mass' | 'teil'>): HTMLCanvasElement {
  const stift = rohflaeche(mass.b, mass.h);
  stift.putImageData(new ImageData(new Uint8ClampedArray(roh), teil.b, teil.h), teil.x, teil.y);
  return stift.canvas;
}

/** The subject of a picture. No film is written with a background that the user has taken away. */
async function motiv(clip: Clip, bild: HTMLCanvasElement, mass: Pixelmass): Promise<MaskenAlpha> {
  try {
    return await freistellen(clip, bild, mass);
  } catch (cause) {
    throw new Error(`Der Hintergrund ließ sich nicht freistellen: ${fehlerworte(cause)}`, { cause });
  }
}

/** Does everything to a picture of a clip that happens before it is laid into the frame, as the monitor does it. */
export async function bildFertigstellen(
  roh: ArrayBuffer,
  u: Sekunden<'clip'>,
  auftrag: Malauftrag,
): Promise<Uint8ClampedArray<ArrayBuffer>> {
  const {
    clip,
    medium,
    rahmen,
    mass,
    gezeigt: { b, h },
  } = auftrag;
  const maske = clip.kiMaske?.an ? await motiv(clip, rohbild(roh, auftrag), mass) : null;
  // Meanwhile another order may have used the surface.
  const von = rohbild(roh, auftrag);
  for (;;) {
    const rechner = bildrechner();
    if (vfxAktiv(clip)) effektwerk();
    const { quelle, masse, ausschnitt } = bildRechnen(
      { quelle: von, masse: mass, ausschnitt: ausschnittBei(clip, u, mass) },
      { clip, u, rahmen, ...OHNE_GRENZE, quellfarbe: () => medium?.farbe, subjekt: () => maske },
    );
    const [x, y] = [ausschnitt.x * masse.b, ausschnitt.y * masse.h];
    const [breite, hoehe] = [ausschnitt.b * masse.b, ausschnitt.h * masse.h];
    const passt = x === 0 && y === 0 && breite === b && hoehe === h;
    let data = passt ? rechner?.pixel(quelle) : null;
    if (!data) {
      const fertig = fertigflaeche(b, h);
      fertig.drawImage(quelle, x, y, breite, hoehe, 0, 0, b, h);
      data = fertig.getImageData(0, 0, b, h).data;
    }
    // Had the system taken the graphics card away meanwhile, there would be nothing in the picture.
    if (bildrechner() === rechner) return data;
  }
}
