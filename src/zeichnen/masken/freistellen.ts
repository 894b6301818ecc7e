import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { einfarbigMaske } from '../../lib/freistellen/einfarbig.ts';
import type { MaskenAlpha } from '../../lib/freistellen/maske.ts';
import { FREISTELLEN_STANDARD } from '../../lib/freistellen/standard.ts';
import type { Freistellung } from '../../lib/projekt/stile.ts';
import type { Clip } from '../../lib/projekt/typen.ts';

/** Finds the subject of a picture; null where there is none. */
export type Freisteller = (
  bild: ImageData,
  werte: Freistellung,
) => MaskenAlpha | null | Promise<MaskenAlpha | null>;

const VERFAHREN = new Map<Freistellung['verfahren'], Freisteller>([
  ['einfarbig', ({ data, width, height }, werte) => einfarbigMaske(data, width, height, werte)],
]);

/** Names who finds subjects by a method; the models come when somebody needs them. */
export function freistellerAnmelden(verfahren: Freistellung['verfahren'], freisteller: Freisteller): void {
  VERFAHREN.set(verfahren, freisteller);
}

/** Longest side of the picture in which the subject is looked for. */
const MASS = 1280;

/** Looks for the subject of a clip in a picture of its file; null where nobody finds one. */
export async function freistellen(
  { kiMaske }: Pick<Clip, 'kiMaske'>,
  bild: CanvasImageSource,
  masse: Pixelmass,
): Promise<MaskenAlpha | null> {
  const werte = { ...FREISTELLEN_STANDARD, ...kiMaske };
  const k = Math.min(1, MASS / Math.max(masse.b, masse.h));
  const [b, h] = [masse.b, masse.h].map((seite) => Math.max(2, Math.round(seite * k))) as [number, number];
  const stift = new OffscreenCanvas(b, h).getContext('2d', { willReadFrequently: true })!;
  // Drawn at once: a playing video will have gone on by the time that the model is there.
  stift.drawImage(bild, 0, 0, b, h);
  return (await VERFAHREN.get(werte.verfahren)?.(stift.getImageData(0, 0, b, h), werte)) ?? null;
}

const bilder = new WeakMap<MaskenAlpha, OffscreenCanvas>();

/** A mask as the opacity of a white picture. */
export function maskenbild(maske: MaskenAlpha): OffscreenCanvas {
  const bekanntes = bilder.get(maske);
  if (bekanntes) return bekanntes;
  const { breite, hoehe, alpha } = maske;
  const daten = new ImageData(breite, hoehe);
  daten.data.fill(255);
  for (let i = 0; i < alpha.length; i++) daten.data[4 * i + 3] = alpha[i]!;
  const bild = new OffscreenCanvas(breite, hoehe);
  bild.getContext('2d')!.putImageData(daten, 0, 0);
  bilder.set(maske, bild);
  return bild;
}
