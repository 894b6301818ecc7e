import type { Medium } from '../projekt/typen.ts';
import { istStumm, klingtNachRede, wechselnSichAb } from './rede.ts';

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

/** From so much on, levels that rise and fall together are those of the same sound, or of one talk. */
const GLEICH = 0.5;
const VERWANDT = 0.25;
/** Sounds of their own agree by chance: the more looks, the less. These are shares of one over the root of their number. */
const PEGELZUFALL = 7;
const EINSATZZUFALL = 6;
/** Level of the quietest sound whose beginning counts. */
const KAUM_HOERBAR = 0.003;

/** The loudest peaks of a file in equal steps from one of its times on, which may lie before its beginning. */
function spitzen({ peaks = [], duration }: Medium, von: number, schritt: number, anzahl: number): number[] {
  const jeSekunde = peaks.length / duration;
  const stelle = (i: number) => Math.floor((von + i * schritt) * jeSekunde + HAARBREITE);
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
 * What two files have to do with each other, by their waveforms, when the second one plays `abstand` seconds further in its
 * file than the first; null while nobody has heard them. What is said beside a camera without sound belongs to its picture.
 */
export function klangbezug(film: Medium, daneben: Medium, abstand: number): Klangbezug | null {
  if (!daneben.hasAudio || film.kind === 'image') return 'fremd';
  const [singt, redet] = [film, daneben].map((medium) => klingtNachRede(medium));
  if (istStumm(film)) return redet === null ? null : redet ? 'verwandt' : 'fremd';
  if (!film.peaks?.length || !daneben.peaks?.length)
    return singt === false || redet === false ? 'fremd' : null;

  // In step with the coarser of both waveforms: a peak that counted twice would blur a short look.
  const jeSpitze = [film, daneben].map(({ duration, peaks }) => duration / peaks!.length) as [number, number];
  const [grob, anfang] = jeSpitze[0] > jeSpitze[1] ? [jeSpitze[0], 0] : [jeSpitze[1], -abstand];
  const [fruehestens, bis] = [Math.max(0, -abstand), Math.min(film.duration, daneben.duration - abstand)];
  const schritt = grob * Math.ceil(Math.max(SCHRITT, (bis - fruehestens) / MEISTE) / grob);
  const von = anfang + schritt * Math.ceil((fruehestens - anfang) / schritt);
  const anzahl = Math.floor((bis - von) / schritt);
  if (anzahl < WENIGSTE) return null;

  const ihre = spitzen(film, von, schritt, anzahl);
  const seine = spitzen(daneben, von + abstand, schritt, anzahl);
  const pegel = gleichgang(ihre.map(Math.sqrt), seine.map(Math.sqrt));
  const zufall = 1 / Math.sqrt(anzahl);
  if (pegel > Math.max(GLEICH, PEGELZUFALL * zufall)) return 'gleich';
  if (Math.abs(pegel) > Math.max(VERWANDT, PEGELZUFALL * zufall)) return 'verwandt';
  const [ihreEinsaetze, seineEinsaetze] = [einsaetze(ihre), einsaetze(seine)];
  const weite = Math.ceil(VERSATZ / schritt);
  for (let spaeter = -weite; spaeter <= weite; spaeter++)
    if (Math.abs(gleichgang(ihreEinsaetze, seineEinsaetze, spaeter)) > EINSATZZUFALL * zufall)
      return 'verwandt';
  const abwechselnd = wechselnSichAb({ schritt, pegel: [ihre, seine], medien: [film, daneben] });
  if (abwechselnd === null) return 'offen';
  return abwechselnd ? 'verwandt' : 'fremd';
}
