import { felderSetzen } from '../../../lib/projekt/felder.ts';
import { STANDARD_TEXTSTIL } from '../../../lib/projekt/standard.ts';
import type { TextStil } from '../../../lib/projekt/stile.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { type TextstilVoll, textStilNormal } from '../../../lib/text/stil.ts';
import { editorStore } from '../../store/store.ts';

/** What a new title has; a double click brings it back. */
export const NEUER_STIL: TextstilVoll = textStilNormal(STANDARD_TEXTSTIL);

/** Writes fields of a title's style; one given as undefined is taken out. */
export function stilSetzen({ id, text }: Clip, felder: Partial<TextStil>): void {
  const neu = { content: '', ...text };
  felderSetzen(neu, felder);
  editorStore.getState().patchClip(id, { text: neu });
}
