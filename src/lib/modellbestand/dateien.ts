import type { Werk } from '../rechnen/tabelle.ts';

/** Precisions of weights, and how the names of their files end. */
const ENDUNGEN = { fp32: '', fp16: '_fp16', q8: '_quantized', q4: '_q4' } as const;

interface Bestandteile {
  /** What describes the model. */
  angaben: readonly string[];
  /** The precision in which each part of it computes, by what computes; nothing where it never does. */
  gewichte: Readonly<Record<Werk, Readonly<Record<string, keyof typeof ENDUNGEN>>>>;
}

const TEXTMODELL = ['config.json', 'tokenizer.json', 'tokenizer_config.json'] as const;
const SPRACHERKENNUNG = {
  angaben: [...TEXTMODELL, 'generation_config.json', 'preprocessor_config.json'],
  gewichte: {
    wasm: { encoder_model: 'q8', decoder_model_merged: 'q8' },
    webgpu: { encoder_model: 'fp16', decoder_model_merged: 'q4' },
  },
} as const;
const KLEIN = { wasm: { model: 'q8' }, webgpu: { model: 'fp16' } } as const;

/** Every model that the program uses, by its id on the model hub, with what must lie in the model folder. */
export const DATEIEN = {
  'Xenova/multilingual-e5-small': { angaben: TEXTMODELL, gewichte: KLEIN },
  'Xenova/clip-vit-base-patch32': {
    angaben: [...TEXTMODELL, 'preprocessor_config.json'],
    gewichte: KLEIN,
  },
  'onnx-community/whisper-base_timestamped': SPRACHERKENNUNG,
  'onnx-community/whisper-base': SPRACHERKENNUNG,
  'onnx-community/whisper-small': SPRACHERKENNUNG,
  'Xenova/modnet': {
    angaben: ['config.json'],
    gewichte: { wasm: { model: 'fp32' }, webgpu: { model: 'fp16' } },
  },
  'briaai/RMBG-1.4': { angaben: ['config.json'], gewichte: KLEIN },
  'onnx-community/Qwen2.5-1.5B-Instruct': {
    angaben: [...TEXTMODELL, 'generation_config.json'],
    gewichte: { wasm: { model: 'q4' }, webgpu: {} },
  },
} as const satisfies Record<string, Bestandteile>;

/** A model's id on the hub, "maker/model"; its folder in the model folder has the same name. */
export type Modellkennung = keyof typeof DATEIEN;

export const istModell = (id: string): id is Modellkennung => Object.hasOwn(DATEIEN, id);

/**
 * The files that a model needs to compute, exactly those that the model library asks for. The processor's weights are
 * always among them, since it takes over when the graphics card fails.
 */
export function dateienFuer(modell: Modellkennung, werk: Werk): string[] {
  const { angaben, gewichte }: Bestandteile = DATEIEN[modell];
  const teile = [gewichte.wasm, werk === 'webgpu' ? gewichte.webgpu : {}].flatMap(Object.entries);
  const namen = teile.map(
    ([teil, genauigkeit]: [string, keyof typeof ENDUNGEN]) => `onnx/${teil}${ENDUNGEN[genauigkeit]}.onnx`,
  );
  return [...angaben, ...namen];
}

/** Models whose makers forbid commercial use. They are fetched only after the user has read that. */
export const NICHT_GEWERBLICH: ReadonlySet<string> = new Set<Modellkennung>(['briaai/RMBG-1.4']);
