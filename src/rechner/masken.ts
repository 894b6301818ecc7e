/*
 * Computes an alpha mask for a picture with one of two models, picked by the method. Loading ahead
 * and computing both go through mitModell, so the first picture finds a model that was loaded
 * ahead. Each model has a task of its own, so loading one doesn't push out the other.
 */
import type { PreTrainedModel, Tensor } from '@huggingface/transformers';
import type { Arbeit } from '../lib/arbeit.ts';
import { bildZuTensor, MODELLBILDER, type Modellverfahren } from '../lib/freistellen/modellbild.ts';
import type { Maskenauftrag, Rechenwert } from '../lib/rechnen/tabelle.ts';
import { type Modell, mitModell } from './lader.ts';

/**
 * Loading ends at 24 percent, just below the 25 reported once the model is ready.
 */
const GEMEINSAM = { name: 'Modell', vorher: 'Modell wird vorbereitet…', ladeweg: [4, 24] } as const;

const MODELLE: Readonly<Record<Modellverfahren, Modell<PreTrainedModel>>> = {
  person: {
    ...GEMEINSAM,
    id: 'Xenova/modnet',
    aufgabe: 'person',
    laden: ({ AutoModel }, id, angaben) => AutoModel.from_pretrained(id, angaben),
  },
  objekt: {
    ...GEMEINSAM,
    id: 'briaai/RMBG-1.4',
    aufgabe: 'objekt',
    // Its own record names a kind that the library doesn't know.
    laden: ({ AutoModel, PretrainedConfig }, id, angaben) =>
      AutoModel.from_pretrained(id, { ...angaben, config: new PretrainedConfig({ model_type: 'custom' }) }),
  },
};

/** Loads a model ahead of the first picture. */
export const maskenmodellLaden = (verfahren: Modellverfahren, hilfe: Arbeit): Promise<void> =>
  mitModell(MODELLE[verfahren], hilfe, async () => hilfe.melden({ text: 'Modell bereit.', prozent: 25 }));

/** Finds the subject of a picture. */
export const maskeRechnen = (
  { verfahren, pixel, breite, hoehe }: Maskenauftrag,
  hilfe: Arbeit,
): Promise<Rechenwert<'maske'>> =>
  mitModell(MODELLE[verfahren], hilfe, async (modell, { Tensor }) => {
    const { hub, deckung } = MODELLBILDER[verfahren];
    const werte = bildZuTensor(new Uint8ClampedArray(pixel), hub);
    // One picture, three channels, rows before columns: the values must number 3 × hoehe × breite.
    const input = new Tensor('float32', werte, [1, 3, hoehe, breite]);
    const antwort = (await modell({ input })) as Record<string, Tensor>;
    const { dims, data } = (antwort.output ?? Object.values(antwort)[0]!).to('float32');
    // The mask's size comes from the model's answer, whose last two dimensions are height and
    // width; leading ones are ignored.
    const [h, b] = dims.slice(-2) as [number, number];
    return { breite: b, hoehe: h, alpha: deckung(data as Float32Array).buffer };
  });
