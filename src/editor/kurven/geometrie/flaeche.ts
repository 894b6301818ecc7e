import { linealZeiten } from '../../../lib/zeitachse/lineal.ts';

/** Room around the plot, in pixels. */
export const KURVEN_RAND = { oben: 16, unten: 22, links: 52, rechts: 16 } as const;

/** The drawing: its size in pixels, and the seconds of the clip that it shows. */
export interface Kurvenflaeche {
  breite: number;
  hoehe: number;
  dauer: number;
}

/** The values between which a curve is drawn. Each curve has its own. */
export interface Wertspanne {
  lo: number;
  hi: number;
}

/** Size of the plot, inside its margins. */
export function plotMass({ breite, hoehe }: Kurvenflaeche): { breite: number; hoehe: number } {
  return {
    breite: Math.max(40, breite - KURVEN_RAND.links - KURVEN_RAND.rechts),
    hoehe: Math.max(30, hoehe - KURVEN_RAND.oben - KURVEN_RAND.unten),
  };
}

/** Seconds of a way to the right. */
export const sekundenweg = (flaeche: Kurvenflaeche, pixel: number): number =>
  (pixel / plotMass(flaeche).breite) * flaeche.dauer;

/** Change in value of a way upwards. */
export const wertweg = (flaeche: Kurvenflaeche, { lo, hi }: Wertspanne, pixel: number): number =>
  (pixel / plotMass(flaeche).hoehe) * (hi - lo);

export const xBei = (flaeche: Kurvenflaeche, t: number): number =>
  KURVEN_RAND.links + (t / flaeche.dauer) * plotMass(flaeche).breite;

export const zeitBei = (flaeche: Kurvenflaeche, x: number): number =>
  sekundenweg(flaeche, x - KURVEN_RAND.links);

export function yBei(flaeche: Kurvenflaeche, { lo, hi }: Wertspanne, v: number): number {
  const { hoehe } = plotMass(flaeche);
  return KURVEN_RAND.oben + hoehe - ((v - lo) / (hi - lo)) * hoehe;
}

/** Seconds between two lines of the plot, each step for clips up to a length. */
const ZEITSCHRITTE = [
  { schritt: 0.5, bis: 4 },
  { schritt: 1, bis: 12 },
  { schritt: 5, bis: 30 },
  ...[10, 30, 60, 300, 600, 1800].map((schritt) => ({ schritt, bis: Number.POSITIVE_INFINITY })),
];
const GROESSTER_SCHRITT = 3600;
/** Closer lines would let their labels run into each other. */
const LINIENABSTAND = 34;

/** The vertical lines of the plot with their labels. */
export function zeitraster(flaeche: Kurvenflaeche): { t: number; text: string }[] {
  const { dauer } = flaeche;
  const jeSekunde = plotMass(flaeche).breite / dauer;
  const schritt =
    ZEITSCHRITTE.find((zeile) => dauer <= zeile.bis && zeile.schritt * jeSekunde >= LINIENABSTAND)?.schritt ??
    GROESSTER_SCHRITT;
  return linealZeiten(0, dauer, schritt).map((t) => ({ t, text: `${t.toFixed(schritt < 1 ? 1 : 0)}s` }));
}
