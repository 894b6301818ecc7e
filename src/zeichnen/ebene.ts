import type { Stift } from './stift.ts';

/** Surfaces that no drawing uses at the moment. */
const frei: OffscreenCanvasRenderingContext2D[] = [];

/**
 * Draws several strokes as one picture, so that the opacity, blending and filter in force apply to the whole and
 * not to each stroke.
 */
export function alsEbene(stift: Stift, zeichnen: (ebene: Stift) => void): void {
  const { width, height } = stift.canvas;
  const ebene = frei.pop() ?? new OffscreenCanvas(width, height).getContext('2d')!;
  // Setting a size clears the surface and its state.
  Object.assign(ebene.canvas, { width, height });
  ebene.setTransform(stift.getTransform());
  zeichnen(ebene);
  stift.save();
  stift.resetTransform();
  stift.drawImage(ebene.canvas, 0, 0);
  stift.restore();
  frei.push(ebene);
}
