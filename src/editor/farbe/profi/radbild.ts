import { anteil } from '../../../lib/farbe/farbe.ts';
import { radFarbe } from '../../../lib/farbe/rad.ts';

/** Grey in the middle of a wheel. */
const MITTE = 0.2;

let radBildSpeicher: HTMLCanvasElement | null = null;

/** The picture of a colour wheel: grey in the middle, full colours at the rim. The last one is kept. */
export function radBild(groesse: number): HTMLCanvasElement {
  if (radBildSpeicher?.width === groesse) return radBildSpeicher;
  const bild = new ImageData(groesse, groesse);
  const radius = groesse / 2;
  for (let i = 0; i < groesse * groesse; i++) {
    const u = ((i % groesse) - radius + 0.5) / radius;
    const v = -(Math.floor(i / groesse) - radius + 0.5) / radius;
    const abstand = Math.hypot(u, v);
    if (abstand > 1) continue;
    const richtung = Math.max(abstand, 1e-6);
    const farbe = radFarbe(u / richtung, v / richtung);
    const kraft = abstand ** 0.9;
    farbe.forEach((wert, k) => {
      bild.data[4 * i + k] = (MITTE + (wert - MITTE) * kraft) * 255;
    });
    bild.data[4 * i + 3] = anteil((1 - abstand) * radius * 0.9) * 255;
  }
  const leinwand = Object.assign(document.createElement('canvas'), { width: groesse, height: groesse });
  leinwand.getContext('2d')!.putImageData(bild, 0, 0);
  radBildSpeicher = leinwand;
  return leinwand;
}
