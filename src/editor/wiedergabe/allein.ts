import { editorStore } from '../store/store.ts';
import { anhalten } from './spieler.ts';

/** Silences what is heard beside the film, such as a file in the source monitor. */
let verstummen: (() => void) | null = null;

/**
 * Whoever begins to play something beside the film calls this, with the way to stop it: the film pauses, and what else
 * was heard, and it ends itself as soon as the film goes on.
 */
export function alleinHoeren(aufhoeren: () => void): void {
  anhalten();
  if (verstummen !== aufhoeren) verstummen?.();
  verstummen = aufhoeren;
}

editorStore.subscribe(({ playing }) => {
  if (!playing || !verstummen) return;
  const jetzt = verstummen;
  verstummen = null;
  jetzt();
});
