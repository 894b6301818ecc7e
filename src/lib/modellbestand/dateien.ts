const SPRACHERKENNUNG = [
  'config.json',
  'generation_config.json',
  'preprocessor_config.json',
  'tokenizer.json',
  'tokenizer_config.json',
  'onnx/encoder_model_quantized.onnx',
  'onnx/decoder_model_merged_quantized.onnx',
] as const;

/**
 * Every model that the program uses, by its id on the model hub, with the files that must lie in the model folder:
 * exactly what the model library asks for when it computes on the processor.
 */
export const DATEIEN = {
  'Xenova/multilingual-e5-small': [
    'config.json',
    'tokenizer.json',
    'tokenizer_config.json',
    'onnx/model_quantized.onnx',
  ],
  'Xenova/clip-vit-base-patch32': [
    'config.json',
    'tokenizer.json',
    'tokenizer_config.json',
    'preprocessor_config.json',
    'onnx/model_quantized.onnx',
  ],
  'onnx-community/whisper-base_timestamped': SPRACHERKENNUNG,
  'onnx-community/whisper-base': SPRACHERKENNUNG,
  'onnx-community/whisper-small': SPRACHERKENNUNG,
  'Xenova/modnet': ['config.json', 'onnx/model.onnx'],
  'briaai/RMBG-1.4': ['config.json', 'onnx/model_quantized.onnx'],
  'onnx-community/Qwen2.5-1.5B-Instruct': [
    'config.json',
    'generation_config.json',
    'tokenizer.json',
    'tokenizer_config.json',
    'onnx/model_q4.onnx',
  ],
} as const satisfies Record<string, readonly string[]>;

/** A model's id on the hub, "maker/model"; its folder in the model folder has the same name. */
export type Modellkennung = keyof typeof DATEIEN;

export const istModell = (id: string): id is Modellkennung => Object.hasOwn(DATEIEN, id);

/** Models whose makers forbid commercial use. They are fetched only after the user has read that. */
export const NICHT_GEWERBLICH: ReadonlySet<string> = new Set<Modellkennung>(['briaai/RMBG-1.4']);
