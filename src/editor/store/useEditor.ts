import { useStore } from 'zustand';
import { type EditorStore, editorStore } from './store.ts';

/** The part of the editor's state that a component draws; it draws again when that part changes. */
export function useEditor<T>(ausschnitt: (zustand: EditorStore) => T): T {
  return useStore(editorStore, ausschnitt);
}
