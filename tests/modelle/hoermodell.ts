import { type Modelldateien, sonderzeichen } from './ablegen.ts';
import { onnx } from './onnx.ts';

// Speech recognition for a language of tones: every sound between two silences is a word, and its pitch says which
// one. So a test knows the right words and their times from the sound that it makes.

const RAHMEN = 1500; // of 20 ms
/** Rows of the matrices that make a model as slow as a real one. */
const BREITE = 1024;
const ZEICHEN = [
  '<|endoftext|>',
  '<|startoftranscript|>',
  '<|en|>',
  '<|de|>',
  '<|transcribe|>',
  '<|notimestamps|>',
];

/** A word's pitch in hertz (up to 24 words): the middle of a band that the recogniser's own filters have. */
function tonhoehe(n: number): number {
  const mel = 0.5586 * (3 * n + 5);
  return mel < 15 ? (mel * 200) / 3 : 1000 * Math.exp((mel - 15) * 0.06875);
}

/** An ffmpeg input that speaks: each word of `worte` with its start and end in seconds. */
export function sprechen(
  worte: readonly string[],
  gesprochen: readonly (readonly [wort: string, von: number, bis: number])[],
  sekunden: number,
): string[] {
  const toene = gesprochen.map(
    ([wort, von, bis]) => `0.2*sin(2*PI*${tonhoehe(worte.indexOf(wort))}*t)*between(t,${von},${bis})`,
  );
  return ['-f', 'lavfi', '-i', `aevalsrc='${toene.join('+')}':s=48000:d=${sekunden}`];
}

const kodierer = (muehe: number) =>
  onnx({ input_features: ['float32', ['batch', 80, 2 * RAHMEN]] }, (op, tafel) => {
    const paare = op('Reshape', ['input_features', tafel([0, 80, RAHMEN, 2], [4], 'int64')]);
    const rahmen = op('ReduceMean', [paare], { axes: [3], keepdims: 0 });
    const zustand = op('Transpose', [rahmen], { perm: [0, 2, 1] });
    if (muehe === 0) return { last_hidden_state: zustand };
    // Products of large matrices that come to nothing. They hang on the sound, or they would be computed only once.
    const breit = tafel([1, 1, BREITE], [3], 'int64');
    let last = op('Tile', [op('ReduceMean', [zustand], { axes: [2], keepdims: 1 }), breit]);
    const nullen = op('ConstantOfShape', [tafel([BREITE, BREITE], [2], 'int64')]);
    for (let i = 0; i < muehe; i++) last = op('MatMul', [last, nullen]);
    const nichts = op('ReduceMean', [last], { axes: [2], keepdims: 1 });
    return { last_hidden_state: op('Add', [zustand, nichts]) };
  });

