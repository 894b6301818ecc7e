import { begrenzt } from '../begrenzt.ts';
import { lichtfaktoren } from './farbtemperatur.ts';
import { svgFilter } from './svgfilter.ts';
import { mischer, zweige } from './zweige.ts';

/** The kinds of step that a look is made of, with what their values mean. */
interface Schrittwerte {
  /** Filter functions of the browser under their own names. */
  brightness: [faktor: number];
  contrast: [faktor: number];
  saturate: [faktor: number];
  sepia: [anteil: number];
  grayscale: [anteil: number];
  invert: [anteil: number];
  /** Standard deviation in pixels of the project's frame. */
  blur: [breite: number];
  /** Strength with which fine detail is laid on once more. */
  sharpen: [menge: number];
  /** Colour temperature of the light, and how much of it counts. */
  light: [kelvin: number, anteil: number];
  /** Lift of the shadows and of the highlights, and tint towards green or magenta, each from -1 to 1. */
  tones: [tiefen: number, lichter: number, tint: number];
}

type Schrittart = keyof Schrittwerte;

/** One step of a look. */
export type Filterschritt = { [A in Schrittart]: readonly [art: A, ...werte: Schrittwerte[A]] }[Schrittart];

/** The picture that steps change. */
export interface Bildgrund {
  /** Its pixels for one of the project's frame. */
  pixel: number;
  /** Without transparent places: a blur then leaves its edges alone, which would darken otherwise. */
  deckend: boolean;
}

/** The picture of a clip in a film. */
export interface Filmgrund extends Bildgrund {
  /** For one with transparent places, whatever they come from: gives names that the graph doesn't have yet. */
  loecher?: () => string;
}

/** How a kind of step is written. */
interface Schrittform<W extends number[]> {
  css: (bild: Bildgrund, ...werte: W) => string;
  /** For a picture in `gbrap`: the browser computes its filters in RGB, too. */
  ffmpeg: (bild: Filmgrund, ...werte: W) => string;
}

/** FFmpeg filters to and from premultiplied transparency. */
export const VORMULTIPLIZIERT = 'premultiply=inplace=1';
export const GERADE_FARBEN = 'unpremultiply=inplace=1';

/** The small picture of a tile. At its true scale nobody would see there how soft or sharp a look is. */
export const KACHELBILD: Bildgrund = { pixel: 0.35, deckend: true };

/** A blur of the colours alone: what lies outside the picture doesn't darken them. */
const weichMitKante = (breite: number) => [
  `<feGaussianBlur stdDeviation='${filterzahl(breite)}'/>`,
  `<feColorMatrix values='1 0 0 0 0 0 1 0 0 0 0 0 1 0 0 0 0 0 0 1'/>`,
  `<feComposite operator='in' in2='SourceAlpha'/>`,
];

/** Blur that sharpening compares with. */
const SCHAERFE_BREITE = 1;

/** Change of a channel by full shadows or highlights, and of red, green and blue by full tint. */
const TON_HUB = 70;
const TINT_HUB = [13, -26, 13];

