import type { TextStil } from '../projekt/stile.ts';
import { vorlageNach } from './tabelle.ts';
import { TITEL_STILE } from './titelstile.ts';
import { type Textvorlage, vorlageStil } from './vorlage.ts';

/** The look of a title that a dragged tile names: a ready-made template, one of the user's, or an older style. */
export function kachelStil(
  id: string,
  eigene: readonly Textvorlage[],
  { width, height }: { width: number; height: number },
): Partial<TextStil> | undefined {
  const vorlage = vorlageNach(id) ?? eigene.find((eine) => eine.id === id);
  return vorlage ? vorlageStil(vorlage, width, height) : TITEL_STILE.find((stil) => stil.id === id)?.stil;
}
