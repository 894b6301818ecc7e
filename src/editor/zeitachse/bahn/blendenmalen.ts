/*
 * Draws fades as dark, curved corners: those of the picture at the tile's top, those of the sound
 * in the band at its bottom.
 */
import { BLENDEN, type Blendenfeld, blendenDauer } from '../geometrie/blenden.ts';
import { hatTonband } from '../geometrie/kachel.ts';
import type { Kachelbild } from './malen.ts';

/** Shades the corners of a tile where picture or sound come and go. */
export function blendenMalen(kachel: Kachelbild): void {
  const { clip, medium, mass, bahn } = kachel;
  if (bahn.art === 'video') {
    eckeMalen(kachel, 'bildEin', 0, mass.bild);
    eckeMalen(kachel, 'bildAus', 0, mass.bild);
  }
  if (hatTonband(clip, medium, bahn.art)) {
    eckeMalen(kachel, 'fadeIn', mass.hoehe - mass.band, mass.band);
    eckeMalen(kachel, 'fadeOut', mass.hoehe - mass.band, mass.band);
  }
}

function eckeMalen(
  { stift, clip, breite, bahn }: Kachelbild,
  feld: Blendenfeld,
  oben: number,
  hoehe: number,
) {
  // A fade longer than its tile ends at the tile's edge.
  const weite = Math.min(breite, blendenDauer(clip, feld) * bahn.zoom);
  if (weite < 1) return;
  const aussen = BLENDEN[feld].ende === 'ein' ? 0 : breite;
  // With a width of 200 and a fade of 40, fading in runs from 0 to 40, fading out from 160 to 200.
  const innen = aussen ? breite - weite : weite;
  stift.beginPath();
  stift.moveTo(innen, oben);
  stift.quadraticCurveTo(aussen + (innen - aussen) * 0.3, oben + hoehe * 0.15, aussen, oben + hoehe);
  stift.strokeStyle = 'rgb(255 255 255 / 0.6)';
  stift.stroke();
  // Only now, after the stroke, so that the light line follows the curve alone.
  stift.lineTo(aussen, oben);
  stift.fillStyle = 'rgb(5 7 12 / 0.6)';
  stift.fill();
}
