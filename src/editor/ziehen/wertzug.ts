import { editorStore } from '../store/store.ts';

/**
 * Told when the hand takes a value of a clip (true) and lets it go (false): in between the preview draws coarsely, and
 * all that is written is one undo step.
 */
export function wertzugMelden(zieht: boolean): void {
  const { setVorschauGrob, gesteStarten, gesteBeenden } = editorStore.getState();
  setVorschauGrob(zieht);
  if (zieht) gesteStarten();
  else gesteBeenden();
}