const FORMEN: { [A in Schrittart]: Schrittform<Schrittwerte[A]> } = {
  brightness: {
    css: (_, faktor) => `brightness(${filterzahl(faktor)})`,
    ffmpeg: (_, faktor) => kanaele(() => `val*${filterzahl(faktor)}`),
  },
  contrast: {
    css: (_, faktor) => `contrast(${filterzahl(faktor)})`,
    ffmpeg: (_, faktor) => kanaele(() => `(val-127.5)*${filterzahl(faktor)}+127.5`),
  },
  saturate: {
    css: (_, faktor) => `saturate(${filterzahl(faktor)})`,
    ffmpeg: (_, faktor) => farbmatrix(saettigung(faktor)),
  },
  sepia: {
    css: (_, anteil) => `sepia(${filterzahl(anteil)})`,
    ffmpeg: (_, anteil) => farbmatrix(SEPIA.map((ziel, i) => ziel * anteil + EINHEIT[i]! * (1 - anteil))),
  },
  grayscale: {
    css: (_, anteil) => `grayscale(${filterzahl(anteil)})`,
    ffmpeg: (_, anteil) => farbmatrix(saettigung(1 - anteil)),
  },
  invert: {
    css: (_, anteil) => `invert(${filterzahl(anteil)})`,
    ffmpeg: (_, anteil) => kanaele(() => `val*${filterzahl(1 - 2 * anteil)}+${filterzahl(255 * anteil)}`),
  },
  blur: {
    css: ({ pixel, deckend }, breite) =>
      deckend ? svgFilter(...weichMitKante(breite * pixel)) : `blur(${filterzahl(breite * pixel)}px)`,
    ffmpeg: ({ pixel, deckend, loecher }, breite) => {
      if (!deckend) return mitRand(breite * pixel).join(',');
      return loecher ? gegenWeich(loecher, breite * pixel, -1) : gauss(breite * pixel, 3);
    },
  },
  sharpen: {
    css: ({ pixel }, menge) =>
      svgFilter(
        ...weichMitKante(SCHAERFE_BREITE * pixel),
        `<feComposite operator='arithmetic' in2='SourceGraphic' k2='${filterzahl(-menge)}' k3='${filterzahl(1 + menge)}'/>`,
      ),
    ffmpeg: ({ pixel, loecher }, menge) => {
      if (loecher) return gegenWeich(loecher, SCHAERFE_BREITE * pixel, menge);
      // A kernel of n pixels blurs as widely as a standard deviation of half the root of n - 1.
      const halb = begrenzt(Math.round(2 * (SCHAERFE_BREITE * pixel) ** 2), 1, 6);
      const kern = `${2 * halb + 1}:${2 * halb + 1}:${filterzahl(menge)}`;
      return `format=yuva444p,unsharp=${kern}:${kern},format=gbrap`;
    },
  },
  light: {
    css: (_, kelvin, anteil) => {
      const [r, g, b] = lichtfaktoren(kelvin, anteil).map(filterzahl);
      return svgFilter(`<feColorMatrix values='${r} 0 0 0 0 0 ${g} 0 0 0 0 0 ${b} 0 0 0 0 0 1 0'/>`);
    },
    ffmpeg: (_, kelvin, anteil) => {
      const [r, g, b] = lichtfaktoren(kelvin, anteil);
      return farbmatrix([r, 0, 0, 0, g, 0, 0, 0, b]);
    },
  },
  tones: {
    css: (_, ...werte) =>
      svgFilter(
        '<feComponentTransfer>',
        ...['R', 'G', 'B'].map(
          (kanal, i) => `<feFunc${kanal} type='table' tableValues='${tonstufen(TINT_HUB[i]!, ...werte)}'/>`,
        ),
        '</feComponentTransfer>',
      ),
    ffmpeg: (_, tiefen, lichter, tint) =>
      kanaele((i) => {
        const gehoben = `val+${filterzahl(TON_HUB * tiefen)}*pow(1-val/255,2)+${filterzahl(TON_HUB * lichter)}*pow(val/255,2)`;
        return `clip(${gehoben},0,255)+${filterzahl(TINT_HUB[i]! * tint)}`;
      }),
  },
};

function form(schritt: Filterschritt, art: keyof Schrittform<number[]>, bild: Filmgrund): string {
  const [name, ...werte] = schritt;
  return (FORMEN[name] as Schrittform<number[]>)[art](bild, ...werte);
}

/**
 * The steps as a CSS filter, for a tile and for a canvas that draws a clip. Only canvas elements understand all of it;
 * an `OffscreenCanvas` leaves the SVG filters out.
 */
export function schritteCss(schritte: readonly Filterschritt[], bild: Bildgrund): string {
  return schritte.map((schritt) => form(schritt, 'css', bild)).join(' ');
}

