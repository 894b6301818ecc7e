import { begrenzt } from '../../lib/begrenzt.ts';
import { UEBERGAENGE } from '../../lib/uebergaenge/tabelle.ts';
import { arbeitsflaeche } from '../flaeche.ts';
import { bildrechner } from '../gl/bildrechner.ts';
import { blende, LEINWANDBILDER, type Leinwandbild } from './leinwand.ts';
import { pixelUebergang } from './pixel.ts';

/** Draws a clip completely, in pixels of the project's frame. */
export type Clipzeichnung = (ziel: CanvasRenderingContext2D) => void;

const seiten = [arbeitsflaeche(), arbeitsflaeche()] as const;

/** Without WebGL a kind that runs in a direction is shown by a plain wipe, any other one by a crossfade. */
const ERSATZ: readonly (readonly [anfang: string, type: string])[] = [
  ...['left', 'right', 'up', 'down'].map((wohin) => [`smooth${wohin}`, `wipe${wohin}`] as const),
  ['hl', 'wipeleft'],
  ['hr', 'wiperight'],
  ['vu', 'wipeup'],
  ['vd', 'wipedown'],
];

function leinwandbild(type: string): Leinwandbild {
  const ersatz = ERSATZ.find(([anfang]) => type.startsWith(anfang))?.[1];
  return LEINWANDBILDER.get(ersatz ?? type) ?? blende;
}

/**
 * Draws a transition of a type at a progress from 0 to 1, as FFmpeg's `xfade` does it: each pixel comes from the two
 * finished pictures. `breite` and `hoehe` are those of the project's frame; the context may scale it.
 */
export function uebergangZeichnen(
  ziel: CanvasRenderingContext2D,
  type: string,
  fortschritt: number,
  breite: number,
  hoehe: number,
  zeichneA: Clipzeichnung,
  zeichneB: Clipzeichnung,
): void {
  const p = begrenzt(fortschritt, 0, 1);
  const masse = ziel.getTransform();
  const b = Math.max(1, Math.round(breite * masse.a));
  const h = Math.max(1, Math.round(hoehe * masse.d));
  const [a, neu] = [zeichneA, zeichneB].map((zeichne, i) => {
    const stift = seiten[i]!(b, h);
    stift.scale(b / breite, h / hoehe);
    zeichne(stift);
    return stift.canvas;
  }) as [HTMLCanvasElement, HTMLCanvasElement];

  const pixel = UEBERGAENGE.find((zeile) => zeile.type === type)?.pixel;
  const rechner = pixel ? bildrechner() : null;
  const gerechnet = pixel && rechner ? pixelUebergang(rechner, pixel, p, breite, hoehe, a, neu) : null;
  ziel.save();
  ziel.scale(breite / b, hoehe / h);
  if (gerechnet) ziel.drawImage(gerechnet, 0, 0, b, h);
  else leinwandbild(type)(ziel, p, a, neu);
  ziel.restore();
}
