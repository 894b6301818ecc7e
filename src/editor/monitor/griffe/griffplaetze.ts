import { begrenzt } from '../../../lib/begrenzt.ts';
import { gedreht, mal, minus, type Punkt, plus } from '../../../lib/bild/punkt.ts';
import { ecken, type Umriss } from '../../../lib/bild/umriss.ts';
import type { Sichtfeld } from './sichtfeld.ts';

/** Screen points: the grips of a tiny picture keep this distance, so that one still gets hold of its middle. */
const KLEINSTER_ABSTAND = 44;
/** From the edge of what can be seen, behind which no grip may hide. */
const RAND = 10;
/** From the upper edge to the knob that turns. */
const STIEL = 28;
/** Shortest side of a picture that has room for a pivot which nobody has moved yet. */
const GERAEUMIG = 96;
/** Room between letters and their outline. */
const LUFT = 5;

/** Where the handles of a picture stand, in screen points. */
export interface Griffplaetze {
  umriss: readonly Punkt[];
  /** The area by which it is moved. */
  flaeche: readonly Punkt[];
  ecken: readonly { ort: Punkt; zeiger: string }[];
  drehgriff: Punkt;
  /** The middle of the upper edge, from which the knob's stem comes. */
  stiel: Punkt;
  drehpunkt: Punkt;
  /** There is room for the pivot in the middle, and still enough beside it to take the picture. */
  geraeumig: boolean;
}

const ZEIGER = ['ew-resize', 'nwse-resize', 'ns-resize', 'nesw-resize'];

/** The pointer that shows which way a grip will go that stands in this direction from the middle. */
export function zugzeiger({ x, y }: Punkt): string {
  const achtel = Math.round((Math.atan2(y, x) * 4) / Math.PI);
  return ZEIGER[(achtel + 8) % 4]!;
}

/** Places the handles so that they can be taken, however small or large the picture is. */
export function griffplaetze(umriss: Umriss, { k, sicht }: Sichtfeld, eng: boolean): Griffplaetze {
  const luft = eng ? LUFT : 0;
  const amSchirm = {
    ...umriss,
    mitte: mal(umriss.mitte, k),
    b: umriss.b * k + 2 * luft,
    h: umriss.h * k + 2 * luft,
  };
  const kasten = {
    ...amSchirm,
    b: Math.max(KLEINSTER_ABSTAND, amSchirm.b),
    h: Math.max(KLEINSTER_ABSTAND, amSchirm.h),
  };
  const inSicht = ({ x, y }: Punkt): Punkt => ({
    x: begrenzt(x, sicht.x + RAND, sicht.x + sicht.b - RAND),
    y: begrenzt(y, sicht.y + RAND, sicht.y + sicht.h - RAND),
  });
  const ueberOben = (abstand: number) =>
    plus(kasten.mitte, gedreht({ x: 0, y: -kasten.h / 2 - abstand }, umriss.drehung));
  const aussen = ecken(kasten);
  return {
    umriss: ecken(amSchirm),
    flaeche: aussen,
    ecken: aussen.map((ecke) => ({ ort: inSicht(ecke), zeiger: zugzeiger(minus(ecke, kasten.mitte)) })),
    drehgriff: inSicht(ueberOben(STIEL)),
    stiel: ueberOben(0),
    drehpunkt: mal(umriss.drehpunkt, k),
    geraeumig: Math.min(amSchirm.b, amSchirm.h) > GERAEUMIG,
  };
}
