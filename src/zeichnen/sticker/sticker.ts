import { begrenzt } from '../../lib/begrenzt.ts';
import type { StickerStil } from '../../lib/projekt/stile.ts';
import { alsEbene } from '../ebene.ts';
import type { Stift } from '../stift.ts';
import { stickerForm } from './formen.ts';
import { strichbreite, zeichneStrecke } from './strecke.ts';

const EMOJI_SCHRIFTEN = '"Segoe UI Emoji", "Apple Color Emoji", "Noto Color Emoji", sans-serif';

/** A sticker never gets smaller than this, in pixels. */
const KLEINSTE_GROESSE = 8;

/** Underlines are thicker than other lines. */
const UNTERSTRICH = 1.6;

/** Draws a sticker at its place in a frame; the opacity in force applies, too. */
export function zeichneSticker(stift: Stift, sticker: StickerStil, breite: number, hoehe: number): void {
  const groesse = Math.max(KLEINSTE_GROESSE, sticker.groesse * hoehe);
  stift.save();
  stift.globalAlpha *= begrenzt(sticker.deckkraft ?? 1, 0, 1);
  stift.translate(sticker.x * breite, sticker.y * hoehe);
  stift.rotate(((sticker.drehung || 0) * Math.PI) / 180);
  if (sticker.art === 'emoji') {
    stift.font = `${Math.round(groesse)}px ${EMOJI_SCHRIFTEN}`;
    stift.textAlign = 'center';
    stift.textBaseline = 'middle';
    stift.fillText(sticker.zeichen, 0, 0);
  } else if (sticker.zeichen !== 'strecke') zeichneForm(stift, sticker, groesse, hoehe);
  // A line and its ends overlap; half transparent, that would show.
  else if (stift.globalAlpha < 1) alsEbene(stift, (ebene) => zeichneStrecke(ebene, sticker, hoehe));
  else zeichneStrecke(stift, sticker, hoehe);
  stift.restore();
}

function zeichneForm(stift: Stift, sticker: StickerStil, groesse: number, hoehe: number): void {
  const { zeichen, umriss } = sticker;
  const strich = strichbreite(sticker, hoehe);
  stift.fillStyle = stift.strokeStyle = sticker.farbe;
  stift.lineJoin = stift.lineCap = 'round';
  stift.lineWidth = zeichen === 'linie' ? UNTERSTRICH * strich : strich;
  const { pfad, nurStrich } = stickerForm(zeichen, groesse / 2, strich, umriss);
  if (nurStrich || umriss) stift.stroke(pfad);
  else stift.fill(pfad);
}

/** A sticker on a clear frame as a PNG data address. */
export function stickerZuPng(sticker: StickerStil, breite: number, hoehe: number): string {
  const leinwand = document.createElement('canvas');
  Object.assign(leinwand, { width: breite, height: hoehe });
  zeichneSticker(leinwand.getContext('2d')!, sticker, breite, hoehe);
  return leinwand.toDataURL('image/png');
}
