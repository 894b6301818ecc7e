import type { Bildlage } from '../../src/lib/bild/lage.ts';
import type { Pixelmass } from '../../src/lib/bild/zelle.ts';
import { type Linienzug, linienAusdruck } from '../../src/lib/linienzug.ts';

/** Pixels by which a picture may lie off: a canvas isn't more exact. */
const UNSICHTBAR = 0.002;

/** The frames at which a value changes its pace; between them it moves in straight lines. */
function knicke(werte: readonly number[]): Linienzug {
  const punkte = werte.map((wert, frame) => [frame, wert] as const);
  return punkte.filter(([, wert], i) => {
    const [davor, danach] = [werte[i - 1], werte[i + 1]];
    return davor === undefined || danach === undefined || Math.abs(davor + danach - 2 * wert) > UNSICHTBAR;
  });
}

/** Values for each frame as an option of the filter `perspective`, which counts its frames from 1. */
const jeFrameText = (werte: readonly number[]) => `'${linienAusdruck(knicke(werte), '(in-1)')}'`;

type Ecken = readonly (readonly [x: number, y: number])[];

/**
 * The filter that moves the corners of a picture, one set for each frame or one for all. Unlike FFmpeg's other ways to
 * move a picture it knows places between two pixels, without which slow motion trembles.
 */
export function eckenFilter(ecken: readonly Ecken[], sinn: 'source' | 'destination'): string {
  const optionen = [0, 1, 2, 3].flatMap((ecke) =>
    ['x', 'y'].map((achse, i) => `${achse}${ecke}=${jeFrameText(ecken.map((eine) => eine[ecke]![i]!))}`),
  );
  const takt = ecken.length > 1 ? 'frame' : 'init';
  return `perspective=${optionen.join(':')}:sense=${sinn}:eval=${takt}:interpolation=cubic`;
}

/** Where the corners of a surface go that has a picture of `bild` pixels in its middle, when the picture lies so. */
export function zielecken(flaeche: Pixelmass, bild: Pixelmass, { kasten, drehung }: Bildlage): Ecken {
  const { x, y, b, h } = kasten;
  const winkel = (drehung * Math.PI) / 180;
  const [halbeB, halbeH] = [(flaeche.b / 2) * (b / bild.b), (flaeche.h / 2) * (h / bild.h)];
  return [-1, 1].flatMap((v) =>
    [-1, 1].map((u) => {
      const [dx, dy] = [u * halbeB, v * halbeH];
      return [
        x + b / 2 + dx * Math.cos(winkel) - dy * Math.sin(winkel),
        y + h / 2 + dx * Math.sin(winkel) + dy * Math.cos(winkel),
      ] as const;
    }),
  );
}
