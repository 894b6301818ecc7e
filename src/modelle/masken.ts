/*
 * Computes an alpha mask for the subject of an RGBA picture. The chosen procedure selects both the
 * model entry and the picture settings, `mitModell` supplies the loaded model together with the
 * `Tensor` class, and the pixels pass through the model as one float tensor before `deckung` turns
 * its raw output into alpha. A job without a picture stops after loading.
 */
import type { PreTrainedModel, Tensor } from '@huggingface/transformers';
import type { MaskenAlpha } from '../lib/freistellen/maske.ts';
import { bildZuTensor, MODELLBILDER, type Modellverfahren } from '../lib/freistellen/modellbild.ts';
import type { Rechenhilfe } from '../lib/rechenauftrag.ts';
import { type Modell, mitModell } from './lader.ts';

/** A picture (RGBA) in the size that `MODELLBILDER` names, and who shall look for its subject. */
export interface Maskenauftrag {
  verfahren: Modellverfahren;
  /** Without a picture the model only loads. */
  bild?: { pixel: ArrayBuffer; breite: number; hoehe: number };
}

const GEMEINSAM = { name: 'Modell', vorher: 'Modell wird vorbereitet…', ladeweg: [4, 24] } as const;

const MODELLE: Readonly<Record<Modellverfahren, Modell<PreTrainedModel>>> = {
  person: {
    ...GEMEINSAM,
    id: 'Xenova/modnet',
    aufgabe: 'person',
    genauigkeit: { webgpu: 'fp16', wasm: 'fp32' },
    laden: ({ AutoModel }, id, angaben) => AutoModel.from_pretrained(id, angaben),
  },
  objekt: {
    ...GEMEINSAM,
    id: 'briaai/RMBG-1.4',
    aufgabe: 'objekt',
    genauigkeit: { webgpu: 'fp16', wasm: 'q8' },
    // Its own record names a kind that the library doesn't know.
    laden: ({ AutoModel, PretrainedConfig }, id, angaben) =>
      AutoModel.from_pretrained(id, { ...angaben, config: new PretrainedConfig({ model_type: 'custom' }) }),
  },
};

/** Finds the subject of a picture. */
export const maskeRechnen = (
  { verfahren, bild }: Maskenauftrag,
  hilfe: Rechenhilfe,
): Promise<MaskenAlpha | null> =>
  mitModell(MODELLE[verfahren], hilfe, async (modell, { Tensor }) => {
    // Tested inside the callback, so the model is already loaded when null goes back.
    if (!bild) {
      hilfe.melde({ text: 'Modell bereit.', prozent: 25 });
      return null;
    }
    const { hub, deckung } = MODELLBILDER[verfahren];
    const werte = bildZuTensor(new Uint8ClampedArray(bild.pixel), hub);
    const input = new Tensor('float32', werte, [1, 3, bild.hoehe, bild.breite]);
    const antwort = (await modell({ input })) as Record<string, Tensor>;
    // Takes the output called `output`, or else the first one. Converting to float32 makes the
    // cast of `data` below hold, whatever number type the model answers in.
    const { dims, data } = (antwort.output ?? Object.values(antwort)[0]!).to('float32');
    // The mask's size comes from the answer, not from the picture: dims [1, 1, 512, 640] give
    // hoehe 512 and breite 640.
    const [hoehe, breite] = dims.slice(-2) as [number, number];
    return { breite, hoehe, alpha: deckung(data as Float32Array) };
  });
