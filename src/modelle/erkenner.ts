import type { AutomaticSpeechRecognitionPipeline, ProgressInfo } from '@huggingface/transformers';
import { Abgebrochen } from '../lib/abbruch.ts';
import { fehlerworte } from '../lib/fehlerworte.ts';
import type { Rechenfortschritt } from '../lib/rechenauftrag.ts';
import type { Sprachzeile } from '../lib/sprache/zeilen.ts';
import { mitRueckfall, modellQuelle, rechenwerk, type Werk } from './werk.ts';

/** Samples a second. */
export const RATE = 16_000;
/** Seconds that are recognised at once. */
export const ABSCHNITT = 28;

type Laufzeit = typeof import('./laufzeit.ts');
type Erkenner = AutomaticSpeechRecognitionPipeline;

/** What a recognition tells and asks while it runs. */
export interface Hoerhilfe {
  melde: (stand: Rechenfortschritt) => void;
  abbruch: () => boolean;
}

/** One section of sound and how it shall be heard. */
export interface Hoerauftrag {
  modell: string;
  /** Single words with their times, or whole sentences. */
  worte: boolean;
  /** Code of the language; empty lets the model find out. */
  sprache: string;
  /** How far the whole is, for messages. */
  prozent: number;
}

const DATEIEN = [
  'config.json',
  'generation_config.json',
  'preprocessor_config.json',
  'tokenizer.json',
  'tokenizer_config.json',
  'onnx/encoder_model_quantized.onnx',
  'onnx/decoder_model_merged_quantized.onnx',
];

const GENAUIGKEIT = {
  webgpu: { encoder_model: 'fp16', decoder_model_merged: 'q4' },
  wasm: { encoder_model: 'q8', decoder_model_merged: 'q8' },
} as const;

/** The loaded recognisers: one for sentences and one for words. */
const geladen = new Map<boolean, { modell: string; werk: Werk; erkenner: Erkenner }>();

/** Models load and compute one after another: they share memory and cores, and none may go while another uses it. */
let reihe: Promise<unknown> = Promise.resolve();
function nacheinander<T>(tun: () => Promise<T>): Promise<T> {
  const dran = reihe.then(tun);
  reihe = dran.catch(() => {});
  return dran;
}

/** Recognises one section; times count from its beginning. */
export const hoeren = (
  proben: Float32Array,
  auftrag: Hoerauftrag,
  hilfe: Hoerhilfe,
): Promise<Sprachzeile[]> =>
  nacheinander(async () => {
    pruefen(hilfe);
    const laufzeit = await import('./laufzeit.ts');
    const ausfall = () =>
      hilfe.melde({
        text: 'Die Grafikkarte ist ausgestiegen – der Rest läuft auf dem Prozessor.',
        prozent: auftrag.prozent,
      });
    return mitRueckfall(
      geladen.get(auftrag.worte)?.werk ?? (await rechenwerk()),
      async (werk) => {
        const erkenner = await holen(laufzeit, auftrag, werk, hilfe);
        pruefen(hilfe);
        return erkennen(laufzeit, erkenner, proben, auftrag, hilfe);
      },
      ausfall,
    );
  });

function pruefen({ abbruch }: Hoerhilfe): void {
  if (abbruch()) throw new Abgebrochen('Die Spracherkennung wurde abgebrochen.');
}

