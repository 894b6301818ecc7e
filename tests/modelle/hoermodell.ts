import { type Modelldateien, sonderzeichen } from './ablegen.ts';
import { onnx } from './onnx.ts';

// Speech recognition for a language of tones: every sound between two silences is a word, and its two pitches say which
// one. So a test knows the right words from the sound that it makes. It answers as a real model does: in sentences that
// lie against each other, with words that last until the next one begins, somewhere in the pause between them.

const RAHMEN = 1500; // of 20 ms
/** Bands of the recogniser's own filters; a word has one pitch in their lower half and one in their upper half. */
const BAENDER = 80;
const HOEHEN = 12;
/** So much of a pause counts as the end of the word before it; the rest as the beginning of the next one. */
const PAUSE_DAVOR = 0.7;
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

/** The pitch in hertz in the middle of a band. */
function tonhoehe(band: number): number {
  const mel = 0.5586 * (band + 1);
  return mel < 15 ? (mel * 200) / 3 : 1000 * Math.exp((mel - 15) * 0.06875);
}

type Gesprochenes = readonly [wort: string, von: number, bis: number];

/**
 * An ffmpeg input that speaks: words of `worte` (up to 144), one after another, each with its start and end in seconds.
 */
export function sprechen(
  worte: readonly string[],
  gesprochen: readonly Gesprochenes[],
  sekunden: number,
): string[] {
  // Halved again and again, so that ffmpeg computes one word at a time, however many there are.
  const klang = (reihe: readonly Gesprochenes[]): string => {
    const [erstes] = reihe;
    if (!erstes) return '0';
    const [wort, von, bis] = erstes;
    if (reihe.length > 1) {
      const mitte = reihe.length >> 1;
      return `if(lt(t,${reihe[mitte]![1]}),${klang(reihe.slice(0, mitte))},${klang(reihe.slice(mitte))})`;
    }
    const n = worte.indexOf(wort);
    const baender = [4 + 3 * (n % HOEHEN), BAENDER / 2 + 4 + 3 * Math.floor(n / HOEHEN)];
    const toene = baender.map((band) => `sin(2*PI*${tonhoehe(band).toFixed(1)}*t)`).join('+');
    return `if(between(t,${von},${bis}),0.1*(${toene}),0)`;
  };
  return ['-f', 'lavfi', '-i', `aevalsrc='${klang(gesprochen)}':s=48000:d=${sekunden}`];
}

