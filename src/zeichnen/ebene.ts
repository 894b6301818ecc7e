import { arbeitsflaeche } from './flaeche.ts';
import type { Stift } from './stift.ts';

/** Surfaces that no layer uses at the moment; a layer may hold others. */
const frei: ReturnType<typeof arbeitsflaeche>[] = [];

/**
 * Draws several strokes as one picture, so that the opacity, blending and filter in force apply to the whole and
 * not to each stroke.
 */
export function alsEbene(stift: Stift, zeichnen: (ebene: Stift) => void): void {
  const flaeche = frei.pop() ?? arbeitsflaeche();
  const ebene = flaeche(stift.canvas.width, stift.canvas.height);
  ebene.setTransform(stift.getTransform());
  zeichnen(ebene);
  stift.save();
  stift.resetTransform();
  stift.drawImage(ebene.canvas, 0, 0);
  stift.restore();
  frei.push(flaeche);
}
