import type { Farbkeyframe } from '../projekt/farbtypen.ts';
import { mischeStand, nachZeit, sanft } from './farbkeyframes.ts';
import { gradeKette } from './kette.ts';
import { umgebung } from './umgebung.ts';
import { type Farbwuerfel, wuerfelFuer } from './wuerfel.ts';

/**
 * Colours that change over a clip. Between two keyframes their cubes are mixed, since a cube for each frame would take
 * too long. A mixed cube isn't quite the cube of the mixed grade, so where two differ much there are more in between.
 */

/** Largest difference of two neighbouring cubes. */
export const KF_MAX_SPRUNG = 0.06;
/** Most parts into which the way from one keyframe to the next is divided. */
const TEILE_HOECHSTENS = 32;
/** Every so many values of two cubes are compared. */
const STICHPROBE = 7;

const wuerfel = new WeakMap<Farbkeyframe, Farbwuerfel>();

/** The cube of a keyframe's whole grade. */
function kfWuerfel(kf: Farbkeyframe): Farbwuerfel {
  const neuer = wuerfel.get(kf) ?? wuerfelFuer(gradeKette(kf));
  wuerfel.set(kf, neuer);
  return neuer;
}

/** Largest difference of two cubes at any of the compared values. */
function wuerfelAbstand(a: Float32Array, b: Float32Array): number {
  let groesster = 0;
  for (let i = 0; i < a.length; i += STICHPROBE) groesster = Math.max(groesster, Math.abs(a[i]! - b[i]!));
  return groesster;
}

/** What was found between a keyframe and the one after it. */
const zwischen = new WeakMap<Farbkeyframe, { b: Farbkeyframe; weitere: readonly Farbkeyframe[] }>();

function zwischenstaende(a: Farbkeyframe, b: Farbkeyframe): readonly Farbkeyframe[] {
  const bekannte = zwischen.get(a);
  if (bekannte?.b === b) return bekannte.weitere;
  const teile = Math.min(
    TEILE_HOECHSTENS,
    Math.ceil(wuerfelAbstand(kfWuerfel(a), kfWuerfel(b)) / KF_MAX_SPRUNG),
  );
  const weitere = Array.from({ length: Math.max(0, teile - 1) }, (_, j) => {
    const u = (j + 1) / teile;
    return { t: a.t + (b.t - a.t) * u, ...mischeStand(a, b, sanft(u)) };
  });
  zwischen.set(a, { b, weitere });
  return weitere;
}

/** The keyframes of a clip with those that its cubes need in between, one after another. */
export function kfVerdichten(farbKf: readonly Farbkeyframe[]): Farbkeyframe[] {
  return nachZeit(farbKf).flatMap((kf, i, sortierte) => {
    const naechster = sortierte[i + 1];
    return naechster ? [kf, ...zwischenstaende(kf, naechster)] : [kf];
  });
}

/** The two keyframes between which a clip's cubes are mixed at a clip time, and the share of the second. */
export function mischungBei(
  farbKf: readonly Farbkeyframe[],
  zeit: number,
): { a: Farbkeyframe; b: Farbkeyframe; anteil: number } | null {
  // Only those around the time are looked into: the others may never be shown.
  const grob = umgebung(nachZeit(farbKf), zeit);
  if (!grob || grob.u <= 0) return grob && { ...grob, anteil: 0 };
  const { a, b, u } = umgebung([grob.a, ...zwischenstaende(grob.a, grob.b), grob.b], zeit)!;
  return { a, b, anteil: sanft(u) };
}

/** A cube between two others. */
export function mischeWuerfel(a: Farbwuerfel, b: Farbwuerfel, anteil: number): Farbwuerfel {
  if (anteil <= 0 || a === b) return a;
  const neu = new Float32Array(a.length);
  for (let i = 0; i < a.length; i++) neu[i] = a[i]! + (b[i]! - a[i]!) * anteil;
  return neu;
}
