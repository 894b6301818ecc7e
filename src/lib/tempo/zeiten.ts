import { begrenzt } from '../begrenzt.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { type Tempokurve, tempoBei, tempoVerlauf } from './kurve.ts';

/** The fields of a clip that decide which source time it shows when. */
export type Spielbereich = Pick<Clip, 'in' | 'out' | 'speed' | 'tempoKurve'>;

type Spielort = Spielbereich & Pick<Clip, 'start'>;

type Rampe = Spielbereich & { tempoKurve: Tempokurve };

/** Steps into which the source range of a ramp is cut. */
export const TEMPO_STUFEN = 400;

/** Where a ramp takes the clip: `zeiten[k]` is the clip time at which source step k begins. */
export interface Tempotabelle {
  dauer: number;
  zeiten: number[];
}

/** Tables by the identity of the curve list; the key tells whether the list or the range has changed. */
const tempoTabellenCache = new WeakMap<Tempokurve, { key: string; tabelle: Tempotabelle }>();

/** Whether the clip has a speed ramp; its plain `speed` then has no effect. */
export function hatTempoKurve<T extends Spielbereich>(clip: T): clip is T & { tempoKurve: Tempokurve } {
  return (clip.tempoKurve?.length ?? 0) >= 2;
}

/** Places along the time that two clips share at which ramps are compared, and the seconds by which they may drift apart. */
const VERGLEICHSSTELLEN = [0, 0.1, 0.25, 0.4, 0.5, 0.6, 0.75, 0.9, 1];
const RAMPENSPIEL = 0.05;

/** Whether two clips play at the same tempo for as long as they play together: one may be shorter. */
export function gleichesTempo(a: Spielort, b: Spielort): boolean {
  if (!hatTempoKurve(a) && !hatTempoKurve(b)) return (a.speed || 1) === (b.speed || 1);
  const enden = [a, b].map((clip) => clip.start + quelleZuClipZeit(clip, clip.out));
  const [von, bis] = [Math.max(a.start, b.start), Math.min(...enden)];
  const abstaende = VERGLEICHSSTELLEN.map((stelle) => {
    const zeit = von + (bis - von) * stelle;
    return quellZeitBei(a, zeit - a.start) - quellZeitBei(b, zeit - b.start);
  });
  return Math.max(...abstaende) - Math.min(...abstaende) < RAMPENSPIEL;
}

/** By how many seconds a clip is further in its file than another one in its own, at a time when both play. */
export function dateiabstand(clip: Spielort, anderer: Spielort): number {
  const zeit = Math.max(clip.start, anderer.start);
  return quellZeitBei(clip, zeit - clip.start) - quellZeitBei(anderer, zeit - anderer.start);
}

/** By how many seconds of the film two clips of one file miss each other; also with a ramp, of which a cut leaves a part. */
export const dateiversatz = (a: Spielort, b: Spielort): number =>
  Math.abs(dateiabstand(a, b)) / tempoBeiZeit(a, Math.max(a.start, b.start) - a.start);

/** Time table of a ramp. It is kept with the curve list, so pass stored records, not drafts of them. */
export function tempoTabelle(clip: Rampe): Tempotabelle {
  const key = `${clip.in}|${clip.out}|${JSON.stringify(clip.tempoKurve)}`;
  const bekannt = tempoTabellenCache.get(clip.tempoKurve);
  if (bekannt?.key === key) return bekannt.tabelle;

  const schritt = Math.max(0.001, clip.out - clip.in) / TEMPO_STUFEN;
  const tempo = tempoVerlauf(clip.tempoKurve);
  const zeiten = [0];
  let dauer = 0;
  for (let k = 0; k < TEMPO_STUFEN; k++) {
    dauer += schritt / tempo((k + 0.5) / TEMPO_STUFEN);
    zeiten.push(dauer);
  }
  const tabelle = { dauer, zeiten };
  tempoTabellenCache.set(clip.tempoKurve, { key, tabelle });
  return tabelle;
}

/** Seconds that a ramped clip takes on the timeline. */
export function kurvenDauer(clip: Rampe): number {
  return tempoTabelle(clip).dauer;
}

/** Source time that the clip shows `t` seconds after its start. */
export function quellZeitBei(clip: Spielbereich, t: Sekunden<'clip'>): Sekunden<'datei'> {
  if (!hatTempoKurve(clip)) return clip.in + t * (clip.speed || 1);

  const { dauer, zeiten } = tempoTabelle(clip);
  const r = begrenzt(t, 0, dauer);
  let lo = 0;
  let hi = TEMPO_STUFEN;
  while (hi - lo > 1) {
    const mitte = (lo + hi) >> 1;
    if (zeiten[mitte]! <= r) lo = mitte;
    else hi = mitte;
  }
  const anteil = (r - zeiten[lo]!) / Math.max(1e-9, zeiten[hi]! - zeiten[lo]!);
  return clip.in + ((lo + anteil) / TEMPO_STUFEN) * (clip.out - clip.in);
}

/** Seconds after the clip's start at which it shows a source time. */
export function quelleZuClipZeit(clip: Spielbereich, quellzeit: Sekunden<'datei'>): Sekunden<'clip'> {
  if (!hatTempoKurve(clip)) return (quellzeit - clip.in) / (clip.speed || 1);

  const { zeiten } = tempoTabelle(clip);
  const stufe = quellPosition(clip, quellzeit) * TEMPO_STUFEN;
  const k = Math.min(TEMPO_STUFEN - 1, Math.floor(stufe));
  return zeiten[k]! + (zeiten[k + 1]! - zeiten[k]!) * (stufe - k);
}

/** Tempo of the clip `t` seconds after its start. */
export function tempoBeiZeit(clip: Spielbereich, t: Sekunden<'clip'>): number {
  if (!hatTempoKurve(clip)) return clip.speed || 1;
  return tempoBei(clip.tempoKurve, quellPosition(clip, quellZeitBei(clip, t)));
}

/** Share of the clip's source range at which a source time lies, from 0 to 1. */
export function quellPosition(clip: Spielbereich, quellzeit: Sekunden<'datei'>): number {
  return begrenzt((quellzeit - clip.in) / Math.max(1e-9, clip.out - clip.in), 0, 1);
}

/** Where a clip ends in its own time, and the tempo at both ends, at which it would go on. */
function enden(clip: Spielbereich) {
  const dauer = quelleZuClipZeit(clip, clip.out);
  return { dauer, vorn: tempoBeiZeit(clip, 0), hinten: tempoBeiZeit(clip, dauer) };
}

/**
 * Where each clip time goes when the clip gets another tempo or another range of its file, so that whatever happens
 * there still meets its picture. Beyond its ends a clip goes on at the tempo that it has there: what lies outside
 * comes back to its place with the old tempo and range.
 */
export function clipzeitNachTempo(
  alt: Spielbereich,
  neu: Spielbereich,
): (t: Sekunden<'clip'>) => Sekunden<'clip'> {
  const [vorher, nachher] = [enden(alt), enden(neu)];
  const quellzeit = (t: Sekunden<'clip'>): Sekunden<'datei'> => {
    if (t < 0) return alt.in + t * vorher.vorn;
    if (t > vorher.dauer) return alt.out + (t - vorher.dauer) * vorher.hinten;
    return quellZeitBei(alt, t);
  };
  return (t) => {
    const quelle = quellzeit(t);
    if (quelle < neu.in) return (quelle - neu.in) / nachher.vorn;
    if (quelle > neu.out) return nachher.dauer + (quelle - neu.out) / nachher.hinten;
    return quelleZuClipZeit(neu, quelle);
  };
}
