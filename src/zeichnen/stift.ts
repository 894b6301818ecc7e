/** Any surface that the drawing functions draw on. */
export type Stift = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

/** Pixels of a surface for one unit of its current transform. */
export function massstab(stift: Stift): number {
  const { a, b } = stift.getTransform();
  return Math.hypot(a, b);
}
