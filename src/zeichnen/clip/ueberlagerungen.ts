import type { Pixelmass } from '../../lib/bild/zelle.ts';
import type { Schichtwerte } from '../../lib/effekte/schichtwerte.ts';
import type { Stift } from '../stift.ts';

/** Grains on a picture as large as a full HD frame. */
const KOERNER = 700;
const FULL_HD = 1920 * 1080;
const KORN = 2;

/** A dark line follows every so many pixels. */
const ZEILENABSTAND = 4;
const ZEILE = 2;

type Schichtmaler = (stift: Stift, masse: Pixelmass, deckkraft: number) => void;

const MALER: Record<keyof Schichtwerte, Schichtmaler> = {
  vignette(stift, { b, h }, deckkraft) {
    const verlauf = stift.createRadialGradient(0, 0, 0.32 * Math.min(b, h), 0, 0, 0.72 * Math.max(b, h));
    verlauf.addColorStop(0, 'rgb(0 0 0 / 0)');
    verlauf.addColorStop(1, `rgb(0 0 0 / ${deckkraft})`);
    stift.fillStyle = verlauf;
    stift.fillRect(-b / 2, -h / 2, b, h);
  },
  koernung(stift, { b, h }, deckkraft) {
    stift.fillStyle = `rgb(128 128 128 / ${deckkraft})`;
    const anzahl = (KOERNER * b * h) / FULL_HD;
    for (let i = 0; i < anzahl; i++)
      stift.fillRect((Math.random() - 0.5) * b, (Math.random() - 0.5) * h, KORN, KORN);
  },
  scanlines(stift, { b, h }, deckkraft) {
    stift.fillStyle = `rgb(0 0 0 / ${deckkraft})`;
    for (let y = 0; y < h; y += ZEILENABSTAND) stift.fillRect(-b / 2, y - h / 2, b, ZEILE);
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
