import type { PretrainedModelOptions, ProgressInfo } from '@huggingface/transformers';
import { istAbbruch } from '../lib/abbruch.ts';
import { prozentText } from '../lib/anzeige/werte.ts';
import type { Arbeit } from '../lib/arbeit.ts';
import { DATEIEN, type Modellkennung } from '../lib/modellbestand/dateien.ts';
import type { Werk } from '../lib/rechnen/tabelle.ts';
import { modellBereitstellen } from '../modelle/bereitstellen.ts';
import { mitRueckfall, modellQuelle, rechenwerk } from '../modelle/werk.ts';
import { fehlersatz } from './fehlersatz.ts';
import { hubAbruf } from './hubabruf.ts';

/** The model library as a page uses it. */
export type Laufzeit = typeof import('./laufzeit.ts');

/** A loaded model of the library, or a pipeline around it. */
interface Instanz {
  dispose(): Promise<unknown>;
}

/** A model, and how a page loads it. */
export interface Modell<I extends Instanz> {
  id: Modellkennung;
  /** What it is loaded for. One model for each task stays loaded; another one takes its place. */
  aufgabe: string;
  /** What messages call it, such as "Sprachmodell". */
  name: string;
  /** What the user reads before it loads. */
  vorher: string;
  /** The percentages of a job between which it loads. */
  ladeweg: readonly [von: number, bis: number];
  laden(laufzeit: Laufzeit, id: string, angaben: PretrainedModelOptions): Promise<I>;
}

/** What a run tells and asks, and how far its whole job is by then. */
export interface Modellhilfe extends Arbeit {
  prozent?: number;
}

interface Geladen<I extends Instanz = Instanz> {
  id: string;
  /** What it should compute on, and what it does. */
  wunsch: Werk;
  werk: Werk;
  instanz: I;
}
const geladen = new Map<string, Geladen>();

/** A model that is loaded for what it should compute on now. */
function bereites<I extends Instanz>({ id, aufgabe }: Modell<I>, wunsch: Werk): Geladen<I> | null {
  const da = geladen.get(aufgabe);
  return da?.id === id && [da.wunsch, da.werk].includes(wunsch) ? (da as Geladen<I>) : null;
}

/** Models load and compute one after another: they share memory and cores, and none may go while another uses it. */
let reihe: Promise<unknown> = Promise.resolve();
function nacheinander<T>(tun: () => Promise<T>): Promise<T> {
  const dran = reihe.then(tun);
  reihe = dran.catch(() => {});
  return dran;
}

/**
 * Does one step with a model, which is fetched and loaded first when it isn't there yet; if the graphics card fails,
 * once more on the processor. All other models of the page wait for it, so hand over small steps, and never one from
 * within another.
 */
export async function mitModell<I extends Instanz, T>(
  modell: Modell<I>,
  hilfe: Modellhilfe,
  tun: (instanz: I, laufzeit: Laufzeit) => Promise<T>,
): Promise<T> {
  // Before its turn: no other model shall wait for a download.
  const wunsch = await rechenwerk();
  const mangel = bereites(modell, wunsch) ? '' : await bereitstellen(modell, wunsch, hilfe);
  return nacheinander(async () => {
    hilfe.signal.throwIfAborted();
    const laufzeit = await import('./laufzeit.ts');
    const da = await holen(laufzeit, modell, hilfe, mangel);
    return mitRueckfall(
      da.werk,
      async (werk) => {
        const { instanz } = werk === da.werk ? da : await holen(laufzeit, modell, hilfe, mangel);
        hilfe.signal.throwIfAborted();
        return tun(instanz, laufzeit).catch((grund) => {
          if (istAbbruch(grund)) throw grund;
          throw new Error(fehlersatz(modell.name, 'ist beim Rechnen gescheitert', grund), { cause: grund });
        });
      },
      () => sagen(modell, hilfe, 'Die Grafikkarte ist ausgestiegen – der Rest läuft auf dem Prozessor.'),
    );
  });
}

/** Gives back the memory of the model that is loaded for a task, as soon as nobody uses it. */
export const modellFreigeben = (aufgabe: string): Promise<void> => nacheinander(() => freigeben(aufgabe));

/** What the model for a task computes on; null while none is loaded. */
export const geladenAuf = (aufgabe: string): Werk | null => geladen.get(aufgabe)?.werk ?? null;

