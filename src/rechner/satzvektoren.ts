import type { FeatureExtractionPipeline } from '@huggingface/transformers';
import type { Arbeit } from '../lib/arbeit.ts';
import type { Rechenwert } from '../lib/rechnen/tabelle.ts';
import { SATZ_MODELL } from '../modelle/einbettung.ts';
import { geladenAuf, type Modell, mitModell, modellFreigeben, zahlenPruefen } from './lader.ts';

const SATZMODELL: Modell<FeatureExtractionPipeline> = {
  id: SATZ_MODELL,
  aufgabe: 'vektoren',
  name: 'Sprachmodell',
  vorher: 'Sprachmodell für die Inhaltsanalyse wird vorbereitet…',
  ladeweg: [2, 42],
  laden: (laufzeit, id, angaben) => laufzeit.pipeline('feature-extraction', id, angaben),
};

/** One run of the model: a vector of length 1 for each text, and what computed it. */
export async function satzvektorenRechnen(
  texte: readonly string[],
  hilfe: Arbeit,
): Promise<Rechenwert<'einbettung'>> {
  // The model was trained with this word before everything that is compared.
  const passagen = texte.map((text) => `passage: ${text}`);
  const vektoren = await mitModell(SATZMODELL, hilfe, async (einbetter) => {
    const antwort: number[][] = (await einbetter(passagen, { pooling: 'mean', normalize: true })).tolist();
    antwort.forEach(zahlenPruefen);
    return antwort;
  });
  return { vektoren, werk: geladenAuf(SATZMODELL.aufgabe) ?? 'wasm' };
}

export const satzvektorenFreigeben = (): Promise<void> => modellFreigeben(SATZMODELL.aufgabe);
