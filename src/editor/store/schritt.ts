import { editorStore } from './store.ts';

/** Makes one undo step of several writes, as long as none of them has a merge key of its own. */
export function inEinemSchritt<T>(schreiben: () => T): T {
  const { gesteStarten, gesteBeenden } = editorStore.getState();
  gesteStarten('');
  try {
    return schreiben();
  } finally {
    gesteBeenden();
  }
}
