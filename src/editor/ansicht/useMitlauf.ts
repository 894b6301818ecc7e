import { useLayoutEffect } from 'react';
import { type EditorStore, editorStore } from '../store/store.ts';

/**
 * Writes into the page whenever the store changes, past React: a playing film moves the playhead thirty times a
 * second.
 */
export function useMitlauf(schreiben: (stand: EditorStore) => void): void {
  useLayoutEffect(() => {
    schreiben(editorStore.getState());
    return editorStore.subscribe(schreiben);
  });
}
