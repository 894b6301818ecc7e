import type { TextStil } from '../projekt/stile.ts';
import type { Sekunden } from '../sekunden.ts';

/** Seconds for which the last word stays highlighted after it was spoken. */
const NACHHALL = 0.25;

/** Whether the spoken words of a title are the ones that it shows. */
export function hervorBrauchbar({ worte, content }: Partial<TextStil>): boolean {
  return Boolean(worte?.length) && worte!.length === (content?.match(/\S+/g) ?? []).length;
}

/** Index of the word that is spoken at a clip time; in a gap the one before it, −1 for none. */
export function hervorIndex({ worte = [] }: Partial<TextStil>, zeit: Sekunden<'clip'>): number {
  const gesprochen = worte.findIndex((wort) => wort.von <= zeit && zeit < wort.bis);
  if (gesprochen >= 0) return gesprochen;
  const letztes = worte.findLastIndex((wort) => wort.von <= zeit);
  const klingtNach = letztes < worte.length - 1 || zeit < (worte[letztes]?.bis ?? 0) + NACHHALL;
  return klingtNach ? letztes : -1;
}
