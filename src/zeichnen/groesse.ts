import type { Pixelmass } from '../lib/bild/zelle.ts';

/** What has pixels: an element that shows a file, or a surface that was drawn on. */
export type Bildquelle =
  HTMLVideoElement | HTMLImageElement | HTMLCanvasElement | OffscreenCanvas | ImageBitmap;

/** Size of a picture in pixels of its own; nothing while there is none. */
export function bildmasse(bild: Bildquelle): Pixelmass {
  if (bild instanceof HTMLVideoElement) return { b: bild.videoWidth, h: bild.videoHeight };
  if (bild instanceof HTMLImageElement) return { b: bild.naturalWidth, h: bild.naturalHeight };
  return { b: bild.width, h: bild.height };
}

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
