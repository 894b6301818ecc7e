import type { Ergebnis } from '../ergebnis.ts';
import type { Modellverfahren } from '../freistellen/modellbild.ts';
import { istBytes } from '../leitung/paket.ts';
import {
  datensatz,
  eines,
  kennung,
  type Leser,
  liste,
  schalter,
  sekunden,
  sonst,
  teilweise,
  text,
  zahlIn,
} from '../projektdatei/form.ts';
import type { Sekunden } from '../sekunden.ts';
import type { Fuellstelle } from '../sprache/fuellstellen.ts';
import type { Fuellwahl, Wortanalyse, Zeilenwahl } from '../sprache/hoeren.ts';
import { PAUSEN_VORGABE, type Pausenbefund, type Pausenwahl } from '../sprache/pausen.ts';
import type { Sprachzeile } from '../sprache/zeilen.ts';

/** A range of a file. */
export interface Dateistelle {
  datei: string;
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
}
/** A range to listen to, and how. */
export type Hoerstelle<W> = Dateistelle & { opt?: W };
/** Pieces of a cut recording are heard as if they were one: in the times of the first, the others follow right behind it. */
export type Redestelle = Hoerstelle<Zeilenwahl> & { danach?: readonly Dateistelle[] };

/** Pictures as data URLs, and English questions about them. */
export interface Bildfrage {
  bilder: readonly string[];
  fragen: readonly string[];
  /** Scores for each picture, not only the best of each question. */
  jeBild?: boolean;
}
/** From 0 to 1 for each question, in their order. */
export type Bildnoten = number[];

/** A picture (RGBA) in the size that `MODELLBILDER` names, and which model shall look for its subject. */
export interface Maskenauftrag {
  verfahren: Modellverfahren;
  pixel: ArrayBuffer;
  breite: number;
  hoehe: number;
}

/** A line of a chat with a language model. */
export interface Chatnachricht {
  role: 'system' | 'user' | 'assistant';
  content: string;
}
export interface Chatfrage {
  nachrichten: readonly Chatnachricht[];
  /** "maker/model", as the model hub names it. */
  modell: string;
  hoechstensWorte?: number;
}

/** What computes: the graphics card or the processor. */
export type Werk = 'webgpu' | 'wasm';

/** One kind of model work: how its arguments are read, wherever they come in. */
interface Art<F> {
  lesen: Leser<unknown>;
  /** Only for the compiler: arguments and value. */
  typ?: F;
}
const art = <F extends (args: never) => unknown>(lesen: Leser<Parameters<F>[0]>): Art<F> => ({ lesen });

const STELLE = { datei: kennung, von: sekunden, bis: sekunden };
const fuellwahl = datensatz<Fuellwahl>({}, { sprache: text, staerke: zahlIn(0, 1) });
const ohneAngaben = datensatz<object>({}, {});
/** Nothing that could lead out of the model folder. */
const modellname: Leser<string> = (wert) =>
  typeof wert === 'string' && /^\w[\w.-]*\/\w[\w.-]*$/.test(wert) ? wert : undefined;

/** Pixels and size must belong together. */
const maskenauftrag: Leser<Maskenauftrag> = (wert, verloren) => {
  const bild = datensatz<Maskenauftrag>(
    {
      verfahren: eines('person', 'objekt'),
      pixel: (pixel) => (istBytes(pixel) ? (pixel as ArrayBuffer) : undefined),
      breite: zahlIn(1, 4096),
      hoehe: zahlIn(1, 4096),
    },
    {},
  )(wert, verloren);
  return bild && bild.pixel.byteLength === 4 * bild.breite * bild.hoehe ? bild : undefined;
};

/**
 * Every kind of model work with its arguments and value. Whoever asks for one, the host's check, the compute page and
 * the worker of the language model all read this table.
 */
