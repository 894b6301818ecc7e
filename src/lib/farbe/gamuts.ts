/** xy chromaticity. */
type Farbort = readonly [x: number, y: number];

/** The colours that a camera can record: its three primaries and its white. */
export interface Gamut {
  id: string;
  name: string;
  hersteller: string;
  r: Farbort;
  g: Farbort;
  b: Farbort;
  w: Farbort /** Log curves that go with it. */;
  zuKurve: readonly string[];
}

const D65: Farbort = [0.3127, 0.329];

/** The cameras' gamuts in display order. */
export const GAMUTS: readonly Gamut[] = [
  {
    id: 'bt709',
    name: 'Rec.709 (kein eigener Umfang)',
    hersteller: '—',
    r: [0.64, 0.33],
    g: [0.3, 0.6],
    b: [0.15, 0.06],
    w: D65,
    zuKurve: [],
  },
  {
    id: 'sgamut3',
    name: 'S-Gamut3',
    hersteller: 'Sony',
    r: [0.73, 0.28],
    g: [0.14, 0.855],
    b: [0.1, -0.05],
    w: D65,
    zuKurve: ['slog3'],
  },
  {
    id: 'sgamut3cine',
    name: 'S-Gamut3.Cine',
    hersteller: 'Sony',
    r: [0.766, 0.275],
    g: [0.225, 0.8],
    b: [0.089, -0.087],
    w: D65,
    zuKurve: ['slog3'],
  },
  {
    id: 'vgamut',
    name: 'V-Gamut',
    hersteller: 'Panasonic',
    r: [0.73, 0.28],
    g: [0.165, 0.84],
    b: [0.1, -0.03],
    w: D65,
    zuKurve: ['vlog'],
  },
  {
    id: 'awg3',
    name: 'ARRI Wide Gamut 3',
    hersteller: 'ARRI',
    r: [0.684, 0.313],
    g: [0.221, 0.848],
    b: [0.0861, -0.102],
    w: D65,
    zuKurve: ['logc3'],
  },
  {
    id: 'awg4',
    name: 'ARRI Wide Gamut 4',
    hersteller: 'ARRI',
    r: [0.7347, 0.2653],
    g: [0.1424, 0.8576],
    b: [0.0991, -0.0308],
    w: D65,
    zuKurve: ['logc4'],
  },
  {
    id: 'canoncinema',
    name: 'Cinema Gamut',
    hersteller: 'Canon',
    r: [0.74, 0.27],
    g: [0.17, 1.14],
    b: [0.08, -0.1],
    w: D65,
    zuKurve: ['clog3', 'clog2'],
  },
  {
    id: 'redwidegamut',
    name: 'REDWideGamutRGB',
    hersteller: 'RED',
    r: [0.780308, 0.304253],
    g: [0.121595, 1.493994],
    b: [0.095612, -0.084589],
    w: D65,
    zuKurve: ['log3g10'],
  },
  {
    id: 'bmdwidegamut',
    name: 'Blackmagic Wide Gamut',
    hersteller: 'Blackmagic',
    r: [0.7177, 0.3171],
    g: [0.228, 0.8616],
    b: [0.1006, -0.082],
    w: D65,
    zuKurve: ['bmdfilm5'],
  },
  {
    id: 'bt2020',
    name: 'Rec.2020',
    hersteller: '—',
    r: [0.708, 0.292],
    g: [0.17, 0.797],
    b: [0.131, 0.046],
    w: D65,
    zuKurve: ['flog', 'flog2'],
  },
];

const REC709 = GAMUTS[0]!;

/** Nine numbers, row by row. */
export type Matrix = readonly number[];

const EINHEIT: Matrix = [1, 0, 0, 0, 1, 0, 0, 0, 1];

/** The product of two matrices. */
export const malMal = (a: Matrix, b: Matrix): Matrix =>
  EINHEIT.map((_, i) => {
    const [zeile, spalte] = [3 * Math.floor(i / 3), i % 3];
    return [0, 1, 2].reduce((summe, k) => summe + a[zeile + k]! * b[3 * k + spalte]!, 0);
  });

/** The inverse; the identity for a matrix that has none. */
export function invertiere(m: Matrix): Matrix {
  const [a, b, c, d, e, f, g, h, i] = m as [
    number,
    number,
    number,
    number,
    number,
    number,
    number,
    number,
    number,
  ];
  const adjunkte = [
    e * i - f * h,
    c * h - b * i,
    b * f - c * e,
    f * g - d * i,
    a * i - c * g,
    c * d - a * f,
    d * h - e * g,
    b * g - a * h,
    a * e - b * d,
  ];
  const determinante = a * adjunkte[0]! + b * adjunkte[3]! + c * adjunkte[6]!;
  return Math.abs(determinante) < 1e-12 ? EINHEIT : adjunkte.map((wert) => wert / determinante);
}

/** From a gamut's linear RGB to CIE XYZ. */
export function rgbZuXyz({ r, g, b, w }: Gamut): Matrix {
  const xyz = ([x, y]: Farbort) => [x / y, 1, (1 - x - y) / y];
  const spalten = [r, g, b].map(xyz);
  const p = EINHEIT.map((_, i) => spalten[i % 3]![Math.floor(i / 3)]!);
  const weiss = xyz(w);
  const umkehrung = invertiere(p);
  const staerken = [0, 1, 2].map((zeile) =>
    weiss.reduce((summe, wert, k) => summe + umkehrung[3 * zeile + k]! * wert, 0),
  );
  return p.map((wert, i) => wert * staerken[i % 3]!);
}

/** The gamut with an id; that of Rec.709 for any other. */
export const gamutDef = (id: string | undefined): Gamut => GAMUTS.find((gamut) => gamut.id === id) ?? REC709;

/** The gamut that cameras record together with a curve. */
export const gamutZuKurve = (transfer: string): string =>
  GAMUTS.find(({ zuKurve }) => zuKurve.includes(transfer))?.id ?? REC709.id;

/** Whether a gamut is another one than that of the project. */
export const gamutWirkt = (id: string | undefined): id is string => gamutDef(id) !== REC709;

/** From a gamut's RGB to that of Rec.709. */
export const gamutMatrix = (id: string): Matrix =>
  gamutWirkt(id) ? malMal(invertiere(rgbZuXyz(REC709)), rgbZuXyz(gamutDef(id))) : EINHEIT;
