/** Places for a clip's pivot, as shares of the frame from its middle. */
export const ANKER_VORLAGEN = [
  { name: 'links oben', x: -0.5, y: -0.5 },
  { name: 'oben', x: 0, y: -0.5 },
  { name: 'rechts oben', x: 0.5, y: -0.5 },
  { name: 'links', x: -0.5, y: 0 },
  { name: 'Mitte', x: 0, y: 0 },
  { name: 'rechts', x: 0.5, y: 0 },
  { name: 'links unten', x: -0.5, y: 0.5 },
  { name: 'unten', x: 0, y: 0.5 },
  { name: 'rechts unten', x: 0.5, y: 0.5 },
] as const;

/** Closer to the middle than this, in shares of the frame, a pivot lies in it and is no field at all. */
export const ANKERMITTE = 0.001;

/** Whether a pivot lies beside the middle. */
export const ankerAktiv = (ax: number, ay: number): boolean =>
  Math.abs(ax) > 0.000001 || Math.abs(ay) > 0.000001;

/**
 * How far to move a picture that was scaled and turned about its middle, so that its pivot stays where it was.
 * The pivot is given in shares of `breite` and `hoehe` from the middle.
 */
export function ankerVersatz(
  ax: number,
  ay: number,
  breite: number,
  hoehe: number,
  skala: number,
  grad: number,
): { dx: number; dy: number } {
  if (!ankerAktiv(ax, ay)) return { dx: 0, dy: 0 };
  const x = ax * breite;
  const y = ay * hoehe;
  const winkel = (grad * Math.PI) / 180;
  const c = Math.cos(winkel) * skala;
  const s = Math.sin(winkel) * skala;
  return { dx: x - (x * c - y * s), dy: y - (x * s + y * c) };
}
