import { maskeAnimiert, punkteBei } from '../bild/masken.ts';
import { standBei } from '../farbe/farbkeyframes.ts';
import { abschnittGerade, abschnittTeilen } from '../keyframes/abschnitt.ts';
import { gliedMitKf, kfBereinigen, kfFelder } from '../keyframes/karte.ts';
import { linearisiere } from '../keyframes/linear.ts';
import { KF_FELDER, wertAus } from '../keyframes/liste.ts';
import { gleich } from '../projekt/gleich.ts';
import type { ClipMaske, VfxGlied } from '../projekt/stile.ts';
import type { Clip, Keyframe, KfKarte } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer } from '../tempo/dauer.ts';

/**
 * Cuts and trims leave keyframes beyond a clip's ends, so that an edge that is pulled out again finds them there. Nobody who
 * edits the clip sees them: where one of them still moves something, that end has a keyframe of its own, and what no longer
 * moves is a plain value.
 */

interface Punkt {
  t: Sekunden<'clip'>;
}

/** Keyframes lie on whole milliseconds and cuts on frames: what is closer to an end lies on it. */
const AM_ENDE = 0.001;

const nah = (a: number, b: number) => Math.abs(a - b) <= AM_ENDE;
const liegtIn =
  (dauer: Sekunden<'clip'>) =>
  ({ t }: Punkt): boolean =>
    t >= -AM_ENDE && t <= dauer + AM_ENDE;

const ragtHinaus = (liste: readonly Punkt[] | undefined, dauer: Sekunden<'clip'>): boolean =>
  !(liste ?? []).every(liegtIn(dauer));

/** How far straight lines may leave such a curve. */
const FEIN = 0.001;

/** The keyframes in a clip and at those ends over which a value moves, on the same curve. */
function listeEinfassen(liste: readonly Keyframe[], dauer: Sekunden<'clip'>): Keyframe[] {
  const ganze = [0, dauer].reduce<readonly Keyframe[]>((punkte, t) => {
    const i = punkte.findIndex((punkt) => punkt.t > t);
    const [a, b] = [punkte[i - 1], punkte[i]];
    if (!a || !b || nah(a.t, t) || nah(b.t, t)) return punkte;
    const ende = { t, v: wertAus(punkte, t) };
    const teile = abschnittTeilen(a, b, ende);
    // A curve that passes the values of its ends can't be parted by handles.
    if (!abschnittGerade(a, b) && !teile[1]!.raus)
      teile.splice(1, 2, ...[...linearisiere([a, b], FEIN).slice(1), ende].sort((x, y) => x.t - y.t));
    return punkte.toSpliced(i - 1, 2, ...teile);
  }, liste);
  return ganze.filter(liegtIn(dauer));
}

const karteEinfassen = (karte: KfKarte, dauer: Sekunden<'clip'>): KfKarte =>
  Object.fromEntries(
    Object.entries(karte).map(([feld, liste]) => [
      feld,
      liste && ragtHinaus(liste, dauer) ? listeEinfassen(liste, dauer) : liste,
    ]),
  );

const karteRagtHinaus = (karte: KfKarte | undefined, dauer: Sekunden<'clip'>): boolean =>
  Object.values(karte ?? {}).some((liste) => ragtHinaus(liste, dauer));

const gliedEinfassen = (glied: VfxGlied, dauer: Sekunden<'clip'>): VfxGlied =>
  glied.kf && karteRagtHinaus(glied.kf, dauer)
    ? gliedMitKf(glied, karteEinfassen(glied.kf, dauer), 0)
    : glied;

/** The same for states that `bei` gives at any time; empty when nothing changes within the clip. */
function staendeEinfassen<P extends Punkt>(
  liste: readonly P[],
  dauer: Sekunden<'clip'>,
  bei: (t: Sekunden<'clip'>) => P,
): P[] {
  const innen = liste.filter(liegtIn(dauer));
  const [davor, danach] = [liste.some(({ t }) => t < 0), liste.some(({ t }) => t > dauer)];
  if (!innen.length && !(davor && danach)) return [];
  const enden = [...(davor ? [0] : []), ...(danach ? [dauer] : [])];
  const neue = enden.filter((ende) => !innen.some(({ t }) => nah(t, ende))).map(bei);
  return [...innen, ...neue].sort((a, b) => a.t - b.t);
}

