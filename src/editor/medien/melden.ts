import { editorStore } from '../store/store.ts';

/** The last line that an import has written. */
let eigene = '';

/** Says in the status line how an import goes. */
export function importMelden(text: string): void {
  eigene = text;
  editorStore.getState().setStatus(text);
}

/**
 * Says what happens in the background. It only replaces such news: the answer to what the user has just done, and
 * word of files that couldn't be read, stay.
 */
export function nebenbeiMelden(text: string): void {
  if (editorStore.getState().statusMessage === eigene) importMelden(text);
}
