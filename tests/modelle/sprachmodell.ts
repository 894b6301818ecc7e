import type { Modelldateien } from './ablegen.ts';
import { onnx } from './onnx.ts';
import { ENDE, TEXTEINGANG, wortnummern, worttafel } from './worttafel.ts';

/**
 * A language model of a few KB that passes through the real library: a table from each word to the next one, where
 * '' stands for every other word, or for the end. Of a chat it reads the first quoted word of the last message.
 */
export function sprachmodell(folge: Record<string, string>): Modelldateien {
  const worte = [...new Set([...Object.keys(folge), ...Object.values(folge)])].filter(Boolean);
  const alle = wortnummern(worte);
  const nummer = (wort = '') => (wort ? alle.indexOf(wort) : ENDE);
  const zeilen = ['[pad]', '[end]', '', ...worte].map((wort) =>
    alle.map((_, n) => (n === nummer(folge[wort]) ? 10 : 0)),
  );
  return {
    ...worttafel(worte, { chat_template: `{{ messages[-1].content.split('"')[1].split(' ')[0] }}` }),
    'config.json': { model_type: 'qwen2' },
    'generation_config.json': { eos_token_id: ENDE },
    'onnx/model_q4.onnx': onnx(TEXTEINGANG, (knoten, tafel) => ({
      logits: knoten('Gather', [tafel(zeilen, [alle.length, alle.length]), 'input_ids']),
    })),
  };
}
