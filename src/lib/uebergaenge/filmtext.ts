/** Expressions for FFmpeg's `xfade`: each gives a pixel of the plane that is being computed. */

/** Value of a picture at another place, in the plane that is being computed. */
const ort = (bild: 'a' | 'b', x: string, y: string) =>
  `if(eq(PLANE,0),${bild}0(${x},${y}),if(eq(PLANE,1),${bild}1(${x},${y}),if(eq(PLANE,2),${bild}2(${x},${y}),${bild}3(${x},${y}))))`;

/** The old picture before an edge, the new one behind it or the other way round; one of them moves along. */
export function geschoben(art: 'cover' | 'reveal', quer: boolean, zurueck: boolean): string {
  const [stelle, laenge] = quer ? ['X', 'W'] : ['Y', 'H'];
  // P comes in single precision: 0.7 is a little less, and the edge would lie a pixel off.
  const kante = `floor(${laenge}*${zurueck ? 'P' : '(1-P)'}+0.001)`;
  const bewegt = art === 'cover' ? 'b' : 'a';
  const vorn = zurueck ? 'a' : 'b';
  const versatz = bewegt === vorn ? `${stelle}+${laenge}-${kante}` : `${stelle}-${kante}`;
  const verschoben = quer ? ort(bewegt, versatz, 'Y') : ort(bewegt, 'X', versatz);
  const fest = bewegt === 'b' ? 'A' : 'B';
  return bewegt === vorn
    ? `if(lt(${stelle},${kante}),${verschoben},${fest})`
    : `if(lt(${stelle},${kante}),${fest},${verschoben})`;
}

/** A number times this, less that less the number, is the number in single precision. */
const EINFACH_GENAU = 2 ** 29 + 1;

/**
 * Gusts that run in from one side: a soft edge that lies elsewhere in each row or column. The filter computes in
 * several threads that share their variables, so the expression has none.
 */
export function wind(quer: boolean, zurueck: boolean): string {
  const [stelle, laenge, reihe] = quer ? ['X', 'W', 'Y'] : ['Y', 'H', 'X'];
  const weg = `(6*(1-P)-4*${zurueck ? `(1-${stelle}/${laenge})` : `${stelle}/${laenge}`})`;
  // Only in single precision it is the noise that the monitor has, and newer versions of FFmpeg.
  const winkel = `${reihe}*${Math.fround(quer ? 78.233 : 12.9898)}`;
  const gross = `${winkel}*${EINFACH_GENAU}`;
  const boee = `mod(43758.545*sin(${gross}-(${gross}-${winkel})),1)`;
  // A third of an arc is the curve of a soft edge, t*t*(3-2*t), with its argument written once.
  const weich = `A+(B-A)*(0.5+0.5*sin(3*asin(clip(${weg}-${boee},0,1)-0.5)))`;
  return `if(lte(${weg},0),A,if(gte(${weg},2),B,${weich}))`;
}
