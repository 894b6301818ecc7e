import { begrenzt } from '../begrenzt.ts';
import { einpassung, type Pixelmass } from '../bild/zelle.ts';
import { clipWert } from '../keyframes/clipwert.ts';
import { kfBereinigen } from '../keyframes/karte.ts';
import { hatKf, kfListe } from '../keyframes/liste.ts';
import { type Bildpunkt, type Lagefelder, lageFuer, spielraum, versatz } from '../medien/lage.ts';
import type { Clip, Keyframe, KfKarte } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';

/** A subject at a time of its clip, in shares of the picture that the clip shows. */
export interface Clipmotiv extends Bildpunkt {
  t: Sekunden<'clip'>;
}

export interface Rahmenwechsel {
  alt: Pixelmass;
  neu: Pixelmass;
  fuellen: boolean;
  folgen: boolean;
}

/** Below this a clip is smaller than its whole picture: a logo, or a picture in the picture. */
const KLEIN = 0.99;
/** From this difference on a subject is worth following, in shares of the frame. */
const FOLGEN_AB = 0.04;
/** Positions that differ by less are the same. */
const GLEICH = 0.0005;
/** How far a rounded value may lie beside the edge that it covers. */
const NACHSICHT = 0.001;

const ACHSEN = [
  { pos: 'posX', punkt: 'x', mass: 'b' },
  { pos: 'posY', punkt: 'y', mass: 'h' },
] as const;
type Achse = (typeof ACHSEN)[number];

const mittel = (werte: readonly number[]) => werte.reduce((summe, wert) => summe + wert, 0) / werte.length;

/** Lengths of a picture that just fits into a frame, in shares of it. */
function laengen(bild: Pixelmass, rahmen: Pixelmass): Pixelmass {
  const faktor = einpassung(bild, rahmen);
  return { b: (bild.b * faktor) / rahmen.b, h: (bild.h * faktor) / rahmen.h };
}

const fuellend = (bild: Pixelmass, rahmen: Pixelmass, punkt: Bildpunkt | null = null): Lagefelder =>
  lageFuer(bild.b, bild.h, rahmen.b, rahmen.h, true, punkt);

const skalen = (clip: Clip): number[] =>
  hatKf(clip, 'scale') ? kfListe(clip, 'scale').map(({ v }) => v) : [clip.scale];

/** Whether a clip may fill the frame: not a cell of a split screen, nor what is smaller than its whole picture. */
export const istGross = (clip: Clip): boolean => !clip.platz && Math.max(...skalen(clip)) >= KLEIN;

/** The fields by which a clip whose picture has this size lies in the new frame as it did in the old one, or better. */
export function einpassen(
  clip: Clip,
  bild: Pixelmass,
  wechsel: Rahmenwechsel,
  motive: readonly Clipmotiv[],
): Partial<Clip> {
  // In a split screen the cell takes care of it.
  if (clip.platz) return {};
  if (!istGross(clip)) return amRand(clip, bild, wechsel);
  if (['scale', 'posX', 'posY'].some((feld) => hatKf(clip, feld)))
    return mitgewachsen(clip, bild, wechsel, motive);

  const { neu, fuellen, folgen } = wechsel;
  // About its own pivot the picture would grow out of the frame.
  const mitte = { ankerX: undefined, ankerY: undefined };
  if (!fuellen) return { scale: 1, posX: 0, posY: 0, ...mitte };
  const punkt = motive.length
    ? { x: mittel(motive.map(({ x }) => x)), y: mittel(motive.map(({ y }) => y)) }
    : null;
  const wege = motive.map((motiv) => ({
    t: Math.round(1000 * motiv.t) / 1000,
    v: fuellend(bild, neu, motiv).posX,
  }));
  const orte = wege.map(({ v }) => v);
  const folgt = folgen && wege.length > 1 && Math.max(...orte) - Math.min(...orte) > FOLGEN_AB;
  return {
    ...fuellend(bild, neu, punkt),
    ...mitte,
    ...(folgt && { kf: { ...clip.kf, posX: wege } }),
  };
}

