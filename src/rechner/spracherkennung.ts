import type { Arbeit } from '../lib/arbeit.ts';
import type { Modellkennung } from '../lib/modellbestand/dateien.ts';
import type { Zeitraum } from '../lib/projekt/plantypen.ts';
import type { Dateistelle, Redestelle } from '../lib/rechnen/tabelle.ts';
import type { Sekunden } from '../lib/sekunden.ts';
import { inAbschnitte, inDateizeit, teilen } from '../lib/sprache/abschnitt.ts';
import { type Fuellstelle, fuellStellenBerechnen } from '../lib/sprache/fuellstellen.ts';
import type { Fuellwahl, Hoerwahl, Wortanalyse, Zeilenwahl } from '../lib/sprache/hoeren.ts';
import { lautKandidaten } from '../lib/sprache/laute.ts';
import {
  ohneStille,
  PAUSEN_VORGABE,
  type Pause,
  pausenFinden,
  pausenSchwellen,
  pegelRahmen,
} from '../lib/sprache/pausen.ts';
import { anSpracheAnlegen, sprachBereiche } from '../lib/sprache/stimme.ts';
import {
  istNichtGesprochen,
  kuerzesteDauer,
  ohneWiederholung,
  type Sprachzeile,
  zeilenVerbinden,
  zusammenfassen,
} from '../lib/sprache/zeilen.ts';
import { ABSCHNITT, hoeren } from './erkenner.ts';
import { RATE, tonLesen } from './ton.ts';
import { transkriptHolen } from './transkripte.ts';

const SPRACHMODELLE = {
  schnell: 'onnx-community/whisper-base',
  genau: 'onnx-community/whisper-small',
} as const;
const WORTMODELL: Modellkennung = 'onnx-community/whisper-base_timestamped';
/** Samples below which there is nothing to hear. */
const MINDESTENS = 800;

interface Abschnitt {
  proben: Float32Array;
  von: Sekunden<'datei'>;
  /** Seconds of the section. */
  laenge: number;
  gehoert: Sprachzeile<'abschnitt'>[];
}

/** The sound of ranges, one right behind the other; null when the first has none. */
async function hintereinander(stellen: readonly Dateistelle[]): Promise<Float32Array | null> {
  const toene = await Promise.all(stellen.map(tonLesen));
  if (!toene[0] || toene.length === 1) return toene[0] ?? null;
  const laengen = stellen.map(({ von, bis }) => Math.round((bis - von) * RATE));
  const ganz = new Float32Array(laengen.reduce((summe, laenge) => summe + laenge, 0));
  let anfang = 0;
  laengen.forEach((laenge, i) => {
    // Where a file's sound has ended there is silence, so that all behind it keeps its time.
    ganz.set(toene[i]?.subarray(0, laenge) ?? [], anfang);
    anfang += laenge;
  });
  return ganz;
}

/** Where nobody speaks in a section. A recogniser lets each word last until the next one begins. */
function stillenIn(proben: Float32Array): Pause<'abschnitt'>[] {
  const wahl = { ...PAUSEN_VORGABE, luft: 0 };
  const pegel = pegelRahmen(proben, Math.round(RATE * wahl.fenster));
  const schwellen = pausenSchwellen(pegel, wahl);
  return schwellen.spanne < wahl.mindestSpanne ? [] : pausenFinden(pegel, wahl.fenster, schwellen, wahl);
}

/** Seconds that a section keeps of the silence before the next word. */
const VORLAUF = 0.5;

/** Where a section ends at best if more is said behind it: no word lies on both sides then. */
function abschnittsende(proben: Float32Array, laenge: number): number {
  const stille = stillenIn(proben).at(-1);
  const ende = stille ? Math.max((stille.von + stille.bis) / 2, stille.bis - VORLAUF) : 0;
  return ende > laenge / 2 ? ende : laenge;
}

