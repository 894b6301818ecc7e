import { begrenzt } from '../begrenzt.ts';
import { werteFelder } from '../keyframes/schreiben.ts';
import type { Clip, Rechteck } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { GROESSENGRENZEN } from './griffwerte.ts';
import { bildumriss, huelle } from './umriss.ts';
import { einpassung, type Pixelmass } from './zelle.ts';

/** A part of the frame into which a picture can be laid, in shares of it. */
export interface Einlegeziel {
  flaeche: Rechteck;
  /** The picture covers the part and is cut there; otherwise it shows whole. */
  fuellen: boolean;
}

export const GANZER_RAHMEN: Rechteck = { x: 0, y: 0, b: 1, h: 1 };

/**
 * The fields that lay a media clip's picture into the whole frame or a part of it, as it is turned at clip time `u`. A
 * part becomes the clip's own cell: a picture that fills it would otherwise cover its neighbour.
 */
export function eingelegt(
  clip: Clip,
  u: Sekunden<'clip'>,
  rahmen: Pixelmass,
  quelle: Pixelmass,
  { flaeche, fuellen }: Einlegeziel,
): Partial<Clip> {
  const platz = flaeche === GANZER_RAHMEN ? undefined : { ...flaeche, fuellen };
  const liegt = (werte: { scale: number; posX: number; posY: number }) => {
    const probe: Clip = { ...clip, ...werteFelder(clip, u, werte) };
    delete probe.animation;
    if (platz) probe.platz = platz;
    else delete probe.platz;
    const umriss = bildumriss(probe, u, rahmen, quelle);
    return { box: huelle(umriss), zelle: umriss.zelle };
  };
  const mitte = { posX: 0, posY: 0 };
  const roh = liegt({ scale: 1, ...mitte });
  const scale = begrenzt(einpassung(roh.box, roh.zelle, fuellen), GROESSENGRENZEN.von, GROESSENGRENZEN.bis);
  // With a pivot of its own, a turned or scaled picture doesn't stand in the middle by itself.
  const { box, zelle } = liegt({ scale, ...mitte });
  const versatz = (anfang: number, laenge: number, zellenanfang: number, zellenlaenge: number) =>
    (zellenanfang + zellenlaenge / 2 - anfang - laenge / 2) / zellenlaenge;
  return {
    platz,
    ...werteFelder(clip, u, {
      scale,
      posX: versatz(box.x, box.b, zelle.x, zelle.b),
      posY: versatz(box.y, box.h, zelle.y, zelle.h),
    }),
  };
}
