/**
 * Random numbers that every graphics card and FFmpeg know alike, since they are made of whole numbers: two of them give
 * one from 0 to 1. Squares modulo this prime still fit into 32 bits.
 */
const PRIMZAHL = 65521;
const ZUGABE = 12345;

/** `rnd` for programs of the graphics card. */
export const ZUFALL_GLSL = `uint wirr(uint v) {
  v = (v * v + ${ZUGABE}u) % ${PRIMZAHL}u;
  return (v * v + ${ZUGABE}u) % ${PRIMZAHL}u;
}
float rnd(uvec2 p) {
  return float(wirr((wirr(p.x % ${PRIMZAHL}u) + p.y) % ${PRIMZAHL}u)) / ${PRIMZAHL}.0;
}
`;

/** The same as an expression of FFmpeg's; it uses the variable 0. */
export function zufallFfmpeg(x: string, y: string): string {
  const wirr = `st(0,mod(ld(0)*ld(0)+${ZUGABE},${PRIMZAHL}));`.repeat(2);
  return `(st(0,mod(${x},${PRIMZAHL}));${wirr}st(0,mod(ld(0)+${y},${PRIMZAHL}));${wirr}ld(0)/${PRIMZAHL})`;
}

/** Where grain is taken from at each of its steps: after so many of them it begins anew. */
export const KORNVERSATZ = { schritte: 512, x: 197, y: 331 };
