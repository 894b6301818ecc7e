import { type Modelldateien, sonderzeichen } from './ablegen.ts';

const SONDER = ['[pad]', '[end]', '[other]'];
/** The token that ends a text. */
export const ENDE = 1;

/** The numbers of a model's words; all others are "[other]". */
export const wortnummern = (worte: readonly string[]): string[] => [...SONDER, ...worte];

/** A tokenizer that knows these lower-case words. */
export const worttafel = (worte: readonly string[], mehr: object = {}): Modelldateien => ({
  'tokenizer.json': {
    added_tokens: SONDER.slice(0, 2).map(sonderzeichen),
    normalizer: { type: 'Lowercase' },
    pre_tokenizer: { type: 'Whitespace' },
    post_processor: null,
    decoder: { type: 'Fuse' },
    model: {
      type: 'WordPiece',
      unk_token: '[other]',
      vocab: Object.fromEntries(wortnummern(worte).map((wort, id) => [wort, id])),
    },
  },
  'tokenizer_config.json': {
    tokenizer_class: 'PreTrainedTokenizer',
    pad_token: '[pad]',
    eos_token: '[end]',
    unk_token: '[other]',
    model_max_length: 4096,
    ...mehr,
  },
});

/** The inputs of every model that reads text. */
export const TEXTEINGANG = {
  input_ids: ['int64', ['batch', 'length']],
  attention_mask: ['int64', ['batch', 'length']],
} satisfies Parameters<typeof import('./onnx.ts').onnx>[0];
