import { editorStore } from '../store/store.ts';
import { spalteUmschalten, spalteZu } from './spalten.ts';

/**
 * Gives the keys to the text field of the selected title, wherever the inspector was scrolled to; what is typed replaces
 * the text.
 */
export function titeltextSchreiben(): void {
  if (spalteZu('zuInsp')(editorStore.getState())) spalteUmschalten('zuInsp');
  feldSuchen(GEDULD);
}

/** Frames until the inspector shows the title: with a new project it comes only now itself. */
const GEDULD = 30;

function feldSuchen(uebrig: number): void {
  requestAnimationFrame(() => {
    const feld = document.querySelector<HTMLTextAreaElement>('[data-titeltext]');
    feld?.scrollIntoView({ block: 'nearest' });
    feld?.select();
    if (!feld && uebrig > 0) feldSuchen(uebrig - 1);
  });
}
