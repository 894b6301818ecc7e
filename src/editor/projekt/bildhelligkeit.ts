import { luma } from '../../lib/farbe/farbe.ts';

/** Mean luminance (of 255) under which a picture is too dark to recognise a project by. */
export const DUNKEL_GRENZE = 38;

const BREITE = 48;
const HOEHE = 30;

/** Mean Rec. 709 luminance of an image, 0 to 255; 0 when it can't be read. */
export async function bildHelligkeit(adresse: string): Promise<number> {
  try {
    const bild = new Image();
    bild.src = adresse;
    await bild.decode();
    const flaeche = new OffscreenCanvas(BREITE, HOEHE).getContext('2d', { willReadFrequently: true });
    if (!flaeche) return 0;
    flaeche.drawImage(bild, 0, 0, BREITE, HOEHE);
    const { data } = flaeche.getImageData(0, 0, BREITE, HOEHE);
    let summe = 0;
    for (let i = 0; i < data.length; i += 4) summe += luma([data[i]!, data[i + 1]!, data[i + 2]!]);
    return summe / (BREITE * HOEHE);
  } catch {
    return 0;
  }
}

/** The brightest of some images, the earlier one when two are equal; null when there is none. */
export async function hellstesBild(
  bilder: readonly (string | null | undefined)[],
): Promise<{ bild: string; wert: number } | null> {
  let hellstes: { bild: string; wert: number } | null = null;
  for (const bild of bilder) {
    if (!bild) continue;
    const wert = await bildHelligkeit(bild);
    if (!hellstes || wert > hellstes.wert) hellstes = { bild, wert };
  }
  return hellstes;
}
