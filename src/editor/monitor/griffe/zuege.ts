import { FANGWEITE, type Fang, fangen, fangkanten } from '../../../lib/bild/einfangen.ts';
import { griffwert } from '../../../lib/bild/griffwerte.ts';
import {
  clipVerschoben,
  drehpunktVersetzt,
  drehweg,
  gewachsen,
  weitergedreht,
  zugfaktor,
} from '../../../lib/bild/griffzug.ts';
import { type Punkt, plus } from '../../../lib/bild/punkt.ts';
import type { Umriss } from '../../../lib/bild/umriss.ts';
import type { Pixelmass } from '../../../lib/bild/zelle.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import type { Sekunden } from '../../../lib/sekunden.ts';
import type { Bildgriff } from './greifen.ts';
import { groessenText, winkelText, zugText } from './massworte.ts';

/** What a drag shows over the picture: its measure, and the guides that hold it. */
export interface Zuganzeige {
  text?: string | undefined;
  linien?: Fang['linien'];
}

/** The clip as it was when a handle was pressed. */
export interface Griffanfang {
  clip: Clip;
  /** Clip time in seconds. */
  u: Sekunden<'clip'>;
  umriss: Umriss;
  rahmen: Pixelmass;
  /** The place of the press, in pixels of the frame, as all places here. */
  ort: Punkt;
  /** Screen points for a pixel of the frame. */
  k: number;
}

/** What a handle does with the clip while it is dragged. */
export type Zugart = (anfang: Griffanfang, zeigen: (anzeige: Zuganzeige) => void) => Bildgriff['ziehen'];

/** Guides never hold the hand over more screen points than this, however large the picture is shown. */
const FANG_HOECHSTENS = 10;
/** Degrees in which Shift turns, and within which a level or upright picture is caught. */
const DREHSCHRITT = 15;
const DREHFANG = 2;

export const verschiebezug: Zugart = ({ clip, u, umriss, rahmen, k }, zeigen) => {
  const weite = Math.min(FANGWEITE, FANG_HOECHSTENS / k / rahmen.b);
  const fang = fangen(fangkanten(clip, umriss, rahmen), weite);
  return ({ weg, umschalt, frei }) => {
    const quer = Math.abs(weg.x) >= Math.abs(weg.y);
    const gerade = umschalt ? { x: quer ? weg.x : 0, y: quer ? 0 : weg.y } : weg;
    const gefangen = fang({ x: gerade.x / rahmen.b, y: gerade.y / rahmen.h });
    const ziel = frei ? gerade : { x: gefangen.weg.x * rahmen.b, y: gefangen.weg.y * rahmen.h };
    const felder = clipVerschoben(clip, u, umriss, ziel);
    zeigen({
      text: zugText({ ...clip, ...felder }, u, umriss.zelle),
      ...(!frei && { linien: gefangen.linien }),
    });
    return ziel.x || ziel.y ? felder : null;
  };
};

export const groessenzug: Zugart =
  ({ clip, u, umriss, ort }, zeigen) =>
  ({ weg }) => {
    const felder = gewachsen(clip, u, zugfaktor(umriss, ort, weg));
    zeigen({ text: groessenText({ ...clip, ...felder }, u) });
    return felder;
  };

/** An angle as Shift or the straight ones hold it. */
function gerastet(grad: number, umschalt: boolean, frei: boolean): number {
  if (umschalt) return Math.round(grad / DREHSCHRITT) * DREHSCHRITT;
  const gerade = Math.round(grad / 90) * 90;
  return !frei && Math.abs(grad - gerade) < DREHFANG ? gerade : grad;
}

export const drehzug: Zugart = ({ clip, u, umriss, ort: von }, zeigen) => {
  let letzter = von;
  // Counted on, so that keyframes can make more than one turn.
  let gesamt = 0;
  return ({ ort, umschalt, frei }) => {
    gesamt += drehweg(umriss.drehpunkt, letzter, ort);
    letzter = ort;
    const grad = gerastet(umriss.drehung + gesamt, umschalt, frei) - umriss.drehung;
    const felder = weitergedreht(clip, u, grad);
    zeigen({ text: winkelText(griffwert({ ...clip, ...felder }, 'drehung', u)) });
    return grad ? felder : null;
  };
};

export const drehpunktzug: Zugart =
  ({ clip, u, umriss, rahmen, k }) =>
  ({ weg, frei }) => {
    const ziel = plus(umriss.drehpunkt, weg);
    const { mitte } = umriss;
    const inMitte = !frei && Math.hypot(ziel.x - mitte.x, ziel.y - mitte.y) * k < FANG_HOECHSTENS;
    return drehpunktVersetzt(clip, u, rahmen, umriss, inMitte ? mitte : ziel);
  };
