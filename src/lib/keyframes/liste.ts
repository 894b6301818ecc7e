import type { Clip, Keyframe } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { abschnittTeilen, abschnittWert } from './abschnitt.ts';

/** Two times closer than this many seconds count as the same. */
export const KF_NAH = 0.04;

/** Room for rounding: at 25 frames a second the next one lies exactly that far away. */
export const KF_SPIEL = 1e-6;

const liegtAn = (punkt: Keyframe, zeit: Sekunden<'clip'>) => Math.abs(punkt.t - zeit) <= KF_NAH + KF_SPIEL;

/** The properties of a clip that keyframes can move, in the order in which panels list them. */
export const KF_FELDER = [
  { feld: 'scale', name: 'Größe' },
  { feld: 'posX', name: 'Position waagerecht' },
  { feld: 'posY', name: 'Position senkrecht' },
  { feld: 'rotation', name: 'Drehung' },
  { feld: 'opacity', name: 'Deckkraft' },
  { feld: 'volume', name: 'Lautstärke' },
  { feld: 'ankerX', name: 'Drehpunkt waagerecht' },
  { feld: 'ankerY', name: 'Drehpunkt senkrecht' },
] as const;

/** A property of a clip that keyframes can move. */
export type KfFeld = (typeof KF_FELDER)[number]['feld'];

type MitKf = Pick<Clip, 'kf'>;

const LEER: readonly Keyframe[] = [];

const nachZeit = (a: Keyframe, b: Keyframe) => a.t - b.t;

/** Keyframes of a property; an empty list where it has none. */
export function kfListe(clip: MitKf, feld: string): readonly Keyframe[] {
  return clip.kf?.[feld] ?? LEER;
}

/** Whether a property of the clip is moved by keyframes. */
export function hatKf(clip: MitKf, feld: string): boolean {
  return kfListe(clip, feld).length > 0;
}

/** Whether any property of the clip is moved by keyframes. */
export function hatIrgendKf(clip: MitKf): boolean {
  return Object.values(clip.kf ?? {}).some((liste) => liste && liste.length > 0);
}

/** Value of a property at a clip time; `sonst` is the plain value that it has without keyframes. */
export function kfWert(clip: MitKf, feld: string, zeit: Sekunden<'clip'>, sonst: number): number {
  const liste = kfListe(clip, feld);
  return liste.length ? wertAus(liste, zeit) : sonst;
}

/**
 * Value of a sorted list at a time. The monitor asks for it for every property on every frame,
 * so the plain case creates nothing and evaluates no curve.
 */
export function wertAus(liste: readonly Keyframe[], zeit: Sekunden<'clip'>): number {
  const erster = liste[0];
  const letzter = liste.at(-1);
  if (!erster || !letzter) return 0;
  if (zeit <= erster.t) return erster.v;
  if (zeit >= letzter.t) return letzter.v;

  for (let i = 1; i < liste.length; i++) {
    const a = liste[i - 1]!;
    const b = liste[i]!;
    if (zeit < a.t || zeit > b.t) continue;
    if (b.t - a.t <= 0.0001) return b.v;
    if (a.raus || b.rein || a.halt) return abschnittWert(a, b, zeit);
    return a.v + ((b.v - a.v) * (zeit - a.t)) / (b.t - a.t);
  }
  return letzter.v;
}

/** The keyframe that lies at a time. */
export function kfAn(liste: readonly Keyframe[], zeit: Sekunden<'clip'>): Keyframe | null {
  return liste.find((punkt) => liegtAn(punkt, zeit)) ?? null;
}

/** The last keyframe before a time. */
export function kfDavor(liste: readonly Keyframe[], zeit: Sekunden<'clip'>): Keyframe | null {
  return liste.findLast((punkt) => punkt.t < zeit && !liegtAn(punkt, zeit)) ?? null;
}

/** The first keyframe after a time. */
export function kfDanach(liste: readonly Keyframe[], zeit: Sekunden<'clip'>): Keyframe | null {
  return liste.find((punkt) => punkt.t > zeit && !liegtAn(punkt, zeit)) ?? null;
}

/**
 * The list with a keyframe at a time; one that already lies there gives it its curve. One that only holds the value on the
 * way changes nothing about the movement.
 */
export function kfSetzen(liste: readonly Keyframe[], zeit: Sekunden<'clip'>, wert: number): Keyframe[] {
  const bisher = kfAn(liste, zeit);
  const neu: Keyframe = { ...bisher, t: Math.max(0, Math.round(zeit * 1000) / 1000), v: wert };
  const i = liste.findIndex(({ t }) => t > neu.t);
  if (!bisher && i > 0 && Math.abs(wert - wertAus(liste, zeit)) < 1e-6)
    return liste.toSpliced(i - 1, 2, ...abschnittTeilen(liste[i - 1]!, liste[i]!, neu));
  return [...kfEntfernen(liste, zeit), neu].sort(nachZeit);
}

/** The list without the keyframes at a time. */
export function kfEntfernen(liste: readonly Keyframe[], zeit: Sekunden<'clip'>): Keyframe[] {
  return liste.filter((punkt) => !liegtAn(punkt, zeit));
}