/** Some graphics cards lose themselves in the short numbers of their weights; as a failure it falls to the processor. */
export function zahlenPruefen(werte: readonly number[]): void {
  if (!werte.every(Number.isFinite)) throw new Error('Es kamen keine Zahlen heraus.');
}

/** A job never falls back to the percentage of its loading. */
function sagen({ ladeweg: [von, bis] }: Modell<Instanz>, hilfe: Modellhilfe, text: string, anteil = 0): void {
  hilfe.melden({ text, prozent: Math.max(hilfe.prozent ?? 0, von + anteil * (bis - von)) });
}

async function freigeben(aufgabe: string): Promise<void> {
  const da = geladen.get(aufgabe);
  geladen.delete(aufgabe);
  // What a lost graphics card holds can't be given back.
  await da?.instanz.dispose().catch(() => {});
}

/** Has the model put into the model folder. Gives the reason why it isn't whole there, or nothing. */
async function bereitstellen(modell: Modell<Instanz>, werk: Werk, hilfe: Modellhilfe): Promise<string> {
  const fund = await modellBereitstellen(modell.id, werk, {
    signal: hilfe.signal,
    melden: ({ text }) => sagen(modell, hilfe, text),
  });
  if (fund.ok) return '';
  sagen(modell, hilfe, fund.grund);
  return fund.grund;
}

async function holen<I extends Instanz>(
  laufzeit: Laufzeit,
  modell: Modell<I>,
  hilfe: Modellhilfe,
  mangel: string,
): Promise<Geladen<I>> {
  const { id, aufgabe } = modell;
  const wunsch = await rechenwerk();
  const da = bereites(modell, wunsch);
  if (da) return da;
  await freigeben(aufgabe);
  sagen(modell, hilfe, modell.vorher);

  const { ordner, ausDemNetz } = await modellQuelle();
  // Half a model would leave the library without its tokenizer until the page is loaded anew.
  if (mangel && !ausDemNetz) throw new Error(mangel);
  const abruf = hubAbruf(hilfe.signal);
  let gewichteDa = true;
  Object.assign(laufzeit.env, {
    localModelPath: ordner,
    allowLocalModels: !mangel,
    // All else comes through the host, which checks it and puts it into the folder.
    allowRemoteModels: mangel !== '' && ausDemNetz,
    fetch: async (adresse: string, wahl: RequestInit) => {
      const gewichte = /\.onnx(_data)?$/.test(adresse);
      if (gewichte) gewichteDa = false;
      const antwort = await abruf(adresse, wahl);
      if (gewichte) gewichteDa = antwort.ok;
      return antwort;
    },
  });
  try {
    return await mitRueckfall(
      wunsch,
      async (werk) => {
        const instanz = await laden(laufzeit, modell, werk, hilfe);
        const neu = { id, wunsch, werk, instanz };
        geladen.set(aufgabe, neu);
        return neu;
      },
      () => sagen(modell, hilfe, 'Grafikkarte antwortet nicht – rechne auf dem Prozessor weiter.'),
      // The model folder only has what the processor needs; without a network there is nothing for the card.
      () => gewichteDa,
    );
  } catch (grund) {
    hilfe.signal.throwIfAborted();
    throw new Error(mangel || fehlersatz(modell.name, 'ließ sich nicht laden', grund), { cause: grund });
  }
}

async function laden<I extends Instanz>(
  laufzeit: Laufzeit,
  modell: Modell<I>,
  werk: Werk,
  hilfe: Modellhilfe,
): Promise<I> {
  const fortschritt = (bericht: ProgressInfo) => {
    // What lies in the model folder loads to its end even after a cancel: the next job will want it.
    if (bericht.status !== 'progress_total' || hilfe.signal.aborted) return;
    const anteil = Math.min(1, bericht.progress / 100);
    sagen(modell, hilfe, `${modell.name} wird geladen… ${prozentText(anteil)}`, anteil);
  };
  try {
    return await modell.laden(laufzeit, modell.id, {
      device: werk,
      dtype: DATEIEN[modell.id].gewichte[werk],
      progress_callback: fortschritt,
    });
  } catch (fehler) {
    hilfe.signal.throwIfAborted();
    throw fehler;
  }
}
