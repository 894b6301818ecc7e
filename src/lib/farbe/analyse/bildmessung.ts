import { begrenzt } from '../../begrenzt.ts';
import { type Farbe, jeKanal, luma } from '../farbe.ts';

/** What a picture measures. All values are shares from 0 to 1 unless said otherwise. */
export interface Bildmessung {
  mittel: Farbe;
  /** Brightness below and above which only a few pixels lie: black and white of the picture. */
  schwarz: number;
  weiss: number;
  helligkeit: number;
  /** How colourful its pixels are on average. */
  farbigkeit: number;
  /** Shares of pixels that are all black and all white. */
  zuDunkel: number;
  zuHell: number;
  /** How far each channel of what should be grey is from being so. */
  stich: Farbe;
  /** Share of pixels that should be grey, by which `stich` was measured. */
  stichBasis: number;
  /** Number of measured pixels. */
  punkte: number;
}

/** Shares of pixels that may be darker than black and brighter than white. */
const RAND = 0.005;
/** Brightness from which a pixel has no detail left. */
const DUNKEL = 0.02;
const HELL = 0.98;
/** Greys outside of these tell nothing about a cast. */
const MITTELTON = [0.1, 0.9] as const;
/** A pixel less colourful than this is meant to be grey. */
const NEUTRAL = 0.22;
/** Fewer greys than this share are too few to go by. */
export const STICH_BASIS = 0.02;

const farbig = (farbe: Readonly<Farbe>) => {
  const hoechster = Math.max(...farbe);
  return hoechster > 0 ? (hoechster - Math.min(...farbe)) / hoechster : 0;
};

/** Calls `tun` with the colour and the brightness of every pixel (RGBA) that is more opaque than not. */
function jePixel(pixel: Uint8ClampedArray, tun: (farbe: Farbe, y: number) => void): void {
  const farbe: Farbe = [0, 0, 0];
  for (let i = 0; i < pixel.length; i += 4) {
    if (pixel[i + 3]! < 128) continue;
    for (let k = 0; k < 3; k++) farbe[k] = pixel[i + k]! / 255;
    tun(farbe, luma(farbe));
  }
}

class Mittelwert {
  private readonly summe: Farbe = [0, 0, 0];
  anzahl = 0;

  dazu(farbe: Readonly<Farbe>): void {
    for (let k = 0; k < 3; k++) this.summe[k]! += farbe[k]!;
    this.anzahl++;
  }

  wert(): Farbe {
    return jeKanal(this.summe, (wert) => wert / Math.max(1, this.anzahl));
  }
}

const grau = ([r, g, b]: Readonly<Farbe>) => (r + g + b) / 3;
const istMittelton = (y: number) => y > MITTELTON[0] && y < MITTELTON[1];

/** The cast of a picture, from the mean of its mid-tones: what would be grey without it is meant to be. */
function stichMessen(pixel: Uint8ClampedArray, mitten: Farbe, punkte: number) {
  const ausgleich = jeKanal(mitten, (wert) => (wert > 0.0001 ? grau(mitten) / wert : 1));
  const neutrale = new Mittelwert();
  const ausgeglichen: Farbe = [0, 0, 0];
  jePixel(pixel, (farbe, y) => {
    if (!istMittelton(y)) return;
    for (let k = 0; k < 3; k++) ausgeglichen[k] = farbe[k]! * ausgleich[k]!;
    if (farbig(ausgeglichen) < NEUTRAL) neutrale.dazu(farbe);
  });
  const mittel = neutrale.wert();
  const genug = neutrale.anzahl > STICH_BASIS * punkte;
  return {
    stich: jeKanal(mittel, (wert) => (genug ? wert - grau(mittel) : 0)),
    stichBasis: neutrale.anzahl / punkte,
  };
}

/** Measures a picture (RGBA). Pixels that are more transparent than not don't count. */
export function bildMessen(pixel: Uint8ClampedArray): Bildmessung {
  const alle = new Mittelwert();
  const mitten = new Mittelwert();
  const stufen = new Uint32Array(256);
  let [farbigkeit, dunkle, helle] = [0, 0, 0];
  jePixel(pixel, (farbe, y) => {
    alle.dazu(farbe);
    if (istMittelton(y)) mitten.dazu(farbe);
    stufen[begrenzt(Math.trunc(y * 255), 0, 255)]!++;
    farbigkeit += farbig(farbe);
    if (y < DUNKEL) dunkle++;
    if (y > HELL) helle++;
  });
  const punkte = Math.max(1, alle.anzahl);
  const stufeBei = (anteil: number) => {
    let bisher = 0;
    const stufe = stufen.findIndex((anzahl) => {
      bisher += anzahl;
      return bisher >= punkte * anteil;
    });
    return stufe < 0 ? 1 : stufe / 255;
  };
  const mittel = alle.wert();
  return {
    mittel,
    schwarz: stufeBei(RAND),
    weiss: stufeBei(1 - RAND),
    helligkeit: luma(mittel),
    farbigkeit: farbigkeit / punkte,
    zuDunkel: dunkle / punkte,
    zuHell: helle / punkte,
    ...(mitten.anzahl > STICH_BASIS * punkte
      ? stichMessen(pixel, mitten.wert(), punkte)
      : { stich: [0, 0, 0] as Farbe, stichBasis: 0 }),
    punkte,
  };
}

function median(werte: readonly number[]): number {
  const sortiert = werte.toSorted((a, b) => a - b);
  const mitte = sortiert.length >> 1;
  return sortiert.length % 2 ? sortiert[mitte]! : (sortiert[mitte - 1]! + sortiert[mitte]!) / 2;
}

/** What several pictures of a clip measure together: of every value the middle one. */
export function messungenMitteln(messungen: readonly Bildmessung[]): Bildmessung {
  const [erste] = messungen;
  if (!erste) throw new Error('Keine Messung');
  if (messungen.length === 1) return erste;
  const zahl = (lesen: (messung: Bildmessung) => number) => median(messungen.map(lesen));
  const farbe = (feld: 'mittel' | 'stich') =>
    jeKanal([0, 1, 2], (kanal) => zahl((messung) => messung[feld][kanal]!));
  return {
    mittel: farbe('mittel'),
    schwarz: zahl(({ schwarz }) => schwarz),
    weiss: zahl(({ weiss }) => weiss),
    helligkeit: zahl(({ helligkeit }) => helligkeit),
    farbigkeit: zahl(({ farbigkeit }) => farbigkeit),
    zuDunkel: zahl(({ zuDunkel }) => zuDunkel),
    zuHell: zahl(({ zuHell }) => zuHell),
    stich: farbe('stich'),
    stichBasis: zahl(({ stichBasis }) => stichBasis),
    punkte: messungen.reduce((summe, { punkte }) => summe + punkte, 0),
  };
}

/** Difference from which the pictures of a clip can't be of one shot. */
const UNEINIG_SCHWELLE = 0.12;

/** How much the pictures of a clip differ, and whether it seems to hold several shots. */
export function uneinigkeit(messungen: readonly Bildmessung[]): { wert: number; mehrereAufnahmen: boolean } {
  const spanne = (lesen: (messung: Bildmessung) => number) => {
    const werte = messungen.map(lesen);
    return Math.max(...werte) - Math.min(...werte);
  };
  const wert =
    messungen.length < 2
      ? 0
      : Math.max(
          spanne(({ helligkeit }) => helligkeit),
          2 * spanne(({ stich: [r, , b] }) => r - b),
          0.7 * spanne(({ weiss, schwarz }) => weiss - schwarz),
        );
  return { wert, mehrereAufnahmen: wert > UNEINIG_SCHWELLE };
}
