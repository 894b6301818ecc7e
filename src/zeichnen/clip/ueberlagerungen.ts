import type { Pixelmass } from '../../lib/bild/zelle.ts';
import { KORNHUB, type Schichtwerte, VIGNETTE, ZEILEN } from '../../lib/effekte/schichtwerte.ts';
import type { Stift } from '../stift.ts';

/** Side of the square of grain that is laid out again and again, each time from another place. */
const KORNKACHEL = 256;
/** Standard deviation of the square's grains at full opacity, on middle brightness. */
const KACHELHUB = 73.6;

let kornkachel: OffscreenCanvas | null = null;

/** Light and dark grains of every strength. */
function koerner(): OffscreenCanvas {
  if (kornkachel) return kornkachel;
  kornkachel = new OffscreenCanvas(KORNKACHEL, KORNKACHEL);
  const bild = new ImageData(KORNKACHEL, KORNKACHEL);
  for (let i = 0; i < bild.data.length; i += 4) {
    const korn = 2 * Math.random() - 1;
    bild.data.fill(korn > 0 ? 255 : 0, i, i + 3);
    bild.data[i + 3] = 255 * Math.abs(korn);
  }
  kornkachel.getContext('2d')!.putImageData(bild, 0, 0);
  return kornkachel;
}

type Schichtmaler = (stift: Stift, masse: Pixelmass, deckkraft: number) => void;

const MALER: Record<keyof Schichtwerte, Schichtmaler> = {
  vignette(stift, { b, h }, deckkraft) {
    const verlauf = stift.createRadialGradient(
      0,
      0,
      VIGNETTE.innen * Math.min(b, h),
      0,
      0,
      VIGNETTE.aussen * Math.max(b, h),
    );
    verlauf.addColorStop(0, 'rgb(0 0 0 / 0)');
    verlauf.addColorStop(1, `rgb(0 0 0 / ${deckkraft})`);
    stift.fillStyle = verlauf;
    stift.fillRect(-b / 2, -h / 2, b, h);
  },
  koernung(stift, { b, h }, deckkraft) {
    const muster = stift.createPattern(koerner(), 'repeat')!;
    const woanders = () => Math.floor(Math.random() * KORNKACHEL);
    muster.setTransform(new DOMMatrix().translate(woanders(), woanders()));
    stift.fillStyle = muster;
    stift.globalAlpha = (deckkraft * KORNHUB) / KACHELHUB;
    stift.fillRect(-b / 2, -h / 2, b, h);
    stift.globalAlpha = 1;
  },
  scanlines(stift, { b, h }, deckkraft) {
    stift.fillStyle = `rgb(0 0 0 / ${deckkraft})`;
    for (let y = 0; y < h; y += ZEILEN.abstand) stift.fillRect(-b / 2, y - h / 2, b, ZEILEN.hoehe);
  },
};

/**
 * Draws the layers of a clip's looks over its picture, and only where that covers anything. The context counts in
 * pixels of the project's frame from the middle of the picture, which measures `masse` there.
 */
export function ueberlagerungenZeichnen(stift: Stift, werte: Schichtwerte, masse: Pixelmass): void {
  stift.save();
  stift.globalCompositeOperation = 'source-atop';
  for (const [art, male] of Object.entries(MALER))
    if (werte[art as keyof Schichtwerte] > 0) male(stift, masse, werte[art as keyof Schichtwerte]);
  stift.restore();
}