async function holen(
  laufzeit: Laufzeit,
  { modell, worte }: Hoerauftrag,
  werk: Werk,
  { melde, abbruch }: Hoerhilfe,
): Promise<Erkenner> {
  const da = geladen.get(worte);
  if (da?.modell === modell && da.werk === werk) return da.erkenner;
  geladen.delete(worte);
  await da?.erkenner.dispose().catch(() => {});
  melde({ text: 'Spracherkennung wird vorbereitet…', prozent: 3 });

  const { ordner, ausDemNetz } = await modellQuelle();
  const imOrdner = await vollstaendig(ordner, modell);
  if (!imOrdner && !ausDemNetz)
    throw new Error(
      `Das Sprachmodell „${modell}" liegt nicht vollständig im Modellordner, und Modelle aus dem Netz sind ausgeschaltet.`,
    );
  laufzeit.env.localModelPath = ordner;
  laufzeit.env.allowLocalModels = imOrdner;
  laufzeit.env.allowRemoteModels = ausDemNetz;
  const laden = (bericht: ProgressInfo) => {
    // A cancelled job's model still loads to its end: the next job will want it.
    if (bericht.status !== 'progress_total' || abbruch()) return;
    const anteil = Math.min(1, bericht.progress / 100);
    melde({ text: `Sprachmodell wird geladen… ${Math.round(anteil * 100)} %`, prozent: 3 + 25 * anteil });
  };
  try {
    const erkenner = await laufzeit.pipeline('automatic-speech-recognition', modell, {
      device: werk,
      dtype: GENAUIGKEIT[werk],
      progress_callback: laden,
    });
    geladen.set(worte, { modell, werk, erkenner });
    return erkenner;
  } catch (grund) {
    const rat = imOrdner ? '' : ' Prüf die Verbindung zum Netz und versuch es noch einmal.';
    throw new Error(`Das Sprachmodell „${modell}" ließ sich nicht laden.${rat} (${fehlerworte(grund)})`, {
      cause: grund,
    });
  }
}

/** Half a model would leave the library without its tokenizer until the page is loaded anew. */
async function vollstaendig(ordner: string, modell: string): Promise<boolean> {
  if (!ordner) return false;
  const antworten = await Promise.all(
    DATEIEN.map((datei) => fetch(`${ordner}${modell}/${datei}`, { method: 'HEAD' }).catch(() => null)),
  );
  return antworten.every((antwort) => antwort?.ok && antwort.headers.get('content-length') !== '0');
}

async function erkennen(
  laufzeit: Laufzeit,
  erkenner: Erkenner,
  proben: Float32Array,
  { worte, sprache }: Hoerauftrag,
  hilfe: Hoerhilfe,
): Promise<Sprachzeile[]> {
  // Speech recognition asks no stop criterion. What looks at each word's scores is asked, and may throw.
  class Abbruchwache extends laufzeit.LogitsProcessor {
    override _call(_ids: bigint[][], werte: unknown) {
      pruefen(hilfe);
      return werte;
    }
  }
  const wachen = new laufzeit.LogitsProcessorList();
  wachen.push(new Abbruchwache());
  const ergebnis = await erkenner(proben, {
    chunk_length_s: ABSCHNITT,
    ...(worte ? {} : { stride_length_s: 4 }),
    return_timestamps: worte ? 'word' : true,
    language: sprache || (await spracheErkennen(erkenner, proben)),
    task: 'transcribe',
    logits_processor: wachen,
  } as Parameters<Erkenner>[1]);
  pruefen(hilfe);
  const { text, chunks = [] } = [ergebnis].flat()[0] as {
    text: string;
    chunks?: { text: string; timestamp: [number | null, number | null] }[];
  };
  const teile = chunks.flatMap(({ text, timestamp: [von, bis] }): Sprachzeile[] =>
    typeof von === 'number' ? [{ von, bis: bis ?? von + 0.3, text: text.trim() }] : [],
  );
  const zeilen = teile.filter((teil) => teil.text);
  // Sentences without any time still are worth a line.
  if (zeilen.length > 0 || worte || !text.trim()) return zeilen;
  return [{ von: 0, bis: proben.length / RATE, text: text.trim() }];
}

/** Asks the model for the language: left alone, the library takes every sound for English. */
async function spracheErkennen(erkenner: Erkenner, proben: Float32Array): Promise<string> {
  const { input_features } = await erkenner.processor(proben);
  const { decoder_start_token_id } = erkenner.model.generation_config as unknown as {
    decoder_start_token_id: number;
  };
  const antwort = (await erkenner.model.generate({
    inputs: input_features,
    decoder_input_ids: [decoder_start_token_id],
    max_new_tokens: 1,
  } as never)) as unknown as { tolist(): bigint[][] };
  const wort = erkenner.tokenizer.decode(antwort.tolist()[0]!.slice(1), { skip_special_tokens: false });
  return /<\|(\w+)\|>/.exec(wort)?.[1] ?? 'de';
}
