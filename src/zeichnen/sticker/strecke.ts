import type { StickerStil } from '../../lib/projekt/stile.ts';
import type { Stift } from '../stift.ts';

/** An arrow head in widths of the line: its length, half its width, its notch, and where the line stops in it. */
const KOPF = { laenge: 3.4, halb: 1.768, kerbe: 2.85, einzug: 2.72 };

/** Half the size of a line's other ends, in widths of the line. */
const ENDEN = new Map([
  ['punkt', 1.5],
  ['quadrat', 1.4],
  ['raute', 1.9],
]);

/** Dash and gap in widths of the line; a dot is a dash without length and with round ends. */
const STRICHE = { voll: null, gestrichelt: [2.6, 2], gepunktet: [0, 2.2] };

/** Lines never get thinner than this, in pixels. */
const DUENNSTER_STRICH = 2;

/** Width of a sticker's lines in a frame of a height. */
export function strichbreite({ strichstaerke }: StickerStil, hoehe: number): number {
  return Math.max(DUENNSTER_STRICH, (strichstaerke ?? 0.012) * hoehe);
}

/** Draws a line or an arrow about the origin, for a frame of a height. */
export function zeichneStrecke(stift: Stift, sticker: StickerStil, hoehe: number): void {
  const strich = strichbreite(sticker, hoehe);
  const halb = Math.max(8, (sticker.laenge || sticker.groesse || 0.4) * hoehe) / 2;
  const bogen = (sticker.bogen ?? 0) * halb;
  // The curve's one control point lies above the middle; there the line heads for from both ends.
  const winkel = Math.atan2(2 * bogen, halb);
  const ende = (art: string, seite: 1 | -1) => {
    const einzug = (art === 'spitze' ? KOPF.einzug : (ENDEN.get(art) ?? 0)) * strich;
    const zurueck = Math.min(einzug, halb);
    return {
      x: seite * (halb - zurueck * Math.cos(winkel)),
      y: -zurueck * Math.sin(winkel),
      winkel: seite > 0 ? winkel : Math.PI - winkel,
    };
  };
  const a = ende(sticker.endeA ?? 'offen', -1);
  const b = ende(sticker.endeB ?? 'offen', 1);

  const muster = STRICHE[sticker.strich ?? 'voll'];
  stift.save();
  stift.fillStyle = stift.strokeStyle = sticker.farbe;
  stift.lineWidth = strich;
  stift.lineCap = sticker.strich === 'gepunktet' ? 'round' : 'butt';
  if (muster) stift.setLineDash(muster.map((laenge) => Math.max(0.1, laenge * strich)));
  stift.beginPath();
  stift.moveTo(a.x, a.y);
  stift.quadraticCurveTo(0, -2 * bogen, b.x, b.y);
  stift.stroke();
  zeichneLinienende(stift, sticker.endeA, a, strich);
  zeichneLinienende(stift, sticker.endeB, b, strich);
  stift.restore();
}

/** Draws one end of a line where the line stops; the angle points out of the line. */
function zeichneLinienende(
  stift: Stift,
  art: string | undefined,
  { x, y, winkel }: { x: number; y: number; winkel: number },
  strich: number,
): void {
  const halb = ENDEN.get(art ?? '') ?? 0;
  stift.save();
  stift.translate(x, y);
  stift.rotate(winkel);
  stift.scale(strich, strich);
  stift.beginPath();
  if (art === 'spitze') {
    stift.translate(KOPF.einzug, 0);
    stift.moveTo(0, 0);
    stift.lineTo(-KOPF.laenge, -KOPF.halb);
    stift.lineTo(-KOPF.kerbe, 0);
    stift.lineTo(-KOPF.laenge, KOPF.halb);
  } else if (art === 'punkt') stift.arc(0, 0, halb, 0, 2 * Math.PI);
  else if (art === 'quadrat') stift.rect(-halb, -halb, 2 * halb, 2 * halb);
  else if (art === 'raute') {
    stift.moveTo(0, -halb);
    stift.lineTo(halb, 0);
    stift.lineTo(0, halb);
    stift.lineTo(-halb, 0);
  }
  stift.fill();
  stift.restore();
}
