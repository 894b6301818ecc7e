import { begrenzt } from '../../lib/begrenzt.ts';
import { feldnamen } from '../../lib/datensatz.ts';
import { arbeitsflaeche } from '../flaeche.ts';

type Bild = HTMLCanvasElement;

/** Draws a transition between two pictures; the target counts in their pixels. */
export type Leinwandbild = (ziel: CanvasRenderingContext2D, p: number, a: Bild, b: Bild) => void;

const summenflaeche = arbeitsflaeche();

const glatt = (von: number, bis: number, wert: number) => {
  const t = begrenzt((wert - von) / (bis - von), 0, 1);
  return t * t * (3 - 2 * t);
};

/** Pictures and colours added up by their shares. */
function summe({ width, height }: Bild, ...teile: (readonly [was: Bild | string, anteil: number])[]): Bild {
  const stift = summenflaeche(width, height);
  stift.globalCompositeOperation = 'lighter';
  for (const [was, anteil] of teile) {
    stift.globalAlpha = anteil;
    if (typeof was === 'string') {
      stift.fillStyle = was;
      stift.fillRect(0, 0, width, height);
    } else stift.drawImage(was, 0, 0);
  }
  return stift.canvas;
}

const gemischt = (p: number, a: Bild, b: Bild) => summe(a, [a, 1 - p], [b, p]);

/** A plain crossfade. */
export const blende: Leinwandbild = (ziel, p, a, b) => ziel.drawImage(gemischt(p, a, b), 0, 0);

/** The old picture is gone into the colour after a fifth; the new one comes out of it until four fifths. */
const ueberFarbe =
  (farbe: string): Leinwandbild =>
  (ziel, p, a, b) => {
    const vonA = (1 - p) * glatt(0.8, 1, 1 - p);
    const vonB = p * glatt(0, 0.8, p);
    ziel.drawImage(summe(a, [a, vonA], [b, vonB], [farbe, 1 - vonA - vonB]), 0, 0);
  };

const RICHTUNGEN = ['left', 'right', 'up', 'down'] as const;

/** What moves along with the edge between the two pictures. */
const BEWEGT = {
  wipe: { a: false, b: false },
  slide: { a: true, b: true },
  cover: { a: false, b: true },
  reveal: { a: true, b: false },
};

/** The new picture comes in behind a straight edge that runs in a direction. */
function geschoben(art: keyof typeof BEWEGT, richtung: (typeof RICHTUNGEN)[number]): Leinwandbild {
  const quer = richtung === 'left' || richtung === 'right';
  const zurueck = richtung === 'left' || richtung === 'up';
  return (ziel, p, a, b) => {
    const laenge = quer ? a.width : a.height;
    // Single precision, as in FFmpeg: an edge that falls on a pixel falls on the same one.
    const rest = Math.fround(1 - Math.fround(p));
    const kante = Math.floor(Math.fround(laenge * (zurueck ? rest : 1 - rest))) + (art === 'wipe' ? 1 : 0);
    const legen = (name: 'a' | 'b', von: number, bis: number, verschoben: number) => {
      const strecke = bis - von;
      if (strecke <= 0) return;
      const aus = BEWEGT[art][name] ? verschoben : von;
      const { width, height } = a;
      const bild = name === 'a' ? a : b;
      if (quer) ziel.drawImage(bild, aus, 0, strecke, height, von, 0, strecke, height);
      else ziel.drawImage(bild, 0, aus, width, strecke, 0, von, width, strecke);
    };
    legen(zurueck ? 'a' : 'b', 0, Math.min(kante, laenge), laenge - kante);
    legen(zurueck ? 'b' : 'a', kante, laenge, 0);
  };
}

/** The kinds of transition that plain canvas operations draw, by their type. */
export const LEINWANDBILDER: ReadonlyMap<string, Leinwandbild> = new Map<string, Leinwandbild>([
  ['fade', blende],
  ['fadeblack', ueberFarbe('#000')],
  ['fadewhite', ueberFarbe('#fff')],
  ...feldnamen(BEWEGT).flatMap((art) =>
    RICHTUNGEN.map((richtung) => [`${art}${richtung}`, geschoben(art, richtung)] as const),
  ),
]);
