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

/** The picture at a data address, once it can be drawn without a pause. */
export function fertigesBild(adresse: string): ImageBitmap | null {
  const da = bilder.get(adresse);
  if (da === undefined) void laden(adresse);
  return da ?? null;
}

async function laden(adresse: string): Promise<void> {
  bilder.set(adresse, null);
  const [aeltestes] = bilder;
  if (aeltestes && bilder.size > GRENZE) {
    bilder.delete(aeltestes[0]);
    aeltestes[1]?.close();
  }
  try {
    const datei = await (await fetch(adresse)).blob();
    const bild = await createImageBitmap(datei, { resizeHeight: HOEHE, resizeQuality: 'high' });
    if (bilder.has(adresse)) bilder.set(adresse, bild);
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