/** Hears ranges section by section, so that memory stays small for files of any length. */
async function* abschnitte(
  stellen: readonly Dateistelle[],
  wahl: { modell: Modellkennung; worte: boolean; sprache: string; wort: string; ab: number },
  hilfe: Arbeit,
): AsyncGenerator<Abschnitt> {
  const { modell, worte, sprache, wort, ab } = wahl;
  const dauer = (teile: readonly Dateistelle[]) =>
    teile.reduce((summe, { von, bis }) => summe + bis - von, 0);
  const gesamt = dauer(stellen);
  let offen = [...stellen];
  for (let nummer = 1; offen.length > 0; nummer++) {
    const [naechster = [], ...weitere] = inAbschnitte(offen, ABSCHNITT);
    const prozent = ab + (95 - ab) * (1 - dauer(offen) / gesamt);
    const anzahl = nummer + weitere.length;
    const text = anzahl > 1 ? `${wort}… Abschnitt ${nummer} von ${anzahl}` : `${wort}…`;
    hilfe.signal.throwIfAborted();
    hilfe.melden({ text, prozent });
    const ton = await hintereinander(naechster);
    if (!ton) return;
    const voll = dauer(naechster);
    const [teile, rest] = teilen(offen, weitere.length ? abschnittsende(ton, voll) : voll);
    const laenge = dauer(teile);
    const proben = ton.subarray(0, Math.round(laenge * RATE));
    const [erste, ...danach] = teile;
    // Also the silence after a sound's end is known then.
    const gehoert = await transkriptHolen({ ...erste!, danach, modell, sprache, worte }, async () => {
      if (proben.length < MINDESTENS) return [];
      const zeilen = await hoeren(proben, { modell, worte, sprache }, { ...hilfe, prozent });
      return worte ? ohneStille(zeilen, stillenIn(proben)) : zeilen;
    });
    yield { proben, von: stellen[0]!.von + gesamt - dauer(offen), laenge, gehoert };
    offen = rest;
  }
}

const spracheAus = ({ sprache = '' }: Hoerwahl) => (sprache === 'auto' ? '' : sprache);

/** Subtitle cues of a range. */
export async function erkenneSpracheLokal(
  { danach = [], ...stelle }: Redestelle,
  opt: Zeilenwahl,
  hilfe: Arbeit,
): Promise<Sprachzeile[]> {
  const modell = SPRACHMODELLE[opt.guete === 'genau' ? 'genau' : 'schnell'];
  const wahl = { modell, worte: false, sprache: spracheAus(opt), wort: 'Höre zu', ab: 30 };
  const zeilen: Sprachzeile[] = [];
  const gesprochen: Zeitraum<'datei'>[] = [];
  for await (const { proben, von, laenge, gehoert } of abschnitte([stelle, ...danach], wahl, hilfe)) {
    const stimme = sprachBereiche(proben, RATE);
    gesprochen.push(...stimme.map(([anfang, ende]) => ({ von: von + anfang, bis: von + ende })));
    const saetze = zeilenVerbinden(gehoert).filter(({ text }) => !istNichtGesprochen(text));
    const angelegt = saetze.map((satz) => {
      const ende = Math.max(satz.von + 0.4, satz.bis);
      const [anfang, schluss] = anSpracheAnlegen(satz.von, ende, stimme, laenge, kuerzesteDauer(satz.text));
      return inDateizeit({ ...satz, von: anfang, bis: schluss }, von);
    });
    zeilen.push(...ohneWiederholung(angelegt));
  }
  hilfe.melden({ text: 'Fertig.', prozent: 100 });
  return zusammenfassen(ohneWiederholung(zeilen), opt.maxZeichen || undefined, undefined, gesprochen);
}

/** Every word of a range, and what is said without saying anything. `wort` says which of them is wanted. */
export async function wortanalyseLokal(
  stelle: Dateistelle,
  opt: Fuellwahl,
  hilfe: Arbeit,
  wort: 'Hört zu' | 'Sucht Füllwörter' = 'Hört zu',
): Promise<Wortanalyse> {
  const wahl = { modell: WORTMODELL, worte: true, sprache: spracheAus(opt), wort, ab: 5 };
  const woerter: Sprachzeile[] = [];
  const fuell: Fuellstelle[] = [];
  for await (const { proben, von, gehoert } of abschnitte([stelle], wahl, hilfe)) {
    const fuellstellen = fuellStellenBerechnen(gehoert, lautKandidaten(proben, RATE, opt.staerke));
    woerter.push(...gehoert.map((wort) => inDateizeit(wort, von)));
    fuell.push(...fuellstellen.map((stelle) => inDateizeit(stelle, von)));
  }
  return { woerter, modell: woerter.length > 0 ? WORTMODELL : null, fuell };
}
