import type { Modelldateien } from './ablegen.ts';
import { onnx } from './onnx.ts';
import { TEXTEINGANG, wortnummern, worttafel } from './worttafel.ts';

/** Sentence vectors: the words of one subject share a direction; all others share a weak one, as strong as `rest`. */
export function satzmodell(themen: readonly (readonly string[])[], rest = 0.1): Modelldateien {
  const alle = wortnummern(themen.flat());
  const werte = alle.map((wort) => {
    const richtung = themen.map((thema) => Number(thema.includes(wort)));
    return [...richtung, richtung.includes(1) ? 0 : rest];
  });
  return {
    ...worttafel(themen.flat()),
    'config.json': { model_type: 'bert' },
    'onnx/model_quantized.onnx': onnx(TEXTEINGANG, (knoten, tafel) => ({
      last_hidden_state: knoten('Gather', [tafel(werte, [alle.length, themen.length + 1]), 'input_ids']),
    })),
  };
}
