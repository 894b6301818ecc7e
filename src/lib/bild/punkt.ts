/** A place or a way, in pixels of the frame unless something else is said. */
export interface Punkt {
  x: number;
  y: number;
}

export const plus = (a: Punkt, b: Punkt): Punkt => ({ x: a.x + b.x, y: a.y + b.y });
export const minus = (a: Punkt, b: Punkt): Punkt => ({ x: a.x - b.x, y: a.y - b.y });
export const mal = ({ x, y }: Punkt, faktor: number): Punkt => ({ x: x * faktor, y: y * faktor });

/** A way after a turn by degrees, clockwise. */
export function gedreht({ x, y }: Punkt, grad: number): Punkt {
  const winkel = (grad * Math.PI) / 180;
  const c = Math.cos(winkel);
  const s = Math.sin(winkel);
  return { x: x * c - y * s, y: x * s + y * c };
}
