import type { AutomaticSpeechRecognitionPipeline } from '@huggingface/transformers';
import type { Modellkennung } from '../lib/modellbestand/dateien.ts';
import type { Sprachzeile } from '../lib/sprache/zeilen.ts';
import { type Laufzeit, type Modell, type Modellhilfe, mitModell } from './lader.ts';
import { RATE } from './ton.ts';

/** Seconds that are recognised at once. */
export const ABSCHNITT = 28;

type Erkenner = AutomaticSpeechRecognitionPipeline;

/** One section of sound and how it shall be heard. */
export interface Hoerauftrag {
  modell: Modellkennung;
  /** Single words with their times, or whole sentences. */
  worte: boolean;
  /** Code of the language; empty lets the model find out. */
  sprache: string;
}

/** The recogniser of sentences and that of words stay loaded side by side. */
const sprachmodell = ({ modell, worte }: Hoerauftrag): Modell<Erkenner> => ({
  id: modell,
  aufgabe: worte ? 'worte' : 'saetze',
  name: 'Sprachmodell',
  vorher: 'Spracherkennung wird vorbereitet…',
  ladeweg: [3, 28],
  laden: (laufzeit, id, angaben) => laufzeit.pipeline('automatic-speech-recognition', id, angaben),
});

/** Recognises one section. */
export const hoeren = (
  proben: Float32Array,
  auftrag: Hoerauftrag,
  hilfe: Modellhilfe,
): Promise<Sprachzeile<'abschnitt'>[]> =>
  mitModell(sprachmodell(auftrag), hilfe, (erkenner, laufzeit) =>
    erkennen(laufzeit, erkenner, proben, auftrag, hilfe),
  );

async function erkennen(
  laufzeit: Laufzeit,
  erkenner: Erkenner,
  proben: Float32Array,
  { worte, sprache }: Hoerauftrag,
  hilfe: Modellhilfe,
): Promise<Sprachzeile<'abschnitt'>[]> {
  // Speech recognition asks no stop criterion. What looks at each word's scores is asked, and may throw.
  class Abbruchwache extends laufzeit.LogitsProcessor {
    override _call(_ids: bigint[][], werte: unknown) {
      hilfe.signal.throwIfAborted();
      return werte;
    }
  }
  const wachen = new laufzeit.LogitsProcessorList();
  wachen.push(new Abbruchwache());
  const gehoerte = sprache || (await spracheErkennen(erkenner, proben));
  const ergebnis = await erkenner(proben, {
    chunk_length_s: ABSCHNITT,
    ...(worte ? {} : { stride_length_s: 4 }),
    return_timestamps: worte ? 'word' : true,
    language: gehoerte,
    task: 'transcribe',
    logits_processor: wachen,
  } as Parameters<Erkenner>[1]);
  hilfe.signal.throwIfAborted();
  const { text, chunks = [] } = [ergebnis].flat()[0] as {
    text: string;
    chunks?: { text: string; timestamp: [number | null, number | null] }[];
  };
  const teile = chunks.flatMap(({ text, timestamp: [von, bis] }): Sprachzeile<'abschnitt'>[] =>
    typeof von === 'number' ? [{ von, bis: bis ?? von + 0.3, text: text.trim() }] : [],
  );
  const zeilen = teile
    .filter((teil) => teil.text)
    .map((teil) => (worte ? teil : { ...teil, sprache: gehoerte }));
  // Sentences without any time still are worth a line.
  if (zeilen.length > 0 || worte || !text.trim()) return zeilen;
  return [{ von: 0, bis: proben.length / RATE, text: text.trim(), sprache: gehoerte }];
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
