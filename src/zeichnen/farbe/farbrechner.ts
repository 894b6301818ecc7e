import { korrekturBei } from '../../lib/farbe/korrektur.ts';
import { type Farbangaben, farbenRechnen } from '../../lib/farbe/prozessor.ts';
import { baueWuerfel } from '../../lib/farbe/wuerfel.ts';
import { chromaWerte } from '../../lib/freistellen/chromakey.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { type Bildrechner, bildrechner } from '../gl/bildrechner.ts';
import { farbenAufKarte } from './grafikkarte.ts';

/** Computes the colours of a picture at its size. The next call draws on the same surface. */
export type Farbrechner = (
  bild: HTMLCanvasElement,
  auftrag: Farbangaben,
) => HTMLCanvasElement | OffscreenCanvas;

const flaeche = arbeitsflaeche(true);

/** The same result without a graphics card, only later. */
const aufProzessor: Farbrechner = (bild, auftrag) => {
  const { width, height } = bild;
  const stift = flaeche(width, height);
  stift.drawImage(bild, 0, 0);
  const daten = stift.getImageData(0, 0, width, height);
  farbenRechnen(daten.data, width, height, auftrag);
  stift.putImageData(daten, 0, 0);
  return stift.canvas;
};

/** Whether the graphics card computes the monitor's colours. */
export interface BildGlStand {
  /** There is one, and it computes as the processor does. */
  da: boolean;
  schneller: boolean;
  anAus: 'an' | 'aus';
}

interface Zustand {
  rechner: Bildrechner | null;
  karte: Farbrechner | null;
  schneller: boolean;
}

/** Largest difference, of 255, by which the card's colours may be off. */
const GLEICH = 2;
/** The card must need less than this share of the processor's time: it has enough else to do. */
const SCHNELLER = 0.75;
const LAEUFE = 2;
const PROBE = { breite: 640, hoehe: 360 };

const probeflaeche = arbeitsflaeche();
const ergebnisflaeche = arbeitsflaeche(true);

function probebild(breite: number, hoehe: number): HTMLCanvasElement {
  const stift = probeflaeche(breite, hoehe);
  const bild = new ImageData(breite, hoehe);
  bild.data.forEach((_, i, data) => {
    data[i] = i % 4 === 3 ? 255 : (i * 97) % 256;
  });
  stift.putImageData(bild, 0, 0);
  return stift.canvas;
}

/** Reads the result: only then is it finished. */
function ergebnis(rechner: Farbrechner, bild: HTMLCanvasElement, auftrag: Farbangaben): Uint8ClampedArray {
  const stift = ergebnisflaeche(bild.width, bild.height);
  stift.drawImage(rechner(bild, auftrag), 0, 0);
  return stift.getImageData(0, 0, bild.width, bild.height).data;
}

/** Compares the card with the processor in every kind of step. */
function glSelbsttest(karte: Farbrechner): boolean {
  const farbe = { gamma: { m: 0.2, b: -0.3 }, sat: 1.4 };
  const raum = { weich: 0.5, schaerfe: 0.5, md: 0.5, fenster: { an: true } };
  const alles = { ...farbe, ...raum, qualifier: { an: true } };
  const bild = probebild(16, 16);
  const auftrag = {
    eingang: baueWuerfel(farbe, 17),
    stufen: korrekturBei({ grade: farbe }, 0),
    zeit: 0,
    chroma: null,
  };
  const soll = ergebnis(aufProzessor, bild, auftrag);
  const ist = ergebnis(karte, bild, auftrag);
  // The other programs only have to be accepted; they would throw.
  const chroma = { ...chromaWerte({ an: true })!, nurMaske: false };
  karte(bild, { ...auftrag, stufen: korrekturBei({ grade: alles }, 0), chroma });
  return soll.every((wert, i) => Math.abs(wert - ist[i]!) <= GLEICH);
}

/** Whether the card is clearly faster than the processor. */
function bildGlSchneller(karte: Farbrechner): boolean {
  const bild = probebild(PROBE.breite, PROBE.hoehe);
  const auftrag = { eingang: baueWuerfel({ sat: 0.5 }, 17), stufen: [], zeit: 0, chroma: null };
  const [mitKarte, ohne] = [karte, aufProzessor].map((rechner) => {
    ergebnis(rechner, bild, auftrag);
    const start = performance.now();
    for (let i = 0; i < LAEUFE; i++) ergebnis(rechner, bild, auftrag);
    return performance.now() - start;
  });
  return mitKarte! < SCHNELLER * ohne!;
}

function entscheiden(rechner: Bildrechner | null): Zustand {
  const ohne = { rechner, karte: null, schneller: false };
  if (!rechner || localStorage.getItem('velmo.vorschauGl') === 'aus') return ohne;
  const karte: Farbrechner = (bild, auftrag) => farbenAufKarte(rechner, bild, auftrag);
  try {
    return glSelbsttest(karte) ? { rechner, karte, schneller: bildGlSchneller(karte) } : ohne;
  } catch {
    return ohne;
  }
}

let zustand: Zustand | null = null;

function aktuell(): Zustand {
  // After the system took the graphics card away there is a new computer, which may know less than the old one.
  const rechner = bildrechner();
  if (zustand?.rechner !== rechner) zustand = entscheiden(rechner);
  return zustand;
}

/** Decides anew at the next picture: the user has chosen otherwise. */
export function rechnerNeuWaehlen(): void {
  zustand = null;
}

/** Computes colours on the graphics card, however slow it is; null where it can't be trusted. */
export const bildGlRoh = (): Farbrechner | null => aktuell().karte;

/** What computes the monitor's colours in this window: whatever is faster. The first call takes a moment. */
export const farbrechner: Farbrechner = (bild, auftrag) => {
  const { rechner, karte, schneller } = aktuell();
  if (!karte || !schneller) return aufProzessor(bild, auftrag);
  try {
    const fertig = karte(bild, auftrag);
    // Had the system taken the card away meanwhile, there would be nothing in the picture.
    if (bildrechner() === rechner) return fertig;
  } catch {
    zustand = { rechner, karte: null, schneller: false };
  }
  return aufProzessor(bild, auftrag);
};

/** Whether the graphics card computes the monitor's colours, and if not, why. */
export function bildGlStand(): BildGlStand {
  const { karte, schneller } = aktuell();
  return { da: karte !== null, schneller, anAus: karte && schneller ? 'an' : 'aus' };
}
