import type { Bildfrageweg } from '../projekt/plantypen.ts';

/** Turns spoken German sentences into English captions, which the picture model understands. */

const BILDFRAGE_WOERTER = 14;

export const BILDUNTERSCHRIFT_ANWEISUNG =
  'You turn a German sentence from a product video into a short English image caption describing what would be SEEN. Answer with the caption only, no quotes, at most 12 words. If nothing visual is described, answer: none.';

export const bildunterschriftSchema = {
  type: 'object',
  properties: { caption: { type: 'string' } },
  required: ['caption'],
  additionalProperties: false,
};

/** Gives the English caption of a sentence; empty when there is none. */
export type Uebersetzer = (satz: string) => Promise<string>;

export interface Bildfrage {
  satz: string;
  /** Empty for a sentence that shows nothing. */
  frage: string;
  weg: Bildfrageweg;
}

const ersteWorte = (text: string) => text.trim().split(/\s+/).slice(0, BILDFRAGE_WOERTER).join(' ');

/** A sentence with a thing in it, which German writes with a capital. */
function lohntBildfrage(satz: string): boolean {
  const worte = satz
    .replace(/[^\p{L}\p{N}\s-]/gu, ' ')
    .split(/\s+/)
    .filter(Boolean);
  return satz.split(/\s+/).length >= 3 && worte.slice(1).some((wort) => /^\p{Lu}/u.test(wort));
}

const VORREDE =
  /^(?:(?:sure|certainly|of course|okay|ok)\s*[:,!.-]?\s*|(?:here['’]?s|here is|(?:the )?caption(?: is)?)\s*[:,-]?\s*|["'`“”„\s]+)/i;

/** The caption in a model's answer; empty when it has none. */
export function bildunterschriftSaeubern(antwort: string): string {
  let text = antwort.trim();
  for (let i = 0; i < 4; i++) text = text.replace(VORREDE, '');
  text = text.replace(/^["'`“”„\s]+|(?<!["'`“”„\s.!])["'`“”„\s.!]+$/g, '');
  return /^(?:none|nichts|n\/a)$/i.test(text) ? '' : ersteWorte(text);
}

/** The questions of all sentences. `bekannt` keeps the translations of a run. */
export async function saetzeZuBildfragen(
  saetze: readonly string[],
  uebersetzen: Uebersetzer | null,
  bekannt: Map<string, string> = new Map(),
): Promise<Bildfrage[]> {
  const fragen: Bildfrage[] = [];
  for (const roh of saetze) {
    const satz = roh.trim();
    if (!lohntBildfrage(satz)) {
      fragen.push({ satz, frage: '', weg: 'leer' });
      continue;
    }
    if (!bekannt.has(satz)) {
      const antwort = await uebersetzen?.(satz).catch(() => '');
      bekannt.set(satz, bildunterschriftSaeubern(antwort ?? ''));
    }
    const uebersetzt = bekannt.get(satz);
    fragen.push({
      satz,
      frage: uebersetzt || ersteWorte(satz),
      weg: uebersetzt ? 'uebersetzt' : 'deutsch',
    });
  }
  return fragen;
}
