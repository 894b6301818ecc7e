import { type Animationsstand, animStand } from '../animation/stand.ts';
import { begrenzt } from '../begrenzt.ts';
import { ankerVersatz } from '../clip/anker.ts';
import { clipWert } from '../keyframes/clipwert.ts';
import type { Clip, Rechteck } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { bildblende } from './blende.ts';
import { einpassung, inZelle, type Pixelmass, zielRechteck } from './zelle.ts';
import { ausschnittBei } from './zuschnitt.ts';

/** Where and how a media clip lies in the frame at a time. */
export interface Bildlage {
  /** What of the source shows, in shares of it. */
  ausschnitt: Rechteck;
  /** The clip's cell in pixels of the frame; nothing of the clip shows outside it. */
  zelle: Rechteck;
  /** The picture in pixels of the frame, before it is turned about its middle. */
  kasten: Rechteck;
  /** Degrees, clockwise. */
  drehung: number;
  deckkraft: number;
}

/** What a clip's animation adds at clip time `u`. */
function animationBei(clip: Clip, u: Sekunden<'clip'>): Animationsstand {
  return animStand(clip.animation, u, clipDauer(clip));
}

/** Opacity of any clip at clip time `u`: its own one, its animation and its picture fades together. */
export function deckkraftBei(clip: Clip, u: Sekunden<'clip'>): number {
  return begrenzt(clipWert(clip, 'opacity', u) * animationBei(clip, u).alpha * bildblende(clip, u), 0, 1);
}

/** Size, place and turn that a clip's values and its animation give its picture at clip time `u`. */
export function bewegungBei(
  clip: Clip,
  u: Sekunden<'clip'>,
): {
  /** Factor to the size at which the picture fits into its cell. */
  skala: number;
  /** Distance from the middle of the cell, in sizes of the cell. */
  x: number;
  y: number;
  /** Degrees, clockwise. */
  drehung: number;
} {
  const { dx, dy, skal, dreh } = animationBei(clip, u);
  return {
    skala: Math.max(0, clipWert(clip, 'scale', u) * skal),
    x: clipWert(clip, 'posX', u) + dx,
    y: clipWert(clip, 'posY', u) + dy,
    drehung: clipWert(clip, 'rotation', u) + dreh,
  };
}

/**
 * Where and how a media clip lies in a frame at clip time `u`. Monitor, handles and export all place pictures by
 * this function. `quelle` is the size of the picture that is drawn; only its proportions matter for the place.
 */
export function bildlage(clip: Clip, u: Sekunden<'clip'>, rahmen: Pixelmass, quelle: Pixelmass): Bildlage {
  const { skala, x, y, drehung } = bewegungBei(clip, u);
  const ausschnitt = ausschnittBei(clip, u, quelle);
  const bild = { b: ausschnitt.b * quelle.b, h: ausschnitt.h * quelle.h };
  const zelle = zielRechteck({ projektB: rahmen.b, projektH: rahmen.h, platz: clip.platz });
  const faktor = einpassung(bild, zelle, clip.platz?.fuellen) * skala;
  const kasten = inZelle({ b: bild.b * faktor, h: bild.h * faktor }, zelle, x, y);
  const anker = ankerVersatz(
    clipWert(clip, 'ankerX', u),
    clipWert(clip, 'ankerY', u),
    rahmen.b,
    rahmen.h,
    skala,
    drehung,
  );
  return {
    ausschnitt,
    zelle,
    kasten: { ...kasten, x: kasten.x + anker.dx, y: kasten.y + anker.dy },
    drehung,
    deckkraft: deckkraftBei(clip, u),
  };
}
