import { standBei } from '../farbe/farbkeyframes.ts';
import { abschnittGerade, abschnittTeilen } from '../keyframes/abschnitt.ts';
import { clipWert } from '../keyframes/clipwert.ts';
import { kfBereinigen } from '../keyframes/karte.ts';
import { linearisiere } from '../keyframes/linear.ts';
import { KF_FELDER, kfListe, wertAus } from '../keyframes/liste.ts';
import type { VfxGlied } from '../projekt/stile.ts';
import type { Clip, Keyframe, KfKarte } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';

const draussen = (liste: readonly { t: number }[] | undefined, dauer: number): boolean =>
  liste?.some(({ t }) => t < 0 || t > dauer) ?? false;

/** How far straight lines may leave such a curve. */
const FEIN = 0.001;

/** The keyframes within a clip; where one beyond its ends still moves the value, that end gets one, on the same curve. */
function einfassen(liste: readonly Keyframe[], dauer: number): Keyframe[] {
  const mitEnden = [0, dauer].reduce<readonly Keyframe[]>((punkte, t) => {
    const i = punkte.findIndex((punkt) => punkt.t > t);
    const [a, b] = [punkte[i - 1], punkte[i]];
    if (!a || !b || a.t === t) return punkte;
    const ende = { t, v: wertAus(punkte, t) };
    const teile = abschnittTeilen(a, b, ende);
    // A curve that passes the values of its ends can't be parted by handles.
    if (!abschnittGerade(a, b) && !teile[1]!.raus)
      teile.splice(1, 2, ...[...linearisiere([a, b], FEIN).slice(1), ende].sort((x, y) => x.t - y.t));
    return punkte.toSpliced(i - 1, 2, ...teile);
  }, liste);
  return mitEnden.filter(({ t }) => t >= 0 && t <= dauer);
}

const karteEinfassen = (karte: KfKarte, dauer: number): KfKarte | undefined =>
  kfBereinigen(
    Object.fromEntries(
      Object.entries(karte).map(([feld, liste]) => [
        feld,
        draussen(liste, dauer) ? einfassen(liste!, dauer) : liste,
      ]),
    ),
  );

function gliedEinfassen(glied: VfxGlied, dauer: number): VfxGlied {
  const { kf, ...rest } = glied;
  if (!Object.values(kf ?? {}).some((liste) => draussen(liste, dauer))) return glied;
  const neu = karteEinfassen(kf!, dauer);
  const feste = Object.entries(kf!).flatMap(([feld, liste]) =>
    liste?.length && !neu?.[feld] ? [[feld, wertAus(liste, 0)]] : [],
  );
  return { ...rest, werte: { ...rest.werte, ...Object.fromEntries(feste) }, ...(neu && { kf: neu }) };
}

const bekannte = new WeakMap<Clip, Clip>();

/**
 * The clip as somebody sees it who edits what moves in it. Cuts and trims leave keyframes beyond its ends, so that an edge
 * that is pulled out again finds them there; here each end has its own, and what no longer changes is a plain value. It
 * looks the same at every moment. Whoever writes one of its lists keeps what he saw.
 */
export function eingefasst(clip: Clip): Clip {
  const bekannt = bekannte.get(clip);
  if (bekannt) return bekannt;
  const dauer = clipDauer(clip);
  const neu = { ...clip };
  if (clip.kf && Object.values(clip.kf).some((liste) => draussen(liste, dauer))) {
    neu.kf = karteEinfassen(clip.kf, dauer);
    for (const { feld } of KF_FELDER)
      if (kfListe(clip, feld).length && !neu.kf?.[feld]) neu[feld] = clipWert(clip, feld, 0);
    if (!neu.kf) delete neu.kf;
  }
  if (clip.vfx) neu.vfx = clip.vfx.map((glied) => gliedEinfassen(glied, dauer));
  if (draussen(clip.farbKf, dauer)) {
    const innen = clip.farbKf!.filter(({ t }) => t >= 0 && t <= dauer);
    const [davor, danach] = [clip.farbKf!.some(({ t }) => t < 0), clip.farbKf!.some(({ t }) => t > dauer)];
    const bewegt = innen.length > 0 || (davor && danach);
    const enden = [...(davor ? [0] : []), ...(danach ? [dauer] : [])].filter(
      (ende) => !innen.some(({ t }) => t === ende),
    );
    if (bewegt)
      neu.farbKf = [...innen, ...enden.map((t) => ({ t, ...standBei(clip, t) }))].sort((a, b) => a.t - b.t);
    else {
      Object.assign(neu, standBei(clip, 0));
      delete neu.farbKf;
    }
  }
  const gleich =
    neu.kf === clip.kf && neu.farbKf === clip.farbKf && (clip.vfx ?? []).every((g, i) => g === neu.vfx![i]);
  const ergebnis = gleich ? clip : Object.freeze(neu);
  bekannte.set(clip, ergebnis);
  return ergebnis;
}

/** What moves, and what holds where nothing does. */
const BEWEGTES = new Set<string>([
  ...KF_FELDER.map(({ feld }) => feld),
  'kf',
  'vfx',
  'farbKf',
  'grade',
  'gradeKnoten',
]);

/** The fields to write so that somebody changes a clip as he sees it: nothing beyond its ends has a say in it any more. */
export function wieGesehen(clip: Clip, felder: Partial<Clip>): Partial<Clip> {
  const gesehen = eingefasst(clip);
  if (gesehen === clip || !Object.keys(felder).some((feld) => BEWEGTES.has(feld))) return felder;
  const andere = [...BEWEGTES].filter((feld) => gesehen[feld as keyof Clip] !== clip[feld as keyof Clip]);
  return { ...Object.fromEntries(andere.map((feld) => [feld, gesehen[feld as keyof Clip]])), ...felder };
}