export const RECHENARTEN = {
  /** Subtitle cues. */
  sprache: art<(stelle: Redestelle) => Sprachzeile[]>(
    datensatz<Redestelle>(STELLE, {
      danach: liste(datensatz<Dateistelle>(STELLE, {})),
      opt: datensatz<Zeilenwahl>(
        {},
        { sprache: text, guete: eines('schnell', 'genau'), maxZeichen: zahlIn(1, 1000) },
      ),
    }),
  ),
  /** Every word with its time, and the fillers among them. */
  wortanalyse: art<(stelle: Hoerstelle<Fuellwahl>) => Wortanalyse>(datensatz(STELLE, { opt: fuellwahl })),
  /** Filler words and held sounds. */
  fuellwoerter: art<(stelle: Hoerstelle<Fuellwahl>) => Fuellstelle[]>(datensatz(STELLE, { opt: fuellwahl })),
  /** Where nobody speaks. */
  pausen: art<(stelle: Hoerstelle<Partial<Pausenwahl>>) => Pausenbefund>(
    datensatz(STELLE, { opt: teilweise(PAUSEN_VORGABE) }),
  ),
  /** How well pictures fit questions. */
  bildinhalt: art<
    | ((frage: Bildfrage & { jeBild: true }) => Bildnoten[])
    | ((frage: Bildfrage & { jeBild?: false }) => Bildnoten)
  >(datensatz<Bildfrage>({ bilder: liste(text), fragen: liste(text) }, { jeBild: schalter })),
  /** What sentences mean, as vectors of length 1, and what has computed them. */
  einbettung: art<(saetze: { texte: readonly string[] }) => { vektoren: number[][]; werk: Werk }>(
    datensatz({ texte: liste(text) }, {}),
  ),
  satzmodellSchliessen: art<(ohne: object) => void>(ohneAngaben),
  /** The subject of a picture: one byte for each pixel of the mask. */
  maske:
    art<(auftrag: Maskenauftrag) => { breite: number; hoehe: number; alpha: ArrayBuffer }>(maskenauftrag),
  /** Loads the model for masks ahead of the first picture. */
  maskenmodell: art<(wahl: Pick<Maskenauftrag, 'verfahren'>) => void>(
    datensatz({ verfahren: eines('person', 'objekt') }, {}),
  ),
  /** How many ranges were recognised, and how often that was spared. */
  zaehler: art<(ohne: object) => { gerechnet: number; gespart: number }>(ohneAngaben),
  speicherLeeren: art<(ohne: object) => { gerechnet: number; gespart: number }>(ohneAngaben),
  /** The local language model's answer to a chat. */
  kontexturteil: art<(frage: Chatfrage) => { roh: string }>(
    datensatz<Chatfrage>(
      {
        nachrichten: liste(
          datensatz<Chatnachricht>({ role: eines('system', 'user', 'assistant'), content: text }, {}),
        ),
        // The worker says what is missing.
        modell: sonst(modellname, ''),
      },
      { hoechstensWorte: zahlIn(1, 100_000) },
    ),
  ),
};

export type Rechenart = keyof typeof RECHENARTEN;
type Typ<A extends Rechenart> = NonNullable<(typeof RECHENARTEN)[A]['typ']>;
/** What a kind of work is given. */
export type Rechenargumente<A extends Rechenart> = Parameters<Typ<A>>[0];
/** What comes of it, where that hangs on the arguments for exactly these. */
export type Rechenwert<A extends Rechenart, X = never> = ReturnType<Extract<Typ<A>, (args: X) => unknown>>;

/** A kind of work with its own arguments. */
export type Rechenarbeit = { [A in Rechenart]: { art: A; args: Rechenargumente<A> } }[Rechenart];

/** Checks what shall be computed, wherever it comes in: nothing may be missing that the work relies on. */
export function rechenarbeitLesen(art: string, args: unknown): Ergebnis<{ arbeit: Rechenarbeit }> {
  if (!Object.hasOwn(RECHENARTEN, art)) return { ok: false, fehler: `Unbekannte Arbeit: ${art}` };
  let verloren = false;
  const gelesen = RECHENARTEN[art as Rechenart].lesen(args, () => {
    verloren = true;
  });
  if (gelesen === undefined || verloren)
    return { ok: false, fehler: `Für diese Analyse fehlen Angaben, oder sie sind unbrauchbar (${art}).` };
  return { ok: true, arbeit: { art, args: gelesen } as Rechenarbeit };
}