function maskeEinfassen(maske: ClipMaske, dauer: Sekunden<'clip'>): ClipMaske {
  if (!maskeAnimiert(maske) || !ragtHinaus(maske.formen, dauer)) return maske;
  const bei = (t: Sekunden<'clip'>) => ({ t, punkte: punkteBei(maske, t) });
  const formen = staendeEinfassen(maske.formen, dauer, bei);
  return { ...maske, formen: formen.length ? formen : [bei(0)] };
}

/** The list with each of its things changed; the same list where none is. */
function jedes<T>(liste: T[] | undefined, aendern: (ding: T) => T): T[] | undefined {
  const neue = liste?.map(aendern);
  return neue?.some((ding, i) => ding !== liste![i]) ? neue : liste;
}

/** The fields in which the clip that is edited differs from the one in the project. */
function unterschied(clip: Clip): Partial<Clip> {
  const dauer = clipDauer(clip);
  const neu: Partial<Clip> = {};
  if (clip.kf && karteRagtHinaus(clip.kf, dauer))
    Object.assign(neu, kfFelder(clip, karteEinfassen(clip.kf, dauer), 0));
  if (ragtHinaus(clip.farbKf, dauer)) {
    const farbKf = staendeEinfassen(clip.farbKf!, dauer, (t) => ({ t, ...standBei(clip, t) }));
    Object.assign(neu, farbKf.length ? { farbKf } : { ...standBei(clip, 0), farbKf: undefined });
  }
  const vfx = jedes(clip.vfx, (glied) => gliedEinfassen(glied, dauer));
  const masken = jedes(clip.masken, (maske) => maskeEinfassen(maske, dauer));
  return { ...neu, ...(vfx !== clip.vfx && { vfx }), ...(masken !== clip.masken && { masken }) };
}

const gesehene = new WeakMap<Clip, Clip>();

/** The clip as it is seen by whoever edits it; it looks the same at every moment. */
export function eingefasst(clip: Clip): Clip {
  const bekannter = gesehene.get(clip);
  if (bekannter) return bekannter;
  const felder = unterschied(clip);
  const neuer = Object.keys(felder).length ? Object.freeze({ ...clip, ...felder }) : clip;
  gesehene.set(clip, neuer);
  return neuer;
}

/** Effects or masks to write: those that are as they were seen stay as they lie in the project. */
const unberuehrteBleiben = <T extends { id: string }>(
  neue: T[] | undefined,
  vorher: readonly T[] = [],
  gesehen: readonly T[] = [],
): T[] | undefined =>
  neue?.map((ding) => {
    const i = gesehen.findIndex(({ id }) => id === ding.id);
    return i >= 0 && gleich(ding, gesehen[i]) ? vorher[i]! : ding;
  });

/** The same for a clip's keyframes. A property that stood still moves no more once it gets another value. */
function kfWieGesehen(clip: Clip, gesehen: Clip, felder: Partial<Clip>): KfKarte | undefined {
  const neue = 'kf' in felder ? felder.kf : gesehen.kf;
  const namen = new Set([...Object.keys(clip.kf ?? {}), ...Object.keys(neue ?? {})]);
  const liste = (feld: string) => {
    const stand = gesehen.kf?.[feld];
    const bleibt = gleich(neue?.[feld], stand) && (stand || !(feld in felder));
    return bleibt ? clip.kf?.[feld] : neue?.[feld];
  };
  return kfBereinigen(Object.fromEntries(Array.from(namen, (feld) => [feld, liste(feld)])));
}

const FARBFELDER = ['grade', 'gradeKnoten', 'farbKf'] as const;

/**
 * The fields to write so that a clip becomes what somebody made of the one that he saw: what he changed holds nothing beyond
 * the ends any more, and all else still does.
 */
export function wieGesehen(clip: Clip, felder: Partial<Clip>): Partial<Clip> {
  const gesehen = eingefasst(clip);
  if (gesehen === clip) return felder;
  const neu = { ...felder };
  if (gesehen.kf !== clip.kf && ('kf' in felder || KF_FELDER.some(({ feld }) => feld in felder)))
    neu.kf = kfWieGesehen(clip, gesehen, felder);
  if ('vfx' in felder) neu.vfx = unberuehrteBleiben(felder.vfx, clip.vfx, gesehen.vfx);
  if ('masken' in felder) neu.masken = unberuehrteBleiben(felder.masken, clip.masken, gesehen.masken);
  if (gesehen.farbKf !== clip.farbKf && FARBFELDER.some((feld) => feld in felder))
    for (const feld of FARBFELDER) if (!(feld in felder)) Object.assign(neu, { [feld]: gesehen[feld] });
  return neu;
}
