import { arbeitsflaeche } from '../flaeche.ts';

/** Adds light to a spot of two by two pixels; where many fall together it gets white. */
export function punktAddieren(
  { data, width, height }: ImageData,
  x: number,
  y: number,
  licht: readonly [r: number, g: number, b: number],
): void {
  for (let zeile = Math.max(0, y); zeile < Math.min(height, y + 2); zeile++)
    for (let spalte = Math.max(0, x); spalte < Math.min(width, x + 2); spalte++) {
      const stelle = 4 * (zeile * width + spalte);
      for (let kanal = 0; kanal < 3; kanal++) data[stelle + kanal]! += licht[kanal]!;
      data[stelle + 3] = 255;
    }
}

const flaeche = arbeitsflaeche();

/** Lays dots over a scope: `setzen` gets an empty picture of its size to put them into. */
export function punkteZeichnen(stift: CanvasRenderingContext2D, setzen: (punkte: ImageData) => void): void {
  const { width, height } = stift.canvas;
  const punkte = new ImageData(width, height);
  setzen(punkte);
  const ebene = flaeche(width, height);
  ebene.putImageData(punkte, 0, 0);
  stift.globalCompositeOperation = 'lighter';
  stift.drawImage(ebene.canvas, 0, 0);
  stift.globalCompositeOperation = 'source-over';
}

/** The dark ground of a scope with its lines at a quarter, half and three quarters. */
export function skopGrund(stift: CanvasRenderingContext2D): void {
  const { width, height } = stift.canvas;
  stift.clearRect(0, 0, width, height);
  stift.fillStyle = 'rgb(8 11 18 / 0.88)';
  stift.fillRect(0, 0, width, height);
  stift.fillStyle = LINIE;
  for (const anteil of [0.25, 0.5, 0.75]) stift.fillRect(0, Math.round(height * anteil), width, 1);
}

/** Colour of the faint lines by which a scope is read. */
export const LINIE = 'rgb(255 255 255 / 0.12)';
export const SCHRIFT = '9px sans-serif';
