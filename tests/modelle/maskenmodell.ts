import type { Modelldateien } from './ablegen.ts';
import { onnx } from './onnx.ts';

/** A model for masks: the subject is what differs from the mean colour more than the average pixel does. */
export function maskenmodell(art: string): Modelldateien {
  const gewichte = onnx({ input: ['float32', ['bilder', 3, 'hoehe', 'breite']] }, (knoten) => {
    const mittel = knoten('ReduceMean', ['input'], { axes: [2, 3] });
    const abstand = knoten('ReduceMean', [knoten('Abs', [knoten('Sub', ['input', mittel])])], { axes: [1] });
    const ueblich = knoten('ReduceMean', [abstand], { axes: [2, 3] });
    return { output: knoten('Cast', [knoten('Greater', [abstand, ueblich])], { to: 1 }) };
  });
  return {
    'config.json': { model_type: art },
    'onnx/model.onnx': gewichte,
    'onnx/model_quantized.onnx': gewichte,
  };
}
