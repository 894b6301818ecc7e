import type { Pixelmass } from '../lib/bild/zelle.ts';

/** A canvas keeps its size when the new one differs by no more than this; every change takes new memory. */
const SPIEL = 3;

/** Gives a canvas another size and keeps its picture; tells whether it did. */
export function groesseAendern(stift: CanvasRenderingContext2D, { b, h }: Pixelmass): boolean {
  const { canvas } = stift;
  if (Math.abs(canvas.width - b) <= SPIEL && Math.abs(canvas.height - h) <= SPIEL) return false;
  const bisher = new OffscreenCanvas(canvas.width, canvas.height);
  bisher.getContext('2d')!.drawImage(canvas, 0, 0);
  Object.assign(canvas, { width: b, height: h });
  stift.drawImage(bisher, 0, 0, b, h);
  return true;
}
