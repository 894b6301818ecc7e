import type { Medium } from '../../../lib/projekt/typen.ts';
import { quellZeitBei } from '../../../lib/tempo/zeiten.ts';
import {
  grundbildStelle,
  type Streifenstueck,
  streifenStuecke,
  stueckbildStelle,
  vorschauBreite,
  vorschauPlaetze,
} from '../geometrie/streifen.ts';
import { fertigesBild } from './bilder.ts';
import type { Kachelbild } from './malen.ts';
import { filmstreifenBereichHolen } from './streifenspeicher.ts';

/** A picture shrunk to this many fields a side is only colour. */
const FARBFELDER = 4;

/** Draws the row of thumbnails on a tile. Tells whether every one shows the picture that it should. */
export function streifenMalen(kachel: Kachelbild, medium: Medium): boolean {
  const { stift, clip, mass, bahn } = kachel;
  const grund = medium.strip?.length ? medium.strip : [medium.thumb];
  const hoehe = mass.bild;
  const b = vorschauBreite(hoehe, medium.width && medium.height ? medium.width / medium.height : 16 / 9);
  const malen = (x: number, adresse: string | null | undefined): boolean => {
    if (!adresse) return false;
    const bild = fertigesBild(adresse, medium.farbe);
    // A picture wider than its tile shows its middle; it must never run into the next one.
    if (bild) deckend(stift, bild, x, 0, Math.min(b, kachel.breite), hoehe);
    return bild !== null;
  };
  if (medium.kind === 'image' || grund.length < 2) {
    const bild = grund[0] && fertigesBild(grund[0], medium.farbe);
    if (bild) farbgrundMalen(kachel, bild);
    return malen(0, grund[0]) || !grund[0];
  }

  const nachschlag = filmstreifenNachschlag(stueckeFuer(kachel, medium, b), kachel.leinwand);
  let vollstaendig = nachschlag.vollstaendig;
  for (const { x, quellzeit } of vorschauPlaetze(clip, mass.breite, b, bahn.zoom, bahn)) {
    const fein = nachschlag.bild(quellzeit);
    if (malen(x, fein)) continue;
    const grob = grund[grundbildStelle(quellzeit, medium.duration, grund.length)];
    const genuegt = malen(x, grob) || !grob;
    if (fein || !genuegt) vollstaendig = false;
  }
  return vollstaendig;
}

/** The segments that the drawn part of a clip needs. */
function stueckeFuer({ clip, bahn }: Kachelbild, medium: Medium, b: number): Streifenstueck[] {
  const v = quellZeitBei(clip, Math.max(0, bahn.von - clip.start));
  const z = Math.min(clip.out, quellZeitBei(clip, Math.max(0, bahn.bis - clip.start)));
  return z > v ? streifenStuecke(medium.path, v, z, medium.duration, bahn.zoom, b) : [];
}

/** Finds the frame for a source time among the segments that have arrived; asks for the others on the way. */
function filmstreifenNachschlag(stuecke: readonly Streifenstueck[], leinwand: Node) {
  const da = stuecke.map((stueck) => filmstreifenBereichHolen(stueck, leinwand));
  return {
    vollstaendig: da.every(Boolean),
    bild(zeit: number): string | null {
      for (const stueck of da) {
        if (!stueck || zeit < stueck.von || zeit > stueck.bis) continue;
        const bild = stueck.bilder[stueckbildStelle(zeit, stueck, stueck.bilder.length)];
        if (bild) return bild;
      }
      return null;
    },
  };
}

/** What a standing picture leaves free of its tile is filled with its colours, so that nobody takes it for a gap. */
function farbgrundMalen({ stift, mass, breite }: Kachelbild, bild: ImageBitmap) {
  const farben = new OffscreenCanvas(FARBFELDER, FARBFELDER);
  const pinsel = farben.getContext('2d');
  if (!pinsel) return;
  pinsel.imageSmoothingQuality = 'high';
  pinsel.drawImage(bild, 0, 0, FARBFELDER, FARBFELDER);
  pinsel.fillStyle = 'rgb(10 13 20 / 0.5)';
  pinsel.fillRect(0, 0, FARBFELDER, FARBFELDER);
  stift.drawImage(farben, 0, 0, breite, mass.bild);
}

/** Fills a rectangle with a picture; what doesn't fit is cut off, never squeezed. */
function deckend(
  stift: OffscreenCanvasRenderingContext2D,
  bild: ImageBitmap,
  x: number,
  y: number,
  b: number,
  h: number,
) {
  const { width: bb, height: bh } = bild;
  const faktor = Math.max(b / bb, h / bh);
  const [qb, qh] = [b / faktor, h / faktor];
  stift.drawImage(bild, (bb - qb) / 2, (bh - qh) / 2, qb, qh, x, y, b, h);
}
