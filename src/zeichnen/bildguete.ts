import { type Bildguete, bildGueteAus, type Helligkeitsbild } from '../lib/regie/bildguete.ts';
import { arbeitsflaeche } from './flaeche.ts';

/** Measures pictures on small copies, which are read from the processor. */

export type Messbild = HTMLImageElement | HTMLVideoElement | HTMLCanvasElement | ImageBitmap | VideoFrame;

const flaeche = arbeitsflaeche(true);

function groesse(bild: Messbild): [number, number] {
  if ('naturalWidth' in bild) return [bild.naturalWidth, bild.naturalHeight];
  if ('videoWidth' in bild) return [bild.videoWidth, bild.videoHeight];
  if ('displayWidth' in bild) return [bild.displayWidth, bild.displayHeight];
  return [bild.width, bild.height];
}

/** The pixels of a picture at another size; null when it can't be read. */
function gelesen(bild: Messbild, breite: number, hoehe: number): ImageData | null {
  try {
    const stift = flaeche(breite, hoehe);
    stift.drawImage(bild, 0, 0, breite, hoehe);
    return stift.getImageData(0, 0, breite, hoehe);
  } catch {
    return null;
  }
}

export function grauBild(bild: Messbild, breiteste = 240): Helligkeitsbild | null {
  const [breite, hoehe] = groesse(bild);
  if (!breite || !hoehe) return null;
  const b = Math.max(3, Math.min(breiteste, breite));
  const h = Math.max(3, Math.round((b * hoehe) / breite));
  const pixel = gelesen(bild, b, h)?.data;
  if (!pixel) return null;
  const grau = new Float32Array(b * h);
  for (let i = 0; i < grau.length; i++)
    grau[i] = (0.2126 * pixel[4 * i]! + 0.7152 * pixel[4 * i + 1]! + 0.0722 * pixel[4 * i + 2]!) / 255;
  return { grau, b, h };
}

/** How sharp and how well exposed a picture is; null when it can't be read. */
export function bildGueteVon(bild: Messbild, breiteste = 240): Bildguete | null {
  const grau = grauBild(bild, breiteste);
  return grau && bildGueteAus(grau);
}

/** The average colour of a picture's middle, without what is black; null when there is nothing else. */
export function mittelFarbe(bild: Messbild): [number, number, number] | null {
  const [breite, hoehe] = groesse(bild).map((seite) => Math.min(64, seite)) as [number, number];
  if (!breite || !hoehe) return null;
  const pixel = gelesen(bild, breite, hoehe)?.data;
  if (!pixel) return null;
  const bereich = (seite: number) => {
    const von = Math.floor(seite / 6);
    return [von, Math.max(von + 1, Math.ceil((5 * seite) / 6))] as const;
  };
  const [[links, rechts], [oben, unten]] = [bereich(breite), bereich(hoehe)];
  let [rot, gruen, blau, anzahl] = [0, 0, 0, 0];
  for (let y = oben; y < unten; y++)
    for (let x = links; x < rechts; x++) {
      const i = 4 * (y * breite + x);
      const [r, g, b] = [pixel[i]!, pixel[i + 1]!, pixel[i + 2]!];
      if (r + g + b < 12) continue;
      rot += r;
      gruen += g;
      blau += b;
      anzahl++;
    }
  return anzahl ? [rot / anzahl, gruen / anzahl, blau / anzahl] : null;
}
