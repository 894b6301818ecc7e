import type { Zeitraum } from '../projekt/plantypen.ts';
import type { Sekunden, Zeitbezug } from '../sekunden.ts';
import type { Sprachzeile } from './zeilen.ts';

/** What counts as a pause. Thresholds in dB go by the recording's own noise and loudness. */
export const PAUSEN_VORGABE = {
  /** Seconds that are measured at once. */
  fenster: 0.02,
  /** A pause begins at most this far above the noise. */
  ueberRauschen: 8,
  /** It ends this far above the level at which it begins. */
  hysterese: 5,
  /** Shortest pause in seconds, before its air is taken off. */
  minPause: 0.25,
  /** Seconds that stay at both ends, so that a cut leaves room around what is said. */
  luft: 0.08,
  /** A sound must last this long to end a pause; a click doesn't. */
  halten: 0.06,
  /** Noise and loudness that lie closer than this hold no pauses. */
  mindestSpanne: 12,
  /** What is nearer to the loud parts than this is no pause, however loud the noise. */
  unterLaut: 25,
  /** Pauses keep away from the words that are known. */
  anWorten: true,
};
export type Pausenwahl = typeof PAUSEN_VORGABE;

/** A pause and its mean level. */
export interface Pause<A extends Zeitbezug = 'datei'> extends Zeitraum<A> {
  db: number;
}

/** Levels in dB that tell a recording's pauses from the rest. */
export interface Pausenschwellen {
  rauschen: number;
  laut: number;
  /** From the noise to the loud parts. */
  spanne: number;
  /** Below this a pause begins. */
  unten: number;
  /** Above this it ends. */
  oben: number;
}

/** What a pause search has found out about a range of a file. */
export interface Pausenbefund extends Pausenschwellen {
  pausen: Pause[];
  /** The model whose words no pause cuts into; null when none are known. */
  wortquelle: string | null;
  /** Why there can't be any pauses here. */
  grund?: string;
}

/** Frames of which one hears something, even where nearly all is silence. */
const HOERBAR_AB = 15;
/** Level of no sound at all. */
export const STILLE_DB = -140;
/** Digital silence says nothing about a room's noise. */
const KEIN_GERAEUSCH_DB = -120;
/** Pauses with less between them are one. */
const ZUSAMMEN = 0.25;
/** Room that a word keeps on both sides. */
const WORTRAND = 0.06;
/** Seconds are sums of frames, and never quite exact. */
const GENAU = 1e-6;

/** The level of each stretch of so many samples, in dB below full scale. */
export function pegelRahmen(proben: Float32Array, groesse: number): Float32Array {
  const pegel = new Float32Array(Math.max(1, Math.floor(proben.length / groesse)));
  for (let i = 0; i < pegel.length; i++) {
    let summe = 0;
    for (const probe of proben.subarray(i * groesse, (i + 1) * groesse)) summe += probe * probe;
    const effektiv = Math.sqrt(summe / groesse);
    pegel[i] = effektiv <= 1e-7 ? STILLE_DB : 20 * Math.log10(effektiv);
  }
  return pegel;
}

/** Where quiet ends and loud begins in a recording with these levels. */
export function pausenSchwellen(pegel: Float32Array, wahl: Pausenwahl): Pausenschwellen {
  const alle = pegel.toSorted();
  const geraeusche = alle.filter((db) => db > KEIN_GERAEUSCH_DB);
  const perzentil = (werte: Float32Array, q: number) =>
    werte[Math.min(werte.length - 1, Math.floor(werte.length * q))]!;
  const messen = (leise: Float32Array, laute = leise): Pausenschwellen => {
    const [rauschen, laut] = [perzentil(leise, 0.1), perzentil(laute, 0.9)];
    const unten = Math.max(rauschen + wahl.ueberRauschen, laut - wahl.unterLaut);
    return { rauschen, laut, spanne: laut - rauschen, unten, oben: unten + wahl.hysterese };
  };
  const steht = ({ spanne }: Pausenschwellen) => spanne >= wahl.mindestSpanne;
  const schwellen = messen(geraeusche.length >= 10 ? geraeusche : alle);
  if (steht(schwellen)) return schwellen;
  // Between sounds that are all equally loud, silence is what stands out.
  const mitStille = messen(alle);
  if (steht(mitStille)) return mitStille;
  // Who says two sentences in a minute is heard all the same.
  const seltene = alle.filter((db) => db > mitStille.laut + wahl.mindestSpanne);
  return seltene.length >= HOERBAR_AB ? messen(alle, seltene) : mitStille;
}