function dekodierer(anzahl: number, nummer: (zeichen: string) => number): Buffer {
  const ersteZeit = nummer('<|notimestamps|>') + 1;
  const cache = 'past_key_values.0.decoder.key';
  return onnx(
    {
      input_ids: ['int64', ['batch', 'length']],
      encoder_hidden_states: ['float32', ['batch', RAHMEN, 80]],
      [cache]: ['float32', ['batch', 1, 'past', 1]],
    },
    (op, tafel) => {
      const reell = (von: string) => op('Cast', [von], { to: 1 });
      const gleich = (a: string | number, b: string | number) => reell(op('Equal', [a, b]));
      const summe = (von: string) => op('ReduceSum', [von], { keepdims: 0 });
      const groesster = (von: string) => op('ReduceMax', [von], { keepdims: 0 });

      // How often sound and silence have changed by each frame: 1 in the first word, 2 after it, 3 in the second word.
      const pegel = op('ReduceMax', ['encoder_hidden_states'], { axes: [0, 2], keepdims: 0 });
      const grenze = op('Max', [op('Sub', [groesster(pegel), 0.5]), 0.5]); // 20 dB below the loudest frame
      const ton = reell(op('Greater', [pegel, grenze]));
      const vorher = op('Pad', [ton, tafel([1, -1], [2], 'int64')]);
      const wechsel = op('CumSum', [op('Abs', [op('Sub', [ton, vorher])]), tafel(0, [], 'int64')]);
      const band = reell(op('ArgMax', ['encoder_hidden_states'], { axis: 2, keepdims: 0 }));

      // The cache only counts the tokens. The prompt's three are followed by: start, word, end, start, word, end, …
      const ids = op('Unsqueeze', [reell('input_ids'), tafel([1, 3], [2], 'int64')]);
      const gelesen = op('Concat', [cache, ids], { axis: 2 });
      const zahl = reell(op('Gather', [op('Shape', [gelesen]), tafel(2, [], 'int64')]));
      const worteVor = (schritt: string) => op('Floor', [op('Div', [schritt, 3])]);
      const wechselVor = (schritt: string) => op('Sub', [schritt, worteVor(schritt)]);

      const schritt = op('Sub', [zahl, 3]);
      const teil = op('Sub', [schritt, op('Mul', [worteVor(schritt), 3])]); // 0 start, 1 word, 2 end
      const dran = wechselVor(schritt);
      const hier = gleich(wechsel, dran);
      const hoehe = op('Div', [summe(op('Mul', [band, hier])), op('Max', [summe(hier), 1])]);
      const wort = op('Clip', [op('Floor', [op('Div', [op('Sub', [hoehe, 2.5]), 3])]), 0, anzahl - 1]);
      const rahmen = summe(reell(op('Less', [wechsel, op('Add', [dran, gleich(teil, 0)])])));
      const gesagt = op('Where', [op('Equal', [teil, 1]), wort, op('Add', [rahmen, ersteZeit])]);
      const vorbei = op('Less', [groesster(wechsel), op('Sub', [op('Add', [dran, 1]), teil])]);
      const text = op('Where', [vorbei, nummer('<|endoftext|>'), gesagt]);
      // Asked with the first token alone, it names the language.
      const zeichen = op('Where', [op('Equal', [zahl, 1]), nummer('<|de|>'), text]);
      const umfang = ersteZeit + RAHMEN + 1;
      const alle = tafel([...Array(umfang).keys()], [1, 1, umfang]);

      // Word times come from the attention: the token read last looks at the frames of its own change.
      const zuletzt = op('Sub', [zahl, 4]);
      const blick = op('Add', [gleich(wechsel, wechselVor(zuletzt)), op('Mul', [zuletzt, 0.001])]);
      return {
        logits: op('Mul', [gleich(alle, zeichen), 100]),
        'present.0.decoder.key': gelesen,
        'cross_attentions.0': op('Add', [op('Mul', [ids, 0]), blick]),
      };
    },
  );
}

/**
 * A recogniser of a few KB that knows these words. A word brings its punctuation along. With a `muehe` of 20 it computes
 * as long as a small real model.
 */
export function hoermodell(worte: readonly string[], muehe = 0): Modelldateien {
  const nummer = (zeichen: string) => worte.length + ZEICHEN.indexOf(zeichen);
  const enden = {
    eos_token_id: nummer('<|endoftext|>'),
    decoder_start_token_id: nummer('<|startoftranscript|>'),
  };
  const vokabeln = [...worte.map((wort) => ` ${wort}`), ...ZEICHEN];
  return {
    'config.json': {
      ...enden,
      model_type: 'whisper',
      is_encoder_decoder: true,
      max_source_positions: RAHMEN,
      median_filter_width: 1,
      decoder_layers: 1,
    },
    'generation_config.json': {
      ...enden,
      is_multilingual: true,
      lang_to_id: { '<|en|>': nummer('<|en|>'), '<|de|>': nummer('<|de|>') },
      task_to_id: { transcribe: nummer('<|transcribe|>') },
      no_timestamps_token_id: nummer('<|notimestamps|>'),
      alignment_heads: [[0, 0]],
      max_length: 448,
    },
    'preprocessor_config.json': {
      processor_class: 'WhisperProcessor',
      feature_extractor_type: 'WhisperFeatureExtractor',
      feature_size: 80,
      sampling_rate: 16000,
      hop_length: 160,
      n_fft: 400,
      chunk_length: 30,
      n_samples: 480000,
      nb_max_frames: 2 * RAHMEN,
    },
    'tokenizer.json': {
      added_tokens: ZEICHEN.map((zeichen) => sonderzeichen(zeichen, nummer(zeichen))),
      normalizer: null,
      pre_tokenizer: null,
      post_processor: null,
      decoder: { type: 'Fuse' },
      model: {
        type: 'WordPiece',
        unk_token: '<|endoftext|>',
        vocab: Object.fromEntries(vokabeln.map((vokabel, id) => [vokabel, id])),
      },
    },
    'tokenizer_config.json': { tokenizer_class: 'WhisperTokenizer', eos_token: '<|endoftext|>' },
    'onnx/encoder_model_quantized.onnx': kodierer(muehe),
    'onnx/decoder_model_merged_quantized.onnx': dekodierer(worte.length, nummer),
  };
}
