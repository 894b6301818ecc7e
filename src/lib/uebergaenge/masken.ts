/** Gradients that hint at the motion of a transition on its tile. */
export const uebergangsMasken = {
  soft: 'linear-gradient(90deg, transparent 20%, rgba(11, 13, 17, 0.55) 50%, transparent 80%)',
  white:
    'linear-gradient(90deg, rgba(255, 255, 255, 0) 28%, rgba(255, 255, 255, 0.7) 50%, rgba(255, 255, 255, 0) 72%)',
  black: 'linear-gradient(90deg, transparent 28%, rgba(0, 0, 0, 0.85) 50%, transparent 72%)',
  edge: 'linear-gradient(100deg, rgba(255, 255, 255, 0) 38%, rgba(255, 255, 255, 0.3) 50%, rgba(255, 255, 255, 0) 62%)',
  circleO: 'radial-gradient(circle at center, rgba(255, 255, 255, 0.32) 34%, transparent 36%)',
  circleC: 'radial-gradient(circle at center, rgba(0, 0, 0, 0.5) 34%, transparent 36%)',
  px: 'repeating-linear-gradient(90deg, rgba(255, 255, 255, 0.14) 0 6px, rgba(0, 0, 0, 0.14) 6px 12px)',
  blur: 'linear-gradient(90deg, rgba(120, 120, 150, 0) 25%, rgba(180, 180, 210, 0.42) 50%, rgba(120, 120, 150, 0) 75%)',
  radial: 'conic-gradient(from 180deg at center, rgba(255, 255, 255, 0.28) 0 40%, transparent 40%)',
} as const;

export type Maskenname = keyof typeof uebergangsMasken;

/** CSS background of a transition's mask: a named one, or a wipe at an angle in degrees. */
export function maskenHintergrund(maske: Maskenname | number): string {
  if (typeof maske !== 'number') return uebergangsMasken[maske];
  return `linear-gradient(${maske}deg, rgba(255, 255, 255, 0.22) 50%, transparent 50%)`;
}
