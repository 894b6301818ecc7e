import type { Clip, Medium } from '../projekt/typen.ts';
import { dateianfang } from '../tempo/dauer.ts';
import { dateiversatz, gleichesTempo, hatTempoKurve } from '../tempo/zeiten.ts';
import { istStumm, klingtNachRede, wechselnSichAb } from './rede.ts';

/** A clip with its file. */
export interface Klang {
  clip: Clip;
  medium: Medium;
}

/**
 * What two recordings have to do with each other: both hear the same, both belong to one talk, such as the microphones of two
 * people who take turns, or neither; `offen` where they say too little to tell.
 */
export type Klangbezug = 'gleich' | 'verwandt' | 'fremd' | 'offen';

/** Seconds of the shortest look at two sounds: a word is longer. */
const SCHRITT = 0.1;
/** Looks at two sounds: fewer tell nothing, more cost time. */
const WENIGSTE = 15;
const MEISTE = 3000;
/** Shares of a peak by which rounding may miss its beginning. */
const HAARBREITE = 1e-6;
/** Seconds by which two recordings of one talk may lie out of step. */
const VERSATZ = 1;
/** The same for a file beside itself: its sound may have been moved by hand. */
const EIGENER_VERSATZ = 5;

/** From so much on, levels that rise and fall together are those of the same sound, or of one talk. */
const GLEICH = 0.5;
const VERWANDT = 0.25;
/** Sounds of their own agree by chance: the more looks, the less. These are shares of one over the root of their number. */
const PEGELZUFALL = 7;
const EINSATZZUFALL = 6;
/** Level of the quietest sound whose beginning counts. */
const KAUM_HOERBAR = 0.003;

/** The clip as it would lie at its file's own tempo: what belongs together does so however fast it plays. */
const unbeschleunigt = ({ clip, medium }: Klang): Klang => ({
  medium,
  clip: { ...clip, start: clip.start * (clip.speed || 1), speed: 1 },
});

/** The loudest peaks of a file in equal steps of the film from `von` on, also beside what the clip plays of it. */
function spitzen({ clip, medium }: Klang, von: number, schritt: number, anzahl: number): number[] {
  const peaks = medium.peaks!;
  const jeSekunde = peaks.length / medium.duration;
  const stelle = (i: number) =>
    Math.floor((clip.in + von + i * schritt - clip.start) * jeSekunde + HAARBREITE);
  return Array.from({ length: anzahl }, (_, i) => {
    let lauteste = 0;
    for (let k = Math.max(0, stelle(i)); k < stelle(i + 1); k++) lauteste = Math.max(lauteste, peaks[k] ?? 0);
    return lauteste;
  });
}

/** How far two rows of numbers rise and fall together, from -1 to 1; 0 when one stands still. The second begins later. */
function gleichgang(a: readonly number[], b: readonly number[], spaeter = 0): number {
  const [von, bis] = [Math.max(0, -spaeter), Math.min(a.length, b.length - spaeter)];
  let [sa, sb, saa, sbb, sab] = [0, 0, 0, 0, 0];
  for (let i = von; i < bis; i++) {
    const [x, y] = [a[i]!, b[i + spaeter]!];
    sa += x;
    sb += y;
    saa += x * x;
    sbb += y * y;
    sab += x * y;
  }
  const anzahl = Math.max(1, bis - von);
  const streuung = Math.sqrt(Math.max(0, saa - (sa * sa) / anzahl) * Math.max(0, sbb - (sb * sb) / anzahl));
  return streuung > 1e-6 ? (sab - (sa * sb) / anzahl) / streuung : 0;
}

/** Where sounds begin and end, however loud they are: a microphone also hears the one beside it. */
const einsaetze = (werte: readonly number[]): number[] =>
  werte.slice(1).map((wert, i) => Math.log((wert + KAUM_HOERBAR) / (werte[i]! + KAUM_HOERBAR)));

/**
 * What a clip beside a film has to do with it, by the waveforms of their files as the clips lie to each other; null where
 * nothing can be known. What is said beside a camera without sound belongs to its picture.
 */
export function klangbezug(film: Klang, daneben: Klang): Klangbezug | null {
  if (!gleichesTempo(film.clip, daneben.clip)) return 'fremd';
  if (film.medium.id === daneben.medium.id) {
    const versatz = dateiversatz(film.clip, daneben.clip);
    if (versatz < EIGENER_VERSATZ) return versatz < SCHRITT ? 'gleich' : 'verwandt';
    return 'fremd';
  }
  if (!daneben.medium.hasAudio || film.medium.kind === 'image') return 'fremd';
  if (istStumm(film.medium)) {
    const rede = klingtNachRede(daneben.medium);
    return rede === null ? null : rede ? 'verwandt' : 'fremd';
  }
  const [a, b] = [unbeschleunigt(film), unbeschleunigt(daneben)];
  if (!a.medium.peaks?.length || !b.medium.peaks?.length || hatTempoKurve(a.clip)) return null;

  const fruehestens = Math.max(dateianfang(a.clip), dateianfang(b.clip));
  const bis = Math.min(dateianfang(a.clip) + a.medium.duration, dateianfang(b.clip) + b.medium.duration);
  // In step with the coarser of both waveforms: a peak that counted twice would blur a short look.
  const jeSpitze = ({ medium }: Klang) => medium.duration / medium.peaks!.length;
  const grobe = jeSpitze(a) > jeSpitze(b) ? a : b;
  const schritt =
    jeSpitze(grobe) * Math.ceil(Math.max(SCHRITT, (bis - fruehestens) / MEISTE) / jeSpitze(grobe));
  const anfang = dateianfang(grobe.clip);
  const von = anfang + schritt * Math.ceil((fruehestens - anfang) / schritt);
  const anzahl = Math.floor((bis - von) / schritt);
  if (anzahl < WENIGSTE) return null;

  const [ihre, seine] = [spitzen(a, von, schritt, anzahl), spitzen(b, von, schritt, anzahl)];
  const pegel = gleichgang(ihre.map(Math.sqrt), seine.map(Math.sqrt));
  const zufall = 1 / Math.sqrt(anzahl);
  if (pegel > Math.max(GLEICH, PEGELZUFALL * zufall)) return 'gleich';
  if (Math.abs(pegel) > Math.max(VERWANDT, PEGELZUFALL * zufall)) return 'verwandt';
  const [ihreEinsaetze, seineEinsaetze] = [einsaetze(ihre), einsaetze(seine)];
  const weite = Math.ceil(VERSATZ / schritt);
  for (let spaeter = -weite; spaeter <= weite; spaeter++)
    if (Math.abs(gleichgang(ihreEinsaetze, seineEinsaetze, spaeter)) > EINSATZZUFALL * zufall)
      return 'verwandt';
  const abwechselnd = wechselnSichAb({ schritt, pegel: [ihre, seine], medien: [a.medium, b.medium] });
  if (abwechselnd === null) return 'offen';
  return abwechselnd ? 'verwandt' : 'fremd';
}
