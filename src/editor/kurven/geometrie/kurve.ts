import { abschnittKurve } from '../../../lib/keyframes/abschnitt.ts';
import { KF_FELDER, type KfFeld, kfListe } from '../../../lib/keyframes/liste.ts';
import type { Keyframe, KfKarte } from '../../../lib/projekt/typen.ts';
import type { Wertspanne } from './flaeche.ts';

/** A property's keyframes with the values between which they are drawn. */
export interface Kurve extends Wertspanne {
  feld: KfFeld;
  /** The property's full name. */
  name: string;
  liste: readonly Keyframe[];
}

/** The ranges that a drag found, by property. */
export interface Zugspannen {
  spannen: Partial<Record<KfFeld, Wertspanne>>;
  /** The hand still drags. */
  laeuft: boolean;
}

/** Share of a curve's height that stays free above it and below it. */
const LUFT = 0.14;

/** The two control points of a segment, in time and value. */
export function anfasserPunkte(a: Keyframe, b: Keyframe): [t1: number, v1: number, t2: number, v2: number] {
  const [x1, y1, x2, y2] = abschnittKurve(a, b);
  const t = (x: number) => a.t + (b.t - a.t) * x;
  const v = (y: number) => a.v + (b.v - a.v) * y;
  return [t(x1), v(y1), t(x2), v(y2)];
}

/** A curve lies between its control points; they count because the hand has to reach them. */
function grenzen(liste: readonly Keyframe[]): Wertspanne {
  const werte = liste.flatMap((a, i) => {
    const b = liste[i + 1];
    if (!b || a.halt) return [a.v];
    const [, v1, , v2] = anfasserPunkte(a, b);
    return [a.v, v1, v2];
  });
  return { lo: Math.min(...werte), hi: Math.max(...werte) };
}

/** The range that fits a curve. */
function einpassen({ lo, hi }: Wertspanne): Wertspanne {
  if (hi - lo < 1e-6) return einpassen({ lo: lo - 0.5, hi: hi + 0.5 });
  const luft = (hi - lo) * LUFT;
  return { lo: lo - luft, hi: hi + luft };
}

/**
 * During a drag the range only widens, so that the point stays under the hand. Afterwards it stays too, unless the
 * curve has left it or become small in it: nothing should jump when the hand lets go.
 */
function spanne(liste: readonly Keyframe[], zug: Zugspannen | null, feld: KfFeld): Wertspanne {
  const { lo, hi } = grenzen(liste);
  const passend = einpassen({ lo, hi });
  const bisher = zug?.spannen[feld];
  if (!bisher) return passend;
  if (zug.laeuft) return { lo: Math.min(lo, bisher.lo), hi: Math.max(hi, bisher.hi) };
  const darin = lo >= bisher.lo && hi <= bisher.hi;
  const klein = passend.hi - passend.lo < (bisher.hi - bisher.lo) / 2;
  return darin && !klein ? bisher : passend;
}

/** The curves of the properties that are switched on and have keyframes. */
export function sichtbareKurven(
  kf: KfKarte | undefined,
  felder: readonly string[],
  zug: Zugspannen | null = null,
): Kurve[] {
  return KF_FELDER.flatMap(({ feld, name }) => {
    const liste = kfListe({ kf }, feld);
    if (!liste.length || !felder.includes(feld)) return [];
    return [{ feld, name, liste, ...spanne(liste, zug, feld) }];
  });
}
