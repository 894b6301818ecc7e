import { eingangsWuerfel } from '../../../lib/farbe/eingang.ts';
import { wuerfelAufBild } from '../../../lib/farbe/wuerfel.ts';
import type { Quellfarbe } from '../../../lib/projekt/farbtypen.ts';

/** Decoded pictures that are kept. */
const GRENZE = 2000;

/** Height in which they are kept: that of a tile's picture, and never more than a filmstrip has. */
const HOEHE = Math.min(110, Math.ceil(64 * globalThis.devicePixelRatio));

/**
 * Pictures by address, null while they load. An element would lose its pixels when memory is short, and the lane that
 * draws it next would have to wait for them.
 */
const bilder = new Map<string, ImageBitmap | null>();
const abonnenten = new Set<() => void>();
let meldung = 0;

/** Calls back when a picture can be drawn that could not be before; gives the way to stop that. */
export function bilderAbonnieren(rueckruf: () => void): () => void {
  abonnenten.add(rueckruf);
  return () => {
    abonnenten.delete(rueckruf);
  };
}

/** The picture at a data address in the colours of the project, once it can be drawn without a pause. */
export function fertigesBild(adresse: string, farbe?: Quellfarbe): ImageBitmap | null {
  const wuerfel = farbe ? eingangsWuerfel(farbe) : null;
  const name = wuerfel ? `${farbe!.transfer}|${farbe!.gamut}|${adresse}` : adresse;
  const da = bilder.get(name);
  if (da === undefined) void laden(name, adresse, wuerfel);
  return da ?? null;
}

/** The same picture in other colours. */
function umgefaerbt(bild: ImageBitmap, wuerfel: Float32Array): ImageBitmap {
  const flaeche = new OffscreenCanvas(bild.width, bild.height);
  const stift = flaeche.getContext('2d', { willReadFrequently: true })!;
  stift.drawImage(bild, 0, 0);
  bild.close();
  const punkte = stift.getImageData(0, 0, flaeche.width, flaeche.height);
  wuerfelAufBild(punkte.data, wuerfel);
  stift.putImageData(punkte, 0, 0);
  return flaeche.transferToImageBitmap();
}

async function laden(name: string, adresse: string, wuerfel: Float32Array | null): Promise<void> {
  bilder.set(name, null);
  const [aeltestes] = bilder;
  if (aeltestes && bilder.size > GRENZE) {
    bilder.delete(aeltestes[0]);
    aeltestes[1]?.close();
  }
  try {
    const datei = await (await fetch(adresse)).blob();
    const gelesen = await createImageBitmap(datei, { resizeHeight: HOEHE, resizeQuality: 'high' });
    const bild = wuerfel ? umgefaerbt(gelesen, wuerfel) : gelesen;
    if (bilder.has(name)) bilder.set(name, bild);
    else bild.close();
  } catch {
    // A broken picture stays away.
    return;
  }
  if (!meldung) meldung = requestAnimationFrame(melden);
}

/** Pictures come in by the dozen; whoever waits draws once for all that a frame brings. */
function melden() {
  meldung = 0;
  for (const rueckruf of [...abonnenten]) rueckruf();
}