const kodierer = (muehe: number) =>
  onnx({ input_features: ['float32', ['batch', BAENDER, 2 * RAHMEN]] }, (op, tafel) => {
    const paare = op('Reshape', ['input_features', tafel([0, BAENDER, RAHMEN, 2], [4], 'int64')]);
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

function dekodierer(worte: readonly string[], nummer: (zeichen: string) => number): Buffer {
  const ersteZeit = nummer('<|notimestamps|>') + 1;
  const cache = 'past_key_values.0.decoder.key';
  return onnx(
    {
      input_ids: ['int64', ['batch', 'length']],
      encoder_hidden_states: ['float32', ['batch', RAHMEN, BAENDER]],
      [cache]: ['float32', ['batch', 1, 'past', 1]],
    },
    (op, tafel) => {
      const reell = (von: string) => op('Cast', [von], { to: 1 });
      const ganz = (von: string) => op('Cast', [von], { to: 7 });
      const gleich = (a: string | number, b: string | number) => reell(op('Equal', [a, b]));
      const kleiner = (a: string | number, b: string | number) => reell(op('Less', [a, b]));
      const wenn = (was: string, dann: string | number, sonst: string | number) =>
        op('Where', [op('Greater', [was, 0.5]), dann, sonst]);
      const summe = (von: string) => op('ReduceSum', [von], { keepdims: 0 });
      const groesster = (von: string) => op('ReduceMax', [von], { keepdims: 0 });
      const ausschnitt = (von: string, ab: number, bis: number, achse: number) =>
        op('Slice', [von, ...[ab, bis, achse].map((zahl) => tafel([zahl], [1], 'int64'))]);

      // How often sound and silence have changed by each frame: 1 in the first word, 2 after it, 3 in the second word.
      const pegel = op('ReduceMax', ['encoder_hidden_states'], { axes: [0, 2], keepdims: 0 });
      const grenze = op('Max', [op('Sub', [groesster(pegel), 0.5]), 0.5]); // 20 dB below the loudest frame
      const ton = reell(op('Greater', [pegel, grenze]));
      const vorher = op('Pad', [ton, tafel([1, -1], [2], 'int64')]);
      const wechsel = op('CumSum', [op('Abs', [op('Sub', [ton, vorher])]), tafel(0, [], 'int64')]);
      const gesagte = op('Floor', [op('Div', [op('Add', [groesster(wechsel), 1]), 2])]);

      /** Which of the twelve pitches of a half a word has. */
      const hoehe = (ab: number, hier: string) => {
        const haelfte = ausschnitt('encoder_hidden_states', ab, ab + BAENDER / 2, 2);
        const band = reell(op('ArgMax', [haelfte], { axis: 2, keepdims: 0 }));
        const mittel = op('Div', [summe(op('Mul', [band, hier])), op('Max', [summe(hier), 1])]);
        return op('Clip', [op('Floor', [op('Div', [op('Sub', [mittel, 2.5]), 3])]), 0, HOEHEN - 1]);
      };
      /** The word with this number. */
      const wortNr = (nr: string) => {
        const hier = gleich(wechsel, op('Add', [op('Mul', [nr, 2]), 1]));
        const wort = op('Add', [hoehe(0, hier), op('Mul', [hoehe(BAENDER / 2, hier), HOEHEN])]);
        return op('Min', [wort, worte.length - 1]);
      };
      /** The frame at which it seems to begin, within the pause before it. */
      const anfang = (nr: string) => {
        const pause = op('Mul', [nr, 2]);
        const davor = op('Mul', [summe(gleich(wechsel, pause)), PAUSE_DAVOR]);
        return op('Floor', [op('Add', [summe(kleiner(wechsel, pause)), davor])]);
      };

      // The cache is what was read: the prompt's three tokens, then for each sentence its start, its words and its end.
      const ids = op('Unsqueeze', [reell('input_ids'), tafel([1, 3], [2], 'int64')]);
      const gelesen = op('Concat', [cache, ids], { axis: 2 });
      const istWort = (zeichen: string) => kleiner(zeichen, worte.length);
      const letztes = summe(ausschnitt(gelesen, -1, RAHMEN, 2));
      // Before the first token there is none, which counts as no word.
      const davor = op('Sub', [
        summe(op('Sub', [ausschnitt(gelesen, -2, -1, 2), worte.length])),
        -worte.length,
      ]);
      const dran = summe(istWort(gelesen));
      const satzenden = tafel([...worte.map((wort) => Number(/[.!?]$/.test(wort))), 0], [worte.length + 1]);
      const amSatzende = op('Gather', [satzenden, ganz(op('Min', [letztes, worte.length]))]);

      const alleGesagt = reell(op('GreaterOrEqual', [dran, gesagte]));
      const zeit = op('Add', [anfang(dran), ersteZeit]);
      const nachWort = wenn(op('Max', [amSatzende, alleGesagt]), zeit, wortNr(dran));
      const istZeit = reell(op('GreaterOrEqual', [letztes, ersteZeit]));
      const nachAnfang = op('Mul', [istZeit, op('Sub', [1, istWort(davor)])]);
      const sonst = wenn(alleGesagt, nummer('<|endoftext|>'), wenn(nachAnfang, wortNr(dran), zeit));
      const text = wenn(istWort(letztes), nachWort, sonst);
      // Asked with the first token alone, it names the language.
      const zahl = reell(op('Gather', [op('Shape', [gelesen]), tafel(2, [], 'int64')]));
      const zeichen = op('Where', [op('Equal', [zahl, 1]), nummer('<|de|>'), text]);
      const umfang = ersteZeit + RAHMEN + 1;
      const alle = tafel([...Array(umfang).keys()], [1, 1, umfang]);

      // Word times come from the attention: a word that was read last looks at all frames until the next one begins.
      const rahmen = tafel([...Array(RAHMEN).keys()], [RAHMEN]);
      const abWort = op('Sub', [1, kleiner(rahmen, anfang(op('Sub', [dran, 1])))]);
      const eigene = op('Mul', [op('Mul', [abWort, kleiner(rahmen, anfang(dran))]), istWort(letztes)]);
      const blick = op('Add', [eigene, op('Mul', [zahl, 0.001])]);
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
      feature_size: BAENDER,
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
    'onnx/decoder_model_merged_quantized.onnx': dekodierer(worte, nummer),
  };
}
