import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { einfarbigMaske } from '../../lib/freistellen/einfarbig.ts';
import { type Kantenwerte, kantenkurve, type MaskenAlpha } from '../../lib/freistellen/maske.ts';
import { SUCHKANTE } from '../../lib/freistellen/modellbild.ts';
import { FREISTELLEN_STANDARD } from '../../lib/freistellen/standard.ts';
import type { Freistellung } from '../../lib/projekt/stile.ts';
import type { Clip } from '../../lib/projekt/typen.ts';

/** Finds the subjects of pictures by one method. */
export interface Freisteller {
  /** Size at which it looks at a picture. */
  mass(masse: Pixelmass): Pixelmass;
  finden(bild: ImageData, werte: Freistellung): MaskenAlpha | Promise<MaskenAlpha>;
}

const VERFAHREN = new Map<Freistellung['verfahren'], Freisteller>([
  [
    'einfarbig',
    {
      mass({ b, h }) {
        const k = Math.min(1, SUCHKANTE.einfarbig / Math.max(b, h));
        return { b: Math.max(2, Math.round(b * k)), h: Math.max(2, Math.round(h * k)) };
      },
      finden: ({ data, width, height }, werte) => einfarbigMaske(data, width, height, werte),
    },
  ],
]);

/** Names who finds subjects by a method; a page that has no models does without them. */
export function freistellerAnmelden(verfahren: Freistellung['verfahren'], freisteller: Freisteller): void {
  VERFAHREN.set(verfahren, freisteller);
}

/** The pixels of a picture at a size. */
export function bildpunkte(bild: CanvasImageSource, { b, h }: Pixelmass): ImageData {
  const stift = new OffscreenCanvas(b, h).getContext('2d', { willReadFrequently: true })!;
  // So that a file and its smaller working copy look the same.
  stift.imageSmoothingQuality = 'high';
  stift.drawImage(bild, 0, 0, b, h);
  return stift.getImageData(0, 0, b, h);
}

/** Looks for the subject of a clip in a picture of its file. Fails in words for the user. */
export async function freistellen(
  { kiMaske }: Pick<Clip, 'kiMaske'>,
  bild: CanvasImageSource,
  masse: Pixelmass,
): Promise<MaskenAlpha> {
  const werte = { ...FREISTELLEN_STANDARD, ...kiMaske };
  const freisteller = VERFAHREN.get(werte.verfahren);
  if (!freisteller) throw new Error('Dieses Fenster kann keine Modelle rechnen lassen.');
  // Drawn at once: a playing video will have gone on by the time that the model is there.
  return freisteller.finden(bildpunkte(bild, freisteller.mass(masse)), werte);
}

/** A mask from a model is enlarged to this side before its edge is formed, which otherwise would show steps. */
const FEIN = 1024;

/** Drawn masks, the one that was used last at the end. */
const bilder: { maske: MaskenAlpha; kante: string; bild: ImageBitmap }[] = [];
/** As many as a monitor may show at once. An export makes thousands, which nobody else would clear away in time. */
const HOECHSTENS = 12;

/** A mask as the opacity of a white picture, with its edge as the clip wants it. Draw it at once. */
export function maskenbild(maske: MaskenAlpha, { kiMaske }: Pick<Clip, 'kiMaske'>): ImageBitmap {
  const { verfahren, weichheit, beschnitt } = { ...FREISTELLEN_STANDARD, ...kiMaske };
  // Who looks for one colour forms the edge by it.
  const werte = verfahren === 'einfarbig' ? null : { weichheit, beschnitt };
  const kante = JSON.stringify(werte);
  const stelle = bilder.findIndex((einer) => einer.maske === maske && einer.kante === kante);
  const [eintrag = { maske, kante, bild: malen(maske, werte) }] = stelle < 0 ? [] : bilder.splice(stelle, 1);
  bilder.push(eintrag);
  if (bilder.length > HOECHSTENS) bilder.shift()!.bild.close();
  return eintrag.bild;
}

function malen({ breite, hoehe, alpha }: MaskenAlpha, kante: Kantenwerte | null): ImageBitmap {
  const kurve = kante && kantenkurve(kante);
  const k = kurve ? Math.max(1, FEIN / Math.max(breite, hoehe)) : 1;
  const [b, h] = [Math.round(breite * k), Math.round(hoehe * k)];
  const stift = new OffscreenCanvas(b, h).getContext('2d', { willReadFrequently: true })!;
  const daten = new ImageData(breite, hoehe);
  daten.data.fill(255);
  for (let i = 0; i < alpha.length; i++) daten.data[4 * i + 3] = alpha[i]!;
  if (!kurve) {
    stift.putImageData(daten, 0, 0);
    return stift.canvas.transferToImageBitmap();
  }
  const klein = new OffscreenCanvas(breite, hoehe);
  klein.getContext('2d')!.putImageData(daten, 0, 0);
  stift.imageSmoothingQuality = 'high';
  stift.drawImage(klein, 0, 0, b, h);
  const fein = stift.getImageData(0, 0, b, h);
  const pixel = new Uint32Array(fein.data.buffer);
  for (let i = 0; i < pixel.length; i++) pixel[i] = (kurve[pixel[i]! >>> 24]! << 24) | 0xffffff;
  stift.putImageData(fein, 0, 0);
  return stift.canvas.transferToImageBitmap();
}