/** The pauses between levels that lie `schritt` seconds apart. */
export function pausenFinden(
  pegel: Float32Array,
  schritt: number,
  { unten, oben }: Pausenschwellen,
  { minPause, luft, halten }: Pausenwahl,
): Pause<'abschnitt'>[] {
  const haltezeit = Math.max(1, Math.round(halten / schritt));
  const pausen: Pause<'abschnitt'>[] = [];
  const schliessen = (anfang: number, ende: number) => {
    if ((ende - anfang) * schritt < minPause - GENAU) return;
    const [von, bis] = [anfang * schritt + luft, ende * schritt - luft];
    if (bis - von <= 0.01 + GENAU) return;
    const db = pegel.subarray(anfang, ende).reduce((summe, wert) => summe + wert, 0) / (ende - anfang);
    const vorige = pausen.at(-1);
    if (!vorige || von - vorige.bis >= ZUSAMMEN - GENAU) pausen.push({ von, bis, db });
    else pausen[pausen.length - 1] = { von: vorige.von, bis, db: (vorige.db + db) / 2 };
  };
  let anfang = -1;
  let laut = 0;
  pegel.forEach((db, i) => {
    if (anfang < 0) {
      if (db < unten) anfang = i;
      return;
    }
    laut = db > oben ? laut + 1 : 0;
    if (laut < haltezeit) return;
    schliessen(anfang, i + 1 - laut);
    anfang = -1;
    laut = 0;
  });
  if (anfang >= 0) schliessen(anfang, pegel.length);
  return pausen;
}

/** So much of a word must be heard outside a pause, in seconds, or it is a short one that was taken for silence. */
const GEHOERT = 0.06;

/**
 * Words without the silence that a recogniser gives them: it lets each last until the next one begins, somewhere in
 * the pause between them.
 */
export const ohneStille = <A extends Zeitbezug, W extends Zeitraum<A>>(
  woerter: readonly W[],
  pausen: readonly Zeitraum<A>[],
): W[] =>
  woerter.map((wort) => {
    const davor = pausen.find(
      ({ von, bis }) => von <= wort.von && bis > wort.von && bis < wort.bis - GEHOERT,
    );
    const danach = pausen.find(({ von }) => von > wort.von + GEHOERT && von < wort.bis);
    if (!davor && !danach) return wort;
    return { ...wort, von: davor?.bis ?? wort.von, bis: danach?.von ?? wort.bis };
  });

/** Moves the ends of pauses out of words; what a word covers whole is no pause. */
export function anWortgrenzen(pausen: readonly Pause[], woerter: readonly Sprachzeile[]): Pause[] {
  const sortiert = woerter.toSorted((a, b) => a.von - b.von);
  const wortBei = (zeit: Sekunden<'datei'>) =>
    sortiert.find(({ von, bis }) => zeit > von - WORTRAND && zeit < bis + WORTRAND);
  return pausen
    .map((pause) => {
      const [davor, danach] = [wortBei(pause.von), wortBei(pause.bis)];
      return {
        ...pause,
        von: davor ? davor.bis + WORTRAND : pause.von,
        bis: danach ? danach.von - WORTRAND : pause.bis,
      };
    })
    .filter(({ von, bis }) => bis - von > 0.01);
}
