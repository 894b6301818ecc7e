import { kurvenSignatur } from '../clip/signatur.ts';
import type { Clip, Medium } from '../projekt/typen.ts';
import { hatTempoKurve } from '../tempo/zeiten.ts';

/** A clip with its file. */
export interface Klang {
  clip: Clip;
  medium: Medium;
}

/** Seconds of the shortest look at two sounds: a word is longer. */
const SCHRITT = 0.1;
/** Looks at two sounds: fewer tell nothing, more cost time. */
const WENIGSTE = 15;
const MEISTE = 3000;
/** Shares of a peak by which rounding may miss its beginning. */
const HAARBREITE = 1e-6;

/** How loud a file is in equal steps of the film from `von` on, also beside what the clip plays of it. */
function lautstaerken({ clip, medium }: Klang, von: number, schritt: number, anzahl: number): number[] {
  const peaks = medium.peaks!;
  const jeSekunde = peaks.length / medium.duration;
  const stelle = (i: number) =>
    Math.floor((clip.in + (von + i * schritt - clip.start) * (clip.speed || 1)) * jeSekunde + HAARBREITE);
  return Array.from({ length: anzahl }, (_, i) => {
    let lauteste = 0;
    for (let k = Math.max(0, stelle(i)); k < stelle(i + 1); k++) lauteste = Math.max(lauteste, peaks[k] ?? 0);
    return Math.sqrt(lauteste);
  });
}

/** How far two rows of numbers rise and fall together, from -1 to 1; 0 when one of them stands still. */
function gleichgang(a: readonly number[], b: readonly number[]): number {
  const mittel = (werte: readonly number[]) => werte.reduce((summe, wert) => summe + wert, 0) / werte.length;
  const [ma, mb] = [mittel(a), mittel(b)];
  const mal = (x: readonly number[], mx: number, y: readonly number[], my: number) =>
    x.reduce((summe, wert, i) => summe + (wert - mx) * (y[i]! - my), 0);
  const streuung = Math.sqrt(mal(a, ma, a, ma) * mal(b, mb, b, mb));
  return streuung > 1e-6 ? mal(a, ma, b, mb) / streuung : 0;
}

const tempo = ({ clip }: Klang) => (hatTempoKurve(clip) ? kurvenSignatur(clip.tempoKurve) : clip.speed || 1);

/** Seconds of the film at which a file would begin. */
const anfang = ({ clip }: Klang) => clip.start - clip.in / (clip.speed || 1);

/**
 * How far the files of two clips get loud and quiet together, as the clips lie to each other: near 1 for two recordings
 * of one talk, below 0 for people who take turns, about 0 for what has nothing to do with each other. Null where nothing
 * can be known.
 */
export function gleichklang(a: Klang, b: Klang): number | null {
  if (tempo(a) !== tempo(b)) return 0;
  if (a.medium.id === b.medium.id && Math.abs(anfang(a) - anfang(b)) < SCHRITT) return 1;
  if (!a.medium.hasAudio || !b.medium.hasAudio) return 0;
  if (!a.medium.peaks?.length || !b.medium.peaks?.length || hatTempoKurve(a.clip)) return null;

  const dauer = ({ clip, medium }: Klang) => medium.duration / (clip.speed || 1);
  const fruehestens = Math.max(anfang(a), anfang(b));
  const bis = Math.min(anfang(a) + dauer(a), anfang(b) + dauer(b));
  // In step with the coarser of both waveforms: a peak that counted twice would blur a short look.
  const jeSpitze = (eines: Klang) => dauer(eines) / eines.medium.peaks!.length;
  const grobe = jeSpitze(a) > jeSpitze(b) ? a : b;
  const schritt =
    jeSpitze(grobe) * Math.ceil(Math.max(SCHRITT, (bis - fruehestens) / MEISTE) / jeSpitze(grobe));
  const von = anfang(grobe) + schritt * Math.ceil((fruehestens - anfang(grobe)) / schritt);
  const anzahl = Math.floor((bis - von) / schritt);
  if (anzahl < WENIGSTE) return null;
  return gleichgang(lautstaerken(a, von, schritt, anzahl), lautstaerken(b, von, schritt, anzahl));
}
