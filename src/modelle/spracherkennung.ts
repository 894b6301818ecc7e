import { velmo } from '../bruecke/zugang.ts';
import type { Rechenhilfe } from '../lib/rechenauftrag.ts';
import { type Fuellstelle, fuellStellenBerechnen } from '../lib/sprache/fuellstellen.ts';
import { lautKandidaten } from '../lib/sprache/laute.ts';
import { anSpracheAnlegen, sprachBereiche } from '../lib/sprache/stimme.ts';
import {
  istNichtGesprochen,
  ohneWiederholung,
  type Sprachzeile,
  saetzeAusWoertern,
  zusammenfassen,
} from '../lib/sprache/zeilen.ts';
import { ABSCHNITT, hoeren, RATE } from './erkenner.ts';
import { transkriptHolen } from './transkripte.ts';

const SPRACHMODELLE = {
  schnell: 'onnx-community/whisper-base',
  genau: 'onnx-community/whisper-small',
} as const;
const WORTMODELL = 'onnx-community/whisper-base_timestamped';
/** Samples below which there is nothing to hear. */
const MINDESTENS = 800;

/** A range of a file in seconds. */
export interface Dateistelle {
  datei: string;
  von: number;
  bis: number;
}

interface Hoerwahl {
  /** Code such as "de"; "auto" or nothing lets the model find out. */
  sprache?: string;
}

export interface Zeilenwahl extends Hoerwahl {
  guete?: 'schnell' | 'genau';
  /** Characters that a cue holds at most. */
  maxZeichen?: number;
}

export interface Fuellwahl extends Hoerwahl {
  /** From 0 to 1; a greater one finds more sounds. */
  staerke?: number;
}

interface Abschnitt {
  proben: Float32Array;
  von: number;
  /** Seconds of the section. */
  laenge: number;
  /** What the section says, in seconds from its start. */
  gehoert: Sprachzeile[];
}

/** Hears a range section by section, so that memory stays small for files of any length. */
async function* abschnitte(
  { datei, von, bis }: Dateistelle,
  wahl: { modell: string; worte: boolean; sprache: string; wort: string; ab: number },
  hilfe: Rechenhilfe,
): AsyncGenerator<Abschnitt> {
  const anzahl = Math.max(1, Math.ceil(Math.max(0.2, bis - von) / ABSCHNITT));
  for (let i = 0; i < anzahl; i++) {
    const start = von + i * ABSCHNITT;
    const ende = Math.min(bis, start + ABSCHNITT);
    const prozent = wahl.ab + ((95 - wahl.ab) * i) / anzahl;
    const text = anzahl > 1 ? `${wahl.wort}… Abschnitt ${i + 1} von ${anzahl}` : `${wahl.wort}…`;
    hilfe.melde({ text, prozent });
    const ton = await velmo?.pcm(datei, start, ende);
    // A file without sound says nothing, but one that is gone must not pass for silent.
    if (!ton && !(await velmo?.dateiStand(datei)))
      throw new Error('Die Datei ist nicht mehr da. Verknüpfe sie neu und versuch es noch einmal.');
    if (!ton || ton.byteLength < 4 * MINDESTENS) continue;
    const proben = new Float32Array(ton);
    const { modell, worte, sprache } = wahl;
    const gehoert = await transkriptHolen({ datei, von: start, bis: ende, modell, sprache, worte }, () =>
      hoeren(proben, { modell, worte, sprache }, { ...hilfe, prozent }),
    );
    yield { proben, von: start, laenge: ende - start, gehoert };
  }
}

const spracheAus = ({ sprache = '' }: Hoerwahl) => (sprache === 'auto' ? '' : sprache);

/** Subtitle cues of a range, in seconds of the file. */
export async function erkenneSpracheLokal(
  stelle: Dateistelle,
  opt: Zeilenwahl,
  hilfe: Rechenhilfe,
): Promise<Sprachzeile[]> {
  const modell = SPRACHMODELLE[opt.guete === 'genau' ? 'genau' : 'schnell'];
  const wahl = { modell, worte: false, sprache: spracheAus(opt), wort: 'Höre zu', ab: 30 };
  const zeilen: Sprachzeile[] = [];
  for await (const { proben, von, laenge, gehoert } of abschnitte(stelle, wahl, hilfe)) {
    const stimme = sprachBereiche(proben, RATE);
    const saetze = saetzeAusWoertern(gehoert).filter(({ text }) => !istNichtGesprochen(text));
    const angelegt = saetze.map((satz) => {
      const ende = Math.max(satz.von + 0.4, satz.bis);
      const [anfang, schluss] = anSpracheAnlegen(satz.von, ende, stimme, laenge);
      return { von: von + anfang, bis: von + schluss, text: satz.text };
    });
    zeilen.push(...ohneWiederholung(angelegt));
  }
  hilfe.melde({ text: 'Fertig.', prozent: 100 });
  return zusammenfassen(ohneWiederholung(zeilen), opt.maxZeichen || undefined);
}

/** Filler words and held sounds of a range, in seconds of the file. */
export async function fuellwoerterFindenLokal(
  stelle: Dateistelle,
  opt: Fuellwahl,
  hilfe: Rechenhilfe,
): Promise<Fuellstelle[]> {
  const wahl = {
    modell: WORTMODELL,
    worte: true,
    sprache: spracheAus(opt),
    wort: 'Sucht Füllwörter',
    ab: 30,
  };
  const stellen: Fuellstelle[] = [];
  for await (const { proben, von, gehoert } of abschnitte(stelle, wahl, hilfe)) {
    const gefunden = fuellStellenBerechnen(gehoert, lautKandidaten(proben, RATE, opt.staerke));
    stellen.push(...gefunden.map((fund) => ({ ...fund, von: von + fund.von, bis: von + fund.bis })));
  }
  hilfe.melde({ text: 'Fertig.', prozent: 100 });
  return stellen;
}
