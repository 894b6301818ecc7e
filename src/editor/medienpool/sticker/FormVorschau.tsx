/*
 * Draws a sticker into a small square canvas so that its visible part fills the tile. The sticker
 * is first painted on a larger scratch surface with the regular drawing function, the box of its
 * visible pixels is measured there, and only that box is copied over, scaled and centred. An
 * effect repeats this when `werte` is another object.
 */
import { useEffect, useRef } from 'react';
import type { StickerStil } from '../../../lib/projekt/stile.ts';
import { STICKER_STANDARD } from '../../../lib/sticker/standard.ts';
import { sichtbares } from '../../../zeichnen/ausschnitt.ts';
import { zeichneSticker } from '../../../zeichnen/sticker/sticker.ts';

const SEITE = 34;
/** Size, length and width of line with which every sticker is shown, in shares of the scratch surface. */
const GROESSE = 0.3;
const STRICH = 0.02;
const RAND = 0.08;

function zeichnen(leinwand: HTMLCanvasElement, werte: Partial<StickerStil>): void {
  // Follows the pixel density of the screen up to a factor of 3: at a ratio of 2 the canvas has 68
  // pixels a side for 34 in CSS.
  const seite = Math.round(SEITE * Math.min(3, devicePixelRatio || 1));
  // Setting the size also clears the canvas, so a sticker without visible pixels leaves an empty
  // tile and not the previous picture.
  Object.assign(leinwand, { width: seite, height: seite });
  const probe = new OffscreenCanvas(2 * seite, 2 * seite);
  const stift = probe.getContext('2d', { willReadFrequently: true })!;
  // Spread last below, so it overrides the sticker's own measures; one with a length gets length
  // and line width, the others a size.
  const mass = werte.laenge ? { laenge: GROESSE, strichstaerke: STRICH } : { groesse: GROESSE };
  const mitte = { x: 0.5, y: 0.5, drehung: 0, deckkraft: 1 };
  zeichneSticker(stift, { ...STICKER_STANDARD, ...mitte, ...werte, ...mass }, probe.width, probe.height);
  const kasten = sichtbares(stift.getImageData(0, 0, probe.width, probe.height));
  if (!kasten) return;
  const { x, y, b, h } = kasten;
  const platz = seite * (1 - 2 * RAND);
  // The smaller factor wins, so neither side spills over: with `seite` 68 the room is 57.12, and a
  // box of 40 by 20 is scaled by 1.428, not 2.856.
  const skala = Math.min(platz / b, platz / h);
  const ziel = [(seite - b * skala) / 2, (seite - h * skala) / 2, b * skala, h * skala] as const;
  leinwand.getContext('2d')!.drawImage(probe, x, y, b, h, ...ziel);
}

/** A shape or a line as large as its tile allows. */
export function FormVorschau({ werte }: { werte: Partial<StickerStil> }) {
  const leinwand = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    if (leinwand.current) zeichnen(leinwand.current, werte);
  }, [werte]);
  return <canvas ref={leinwand} style={{ width: SEITE, height: SEITE }} />;
}
