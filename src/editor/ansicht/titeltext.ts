import { editorStore } from '../store/store.ts';
import { spalteUmschalten, spalteZu } from './spalten.ts';

/**
 * Gives the keys to the text field of the selected title, wherever the inspector was scrolled to; what is typed replaces
 * the text.
 */
export function titeltextSchreiben(): void {
  if (spalteZu('zuInsp')(editorStore.getState())) spalteUmschalten('zuInsp');
  // The inspector shows a title only after it was selected.
  requestAnimationFrame(() => {
    const feld = document.querySelector<HTMLTextAreaElement>('[data-titeltext]');
    feld?.scrollIntoView({ block: 'nearest' });
    feld?.select();
  });
}