/** The same steps as FFmpeg filters for a picture in `gbrap`. */
export function schritteFfmpeg(schritte: readonly Filterschritt[], bild: Filmgrund): string[] {
  return schritte.map((schritt) => form(schritt, 'ffmpeg', bild));
}

/** A number as filter texts have it: at most three decimals, no exponent, no "-0". */
export function filterzahl(wert: number): string {
  return String(Math.round(wert * 1000) / 1000 + 0);
}

/** The curve of one channel for `tones` in evenly spaced steps. */
function tonstufen(tintHub: number, tiefen: number, lichter: number, tint: number): string {
  const schritte = 64;
  return Array.from({ length: schritte + 1 }, (_, i) => {
    const v = i / schritte;
    const gehoben = v + (TON_HUB / 255) * (tiefen * (1 - v) ** 2 + lichter * v ** 2);
    return filterzahl(begrenzt(gehoben, 0, 1) + (tintHub * tint) / 255);
  }).join(' ');
}

const EINHEIT = [1, 0, 0, 0, 1, 0, 0, 0, 1];
const SEPIA = [0.393, 0.769, 0.189, 0.349, 0.686, 0.168, 0.272, 0.534, 0.131];
const HELLIGKEIT = [0.2126, 0.7152, 0.0722];

/** Each channel moved away from the pixel's brightness by a factor. */
function saettigung(faktor: number): number[] {
  return EINHEIT.map((eigen, i) => eigen * faktor + HELLIGKEIT[i % 3]! * (1 - faktor));
}

function kanaele(ausdruck: (kanal: number) => string): string {
  return `lutrgb=${['r', 'g', 'b'].map((name, i) => `${name}='${ausdruck(i)}'`).join(':')}`;
}

/** A blur of a picture with its outline. What can't be seen lends it no colour. */
const mitRand = (breite: number) => [VORMULTIPLIZIERT, gauss(breite, 4), GERADE_FARBEN];

/** Adds to a picture what it has more than its blur, and leaves its outline; -1 leaves the blur alone. */
export const gegenWeich = (marke: () => string, breite: number, menge: number, deckend = false): string =>
  zweige(marke, [[], deckend ? [gauss(breite, 3)] : mitRand(breite)], mischer([1 + menge, -menge]));

/** Up to this width `gblur` is too pointed: it adds up a few falling edges. */
const GBLUR_AB = 3;

/** A blur with the bell curve that a graphics card computes; three planes are the colours, the fourth is opacity. */
function gauss(breite: number, ebenen: 3 | 4): string {
  if (breite > GBLUR_AB) return `gblur=sigma=${filterzahl(breite)}:steps=6:planes=${2 ** ebenen - 1}`;
  const radius = Math.max(1, Math.ceil(3 * breite));
  const kern = Array.from({ length: 2 * radius + 1 }, (_, i) =>
    Math.round(1000 * Math.exp(-((i - radius) ** 2) / (2 * breite ** 2))),
  );
  const summe = kern.reduce((a, b) => a + b, 0);
  const durchgang = (richtung: 'row' | 'column') =>
    `convolution=${Array.from({ length: ebenen }, (_, ebene) => `${ebene}m='${kern.join(' ')}':${ebene}rdiv=${1 / summe}:${ebene}mode=${richtung}`).join(':')}`;
  return `${durchgang('row')},${durchgang('column')}`;
}

/** The mixer's limit for a single coefficient. */
const MISCHER_MAX = 2;

function farbmatrix(werte: readonly number[]): string {
  const namen = ['rr', 'rg', 'rb', 'gr', 'gg', 'gb', 'br', 'bg', 'bb'];
  const mischer = (teiler: number) =>
    `colorchannelmixer=${werte.map((wert, i) => `${namen[i]}=${filterzahl(wert / teiler)}`).join(':')}`;
  if (werte.every((wert) => Math.abs(wert) <= MISCHER_MAX)) return mischer(1);
  // Half the matrix and twice the result; 16 bits in between, so that no level is lost.
  return `format=gbrap16le,${mischer(2)},${kanaele(() => 'val*2')},format=gbrap`;
}
