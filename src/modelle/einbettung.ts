import type { Fortschritt, Wunsch } from '../lib/arbeit.ts';
import { fehlerworte } from '../lib/fehlerworte.ts';
import type { Modellkennung } from '../lib/modellbestand/dateien.ts';
import type { Werk } from '../lib/rechnen/tabelle.ts';
import { rechnenLassen } from './rechnenlassen.ts';

/** What turns sentences into vectors, as the model hub names it. */
export const SATZ_MODELL = 'Xenova/multilingual-e5-small' satisfies Modellkennung;
/** Sentences that are handed over at once, so that no answer is long enough to hold the window up. */
const JE_LAUF = 16;

/** What this window knows of the model, which lives in the compute page. */
const stand = { werk: null as Werk | null, gescheitert: false, grund: '' };

/** A model run has worked, and nobody has closed the model since. */
export const einbettungenDa = (): boolean => stand.werk !== null;
/** A load or a run has failed once. */
export const einbettungenGescheitert = (): boolean => stand.gescheitert;
/** Why the last one failed. */
export const einbettungenGrund = (): string => stand.grund;
export const satzwerk = (): Werk => stand.werk ?? 'wasm';

/** Gives back the model's memory. The next call loads it again. */
export async function satzmodellSchliessen(): Promise<void> {
  stand.werk = null;
  await rechnenLassen('satzmodellSchliessen', {}).catch(() => {});
}

/**
 * What sentences mean, as vectors of length 1: the closer two are, the more alike is what they say. Null when that
 * can't be had; whoever compares then does without. Fails only with the caller's own cancel.
 */
export async function satzEinbettungen(
  texte: readonly string[],
  { signal, melden }: Wunsch = {},
): Promise<Float32Array[] | null> {
  const vektoren: Float32Array[] = [];
  let bisher = 0;
  const sagen = ({ text, prozent }: Fortschritt) => {
    bisher = Math.max(bisher, prozent);
    melden?.({ text, prozent: bisher });
  };
  try {
    while (vektoren.length < texte.length) {
      const lauf = texte.slice(vektoren.length, vektoren.length + JE_LAUF);
      const antwort = await rechnenLassen('einbettung', { texte: lauf }, { signal, melden: sagen });
      stand.werk = antwort.werk;
      vektoren.push(...antwort.vektoren.map((vektor) => Float32Array.from(vektor)));
      sagen({
        text: `Sätze werden eingeordnet… ${vektoren.length} von ${texte.length}`,
        prozent: 42 + (30 * vektoren.length) / texte.length,
      });
    }
    return vektoren;
  } catch (fehler) {
    if (signal?.aborted) throw fehler;
    stand.gescheitert = true;
    stand.grund = fehlerworte(fehler);
    return null;
  }
}