/** A small picture keeps its size and place, but comes no nearer to an edge than it was. */
function amRand(clip: Clip, bild: Pixelmass, { alt, neu }: Rahmenwechsel): Partial<Clip> {
  const [vorher, nachher] = [laengen(bild, alt), laengen(bild, neu)];
  return ortsfelder(clip, ({ mass }, ort, t) => {
    const breiter = Math.max(0, ((nachher[mass] - vorher[mass]) * clipWert(clip, 'scale', t)) / 2);
    return Math.sign(ort) * Math.max(0, Math.abs(ort) - breiter);
  });
}

/**
 * A zoom or a way over the picture stays what it was in the larger or smaller picture. What covered the frame still
 * does.
 */
function mitgewachsen(
  clip: Clip,
  bild: Pixelmass,
  { alt, neu, fuellen }: Rahmenwechsel,
  motive: readonly Clipmotiv[],
): Partial<Clip> {
  const [vorher, nachher] = [laengen(bild, alt), laengen(bild, neu)];
  const ziel = fuellen ? fuellend(bild, neu).scale : 1;
  const kleinste = Math.min(...skalen(clip));
  const faktor = ziel / begrenzt(kleinste, 1, fuellend(bild, alt).scale);
  const groesser = (liste: readonly Keyframe[]) => liste.map((punkt) => ({ ...punkt, v: punkt.v * faktor }));

  // Who only zooms has said nothing about the place: there the subject counts.
  const frei = !hatKf(clip, 'posX') && !hatKf(clip, 'posY') && !clip.ankerX && !clip.ankerY;
  const amMotiv = fuellen && frei && motive.length > 0;
  const zoom = kfListe(clip, 'scale');

  const ortBei = ({ pos, punkt, mass }: Achse, t: Sekunden<'clip'>): number => {
    const skala = clipWert(clip, 'scale', t);
    const gross = nachher[mass] * skala * faktor;
    if (amMotiv) return versatz(gross, mittel(motive.map((motiv) => motiv[punkt])));
    const anker = clipWert(clip, punkt === 'x' ? 'ankerX' : 'ankerY', t);
    const ort = clipWert(clip, pos, t) + anker * (1 - skala);
    const gewachsen = (ort * nachher[mass] * faktor) / vorher[mass];
    const bedeckt =
      vorher[mass] * skala > 1 - NACHSICHT && Math.abs(ort) <= spielraum(vorher[mass] * skala) + NACHSICHT;
    // A way of its own doesn't know when the zoom leaves it less room.
    const rand = spielraum(hatKf(clip, pos) ? nachher[mass] * kleinste * faktor : gross);
    return fuellen && bedeckt ? begrenzt(gewachsen, -rand, rand) : gewachsen;
  };

  const felder: Partial<Clip> = { scale: clip.scale * faktor, ankerX: undefined, ankerY: undefined };
  const kf: KfKarte = { ...clip.kf, scale: groesser(zoom), ankerX: undefined, ankerY: undefined };
  for (const achse of ACHSEN) {
    const { pos } = achse;
    // Without a way of its own the place goes with the zoom, by the same curves.
    const liste = (hatKf(clip, pos) ? kfListe(clip, pos) : zoom).map((punkt) => ({
      ...punkt,
      v: ortBei(achse, punkt.t),
    }));
    const orte = liste.map(({ v }) => v);
    const steht = orte.every((ort) => Math.abs(ort - orte[0]!) < GLEICH);
    felder[pos] = orte[0] ?? ortBei(achse, 0);
    kf[pos] = steht ? undefined : liste;
  }
  return { ...felder, kf: kfBereinigen(kf) };
}

/** The place of a clip and each of its keyframes, changed by a rule. */
function ortsfelder(
  clip: Clip,
  aendern: (achse: Achse, ort: number, t: Sekunden<'clip'>) => number,
): Partial<Clip> {
  const felder: Partial<Clip> = {};
  const kf: KfKarte = { ...clip.kf };
  for (const achse of ACHSEN) {
    felder[achse.pos] = aendern(achse, clip[achse.pos], 0);
    if (hatKf(clip, achse.pos))
      kf[achse.pos] = kfListe(clip, achse.pos).map((punkt) => ({
        ...punkt,
        v: aendern(achse, punkt.v, punkt.t),
      }));
  }
  return { ...felder, kf: kfBereinigen(kf) };
}
