import { type Modelldateien, sonderzeichen } from './ablegen.ts';
import { onnx } from './onnx.ts';

const SONDER = ['[pad]', '[end]', '[other]'];
const ENDE = 1;

/**
 * A language model of a few KB that passes through the real library: a table from each word to the next one, where
 * '' stands for every other word, or for the end. Of a chat it reads the first quoted word of the last message.
 */
export function sprachmodell(folge: Record<string, string>): Modelldateien {
  const worte = [...new Set([...Object.keys(folge), ...Object.values(folge)])].filter(Boolean);
  const alle = [...SONDER, ...worte];
  const nummer = (wort = '') => (wort ? alle.indexOf(wort) : ENDE);
  const zeilen = ['[pad]', '[end]', '', ...worte].map((wort) =>
    alle.map((_, n) => (n === nummer(folge[wort]) ? 10 : 0)),
  );
  const text = ['int64', ['batch', 'length']] as ['int64', string[]];
  return {
    'config.json': { model_type: 'qwen2' },
    'generation_config.json': { eos_token_id: ENDE },
    'tokenizer.json': {
      added_tokens: SONDER.slice(0, 2).map(sonderzeichen),
      normalizer: { type: 'Lowercase' },
      pre_tokenizer: { type: 'Whitespace' },
      post_processor: null,
      decoder: { type: 'Fuse' },
      model: {
        type: 'WordPiece',
        unk_token: '[other]',
        vocab: Object.fromEntries(alle.map((wort, id) => [wort, id])),
      },
    },
    'tokenizer_config.json': {
      tokenizer_class: 'PreTrainedTokenizer',
      pad_token: '[pad]',
      eos_token: '[end]',
      unk_token: '[other]',
      model_max_length: 4096,
      chat_template: `{{ messages[-1].content.split('"')[1].split(' ')[0] }}`,
    },
    'onnx/model_q4.onnx': onnx({ input_ids: text, attention_mask: text }, (knoten, tafel) => ({
      logits: knoten('Gather', [tafel(zeilen, [alle.length, alle.length]), 'input_ids']),
    })),
  };
}
