import { begrenzt } from '../begrenzt.ts';
import type { Sekunden } from '../sekunden.ts';
import { animationVoll, type GespeicherteAnimation } from './standard.ts';
import { type Animationszeile, animZeile, type Periode } from './tabelle.ts';

/** How an animation changes a clip: factors for opacity and size, shares of the frame or cell, degrees. */
export interface Animationsstand {
  alpha: number;
  dx: number;
  dy: number;
  skal: number;
  dreh: number;
}

/** The clip as it is without any animation. */
export const ANIM_NEUTRAL: Readonly<Animationsstand> = { alpha: 1, dx: 0, dy: 0, skal: 1, dreh: 0 };

/** Shortest time that an animation at an end of a clip takes. */
const KUERZESTE_ANIMATION = 0.05;

/** Shortest time over which a slow zoom is spread; a shorter clip only gets to see its beginning. */
const KUERZESTER_ZOOM = 0.2;

/** Easing of an animation: fast at first, then gently into rest. */
export function animKurve(p: number): number {
  return 1 - (1 - begrenzt(p, 0, 1)) ** 3;
}

/** The pose of an animation on its way from its start values (0) to rest (1). */
export function animAnteil(zeile: Animationszeile, p: number): Animationsstand {
  const k = animKurve(p);
  const wert = (start: number | undefined, ruhe: number) =>
    start === undefined ? ruhe : start + (ruhe - start) * k;
  return {
    alpha: wert(zeile.alpha0, 1),
    dx: wert(zeile.dx0, 0),
    dy: wert(zeile.dy0, 0),
    skal: wert(zeile.skal0, 1),
    dreh: wert(zeile.dreh0, 0),
  };
}

/** Each kind of steady motion, by its amplitude, its phase in radians and the share of the clip that is over. */
const PERIODEN: Record<Periode['art'], (amp: number, w: number, anteil: number) => Partial<Animationsstand>> =
  {
    wackeln: (amp, w) => ({ dx: amp * Math.sin(w), dy: amp * Math.cos(1.27 * w) }),
    schweben: (amp, w) => ({ dy: amp * Math.sin(w) }),
    kreisen: (amp, w) => ({ dx: amp * Math.cos(w), dy: amp * Math.sin(w) }),
    puls: (amp, w) => ({ skal: 1 + amp * Math.sin(w) }),
    kippeln: (amp, w) => ({ dreh: amp * Math.sin(w) }),
    zoomrein: (amp, _w, anteil) => ({ skal: 1 + amp * anteil }),
    zoomraus: (amp, _w, anteil) => ({ skal: 1 + amp * (1 - anteil) }),
  };

/** The pose of a steady motion at clip time `u` of a clip of length `laenge`. */
export function kombiBewegung(
  zeile: Animationszeile | undefined,
  u: number,
  laenge: number,
): Animationsstand {
  const periode = zeile?.periode;
  if (!periode) return ANIM_NEUTRAL;
  const anteil = begrenzt(u / Math.max(KUERZESTER_ZOOM, laenge), 0, 1);
  const w = 2 * Math.PI * periode.freq * u;
  return { ...ANIM_NEUTRAL, ...PERIODEN[periode.art](periode.amp, w, anteil) };
}

/** Seconds that an animation at an end of something of length `laenge` takes. */
function animationsDauer(wunsch: number, laenge: number): number {
  return Math.max(KUERZESTE_ANIMATION, Math.min(wunsch, laenge));
}

/**
 * The rows that the animation record of a clip of length `laenge` names, with the seconds that the two at its ends take, and
 * those that passed before it and come after it where it was cut.
 */
function zeilen(animation: GespeicherteAnimation, laenge: number) {
  const { ein, aus, kombo, dauerEin, dauerAus, vorher = 0, nachher = 0 } = animationVoll(animation);
  const ganze = vorher + laenge + nachher;
  return {
    ein: animZeile('ein', ein),
    aus: animZeile('aus', aus),
    kombo: animZeile('kombo', kombo),
    dauerEin: animationsDauer(dauerEin, ganze),
    dauerAus: animationsDauer(dauerAus, ganze),
    vorher,
    nachher,
  };
}

/** Seconds that a clip's animations at its start and at its end take; 0 without one. */
export function animationszeiten(
  animation: GespeicherteAnimation | undefined,
  laenge: number,
): { ein: number; aus: number } {
  if (!animation) return { ein: 0, aus: 0 };
  const { ein, aus, dauerEin, dauerAus, vorher, nachher } = zeilen(animation, laenge);
  return { ein: ein ? Math.max(0, dauerEin - vorher) : 0, aus: aus ? Math.max(0, dauerAus - nachher) : 0 };
}

/** How a clip's animation changes it at clip time `u`; `laenge` is the clip's length on the timeline. */
export function animStand(
  animation: GespeicherteAnimation | undefined,
  u: Sekunden<'clip'>,
  laenge: number,
): Animationsstand {
  if (!animation) return ANIM_NEUTRAL;
  const { ein, aus, kombo, dauerEin, dauerAus, vorher, nachher } = zeilen(animation, laenge);
  if (!ein && !aus && !kombo) return ANIM_NEUTRAL;
  const a = ein ? animAnteil(ein, (vorher + u) / dauerEin) : ANIM_NEUTRAL;
  const b = aus ? animAnteil(aus, (laenge - u + nachher) / dauerAus) : ANIM_NEUTRAL;
  const c = kombiBewegung(kombo, vorher + u, vorher + laenge + nachher);
  return {
    alpha: a.alpha * b.alpha * c.alpha,
    dx: a.dx + b.dx + c.dx,
    dy: a.dy + b.dy + c.dy,
    skal: a.skal * b.skal * c.skal,
    dreh: a.dreh + b.dreh + c.dreh,
  };
}
