import { createStore } from 'zustand/vanilla';
import type { Quellauswahl } from '../../lib/medien/quellauswahl.ts';
import { editorStore } from '../store/store.ts';

/** Whether the source monitor lies before the film where both have one place: until the user goes on with the film. */
export const quelleVornStore = createStore<boolean>()(() => false);

/** The part that is marked of the file in the source monitor; null for all of it. */
export const quellmarkenStore = createStore<{ teil: Quellauswahl | null }>()(() => ({ teil: null }));

/** Shows a file in the source monitor. */
export function quelleZeigen(assetId: string): void {
  editorStore.getState().setSource(assetId);
  quelleVornStore.setState(true);
}

editorStore.subscribe((jetzt, vorher) => {
  const weiter =
    jetzt.playhead !== vorher.playhead ||
    jetzt.playing !== vorher.playing ||
    jetzt.selectedClipIds !== vorher.selectedClipIds ||
    jetzt.project.clips !== vorher.project.clips;
  if (weiter && quelleVornStore.getState()) quelleVornStore.setState(false);
});
