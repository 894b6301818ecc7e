import { EINSATZ_IM_FENSTER, KURVENSCHRITT } from './einsatzkurve.ts';

/** The beat of a piece of music. */
export interface Takt {
  /** Times in seconds of the file, rising; empty when there is no steady beat. */
  beats: number[];
  /** Beats per minute; 0 without beats. */
  bpm: number;
}

const KEINER: Takt = { beats: [], bpm: 0 };

const SCHNELLSTER_BPM = 200;
const LANGSAMSTER_BPM = 50;
/** Of two tempos that fit equally, one half of the other, people tap the one nearer to this. */
const ERWARTET_BPM = 120;
/** Below this the curve only shows how waves fall into the windows. */
const HOERBAR = 0.2;
/** Fewer make no beat. */
const MINDESTENS = 4;
/** How alike the curve and its copy one beat later must be, from 0 to 1. Speech reaches half of it. */
const GLEICHMASS = 0.18;
/** How much a beat in time is worth against one on a strong onset. */
const STRENGE = 100;

const werteJeBeat = (bpm: number) => 60 / bpm / KURVENSCHRITT;

/** Finds the beat in an onset curve: first its tempo, then the row of onsets that keeps to it best. */
export function beatsWaehlen(kurve: Float32Array): Takt {
  if (!kurve.some((wert) => wert > HOERBAR)) return KEINER;
  const werte = geglaettet(kurve);
  const abstand = beatabstand(werte);
  if (!abstand) return KEINER;
  const stellen = ohneStilleRaender(besteReihe(werte, abstand), werte);
  const [erste, letzte] = [stellen[0], stellen.at(-1)];
  if (stellen.length < MINDESTENS || erste === undefined || letzte === undefined) return KEINER;
  return {
    beats: stellen.map((stelle) => stelle * KURVENSCHRITT + EINSATZ_IM_FENSTER),
    bpm: Math.round((60 * (stellen.length - 1)) / ((letzte - erste) * KURVENSCHRITT)),
  };
}

/** Onsets a little wider, since a beat seldom takes a whole number of steps, and with a deviation of 1. */
function geglaettet(kurve: Float32Array): Float32Array {
  const weich = kurve.map((wert, i) => 0.5 * wert + 0.25 * ((kurve[i - 1] ?? 0) + (kurve[i + 1] ?? 0)));
  const mittel = weich.reduce((summe, wert) => summe + wert, 0) / weich.length;
  const streuung = Math.sqrt(weich.reduce((summe, wert) => summe + (wert - mittel) ** 2, 0) / weich.length);
  return weich.map((wert) => wert / streuung);
}

/** Steps from one beat to the next; null when the curve doesn't repeat itself evenly. */
function beatabstand(werte: Float32Array): number | null {
  const mittel = werte.reduce((summe, wert) => summe + wert, 0) / werte.length;
  const aehnlichkeit = (versatz: number) => {
    let summe = 0;
    for (let i = versatz; i < werte.length; i++)
      summe += (werte[i]! - mittel) * (werte[i - versatz]! - mittel);
    return summe / werte.length;
  };
  let bester = 0;
  let besteNote = 0;
  const langsamster = Math.min(werteJeBeat(LANGSAMSTER_BPM), werte.length / MINDESTENS);
  for (let versatz = Math.ceil(werteJeBeat(SCHNELLSTER_BPM)); versatz <= langsamster; versatz++) {
    const oktaven = Math.log2(versatz / werteJeBeat(ERWARTET_BPM));
    const note = aehnlichkeit(versatz) * Math.exp(-0.5 * oktaven ** 2);
    if (note > besteNote) [bester, besteNote] = [versatz, note];
  }
  return bester && aehnlichkeit(bester) >= GLEICHMASS ? bester : null;
}

/**
 * The row of places that lie on strong onsets and keep the distance. Every place continues the best row that
 * ends about one beat before it, so the best of all is found in one walk.
 */
function besteReihe(werte: Float32Array, abstand: number): number[] {
  const wert = new Float32Array(werte.length);
  const davor = new Int32Array(werte.length).fill(-1);
  const strafen = new Map<number, number>();
  for (let weite = Math.round(abstand / 2); weite <= 2 * abstand; weite++)
    strafen.set(weite, STRENGE * Math.log(weite / abstand) ** 2);
  let ende = 0;
  for (let i = 0; i < werte.length; i++) {
    let bester = 0;
    for (const [weite, strafe] of strafen) {
      const bisher = (wert[i - weite] ?? 0) - strafe;
      if (bisher > bester) {
        bester = bisher;
        davor[i] = i - weite;
      }
    }
    wert[i] = werte[i]! + bester;
    if (wert[i]! >= wert[ende]!) ende = i;
  }
  const reihe: number[] = [];
  for (let i = ende; i >= 0; i = davor[i]!) reihe.push(i);
  return reihe.reverse();
}

/** A row runs on through a quiet beginning and end, where nothing beats. */
function ohneStilleRaender(stellen: number[], werte: Float32Array): number[] {
  const laut = (stelle: number) => werte[stelle]! > 0.5;
  return stellen.slice(stellen.findIndex(laut), stellen.findLastIndex(laut) + 1);
}
