/*
 * Builds a tiny CLIP-style model in memory: the text side adds up the colours of its words, the
 * image side averages the pixels, and a dot product scores each picture against each text.
 */
import type { Modelldateien } from './ablegen.ts';
import { onnx } from './onnx.ts';
import { TEXTEINGANG, wortnummern, worttafel } from './worttafel.ts';

/** Scores of pictures: words have a colour (red, green, blue from -1 to 1), and a picture fits those of its own. */
export function bildmodell(farben: Record<string, readonly [number, number, number]>): Modelldateien {
  const alle = wortnummern(Object.keys(farben));
  return {
    ...worttafel(Object.keys(farben)),
    'config.json': { model_type: 'clip' },
    'preprocessor_config.json': {
      image_processor_type: 'CLIPImageProcessor',
      do_resize: true,
      size: { width: 32, height: 32 },
      do_rescale: true,
      do_normalize: true,
      image_mean: [0.5, 0.5, 0.5],
      image_std: [0.5, 0.5, 0.5],
    },
    'onnx/model_quantized.onnx': onnx(
      { ...TEXTEINGANG, pixel_values: ['float32', ['images', 3, 'height', 'width']] },
      (op, tafel) => {
        // Rows follow the token numbers, as `Gather` looks them up by `input_ids`. Tokens without
        // a colour get zeros and add nothing.
        const werte = alle.map((wort) => farben[wort] ?? [0, 0, 0]);
        const worte = op('Gather', [tafel(werte, [alle.length, 3]), 'input_ids']);
        const gefragt = op('ReduceSum', [worte, tafel([1], [1], 'int64')], { keepdims: 0 });
        const gesehen = op('ReduceMean', ['pixel_values'], { axes: [2, 3], keepdims: 0 });
        // A pure red picture averages to (1, -1, -1) after normalizing; against a word of that
        // same colour it gives 3, and 15 after the factor.
        const treffer = op('MatMul', [gesehen, op('Transpose', [gefragt], { perm: [1, 0] })]);
        return { logits_per_image: op('Mul', [treffer, 5]) };
      },
    ),
  };
}
