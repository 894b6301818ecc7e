import type { RawImage, ZeroShotImageClassificationPipeline } from '@huggingface/transformers';
import type { Arbeit } from '../lib/arbeit.ts';
import type { Bildnoten } from '../lib/rechnen/tabelle.ts';
import { BILD_MODELL } from '../modelle/bildinhalt.ts';
import { bildnotenGemerkt, bildnotenMerken, bildSchluessel } from './bildspeicher.ts';
import { type Modell, type Modellhilfe, mitModell, zahlenPruefen } from './lader.ts';

const BILDMODELL: Modell<ZeroShotImageClassificationPipeline> = {
  id: BILD_MODELL,
  aufgabe: 'bilder',
  name: 'Bildmodell',
  vorher: 'Bildmodell wird vorbereitet…',
  ladeweg: [2, 42],
  laden: (laufzeit, id, angaben) => laufzeit.pipeline('zero-shot-image-classification', id, angaben),
};

/** A row of scores for each picture. One that was seen with the same questions before costs nothing. */
export async function bildInhaltJeBildLokal(
  bilder: readonly string[],
  fragen: readonly string[],
  hilfe: Arbeit,
): Promise<Bildnoten[]> {
  if (fragen.length === 0) return [];
  const schluessel = bilder.map((bild) => bildSchluessel(bild, fragen));
  const reihen = schluessel.map(bildnotenGemerkt);
  const fehlend = reihen.flatMap((reihe, i) => (reihe ? [] : [i]));
  for (const [t, i] of fehlend.entries()) {
    const prozent = 45 + (50 * t) / fehlend.length;
    hilfe.signal.throwIfAborted();
    hilfe.melden({ text: `Bild ${t + 1} von ${fehlend.length} wird angesehen…`, prozent });
    // Another job, or this one, may have seen the same picture meanwhile.
    const noten =
      bildnotenGemerkt(schluessel[i]!) ?? (await bewerten(bilder[i]!, fragen, { ...hilfe, prozent }));
    bildnotenMerken(schluessel[i]!, noten);
    reihen[i] = noten;
  }
  return reihen as Bildnoten[];
}

/** The best score of each question over all pictures. */
export async function bildInhaltLokal(
  bilder: readonly string[],
  fragen: readonly string[],
  hilfe: Arbeit,
): Promise<Bildnoten> {
  const reihen = await bildInhaltJeBildLokal(bilder, fragen, hilfe);
  return reihen.length === 0 ? [] : fragen.map((_, f) => Math.max(...reihen.map((reihe) => reihe[f]!)));
}

async function bewerten(bild: string, fragen: readonly string[], hilfe: Modellhilfe): Promise<Bildnoten> {
  const gelesen = await lesen(bild);
  const antwort = await mitModell(BILDMODELL, hilfe, async (pruefer) => {
    const noten = await pruefer(gelesen, [...fragen]);
    zahlenPruefen(noten.map(({ score }) => score));
    return noten;
  });
  // The answer is sorted by score.
  const noten = new Map(antwort.map(({ label, score }) => [label, score]));
  return fragen.map((frage, f) => (fragen.indexOf(frage) === f ? (noten.get(frage) ?? 0) : 0));
}

/** Away from the model, whose failures are put down to the graphics card first. */
async function lesen(bild: string): Promise<RawImage> {
  const { RawImage } = await import('./laufzeit.ts');
  return RawImage.read(bild).catch((grund) => {
    throw new Error('Ein Bild ließ sich nicht lesen.', { cause: grund });
  });
}
