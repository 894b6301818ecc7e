import { kopfAuf } from '../../lib/bild/unterkopf.ts';
import { editorStore } from '../store/store.ts';
import { spalteUmschalten, spalteZu } from './spalten.ts';

/**
 * Gives the keys to the text field of the selected title, wherever the inspector was scrolled to; what is typed replaces
 * the text, and is seen in the monitor.
 */
export function titeltextSchreiben(): void {
  const stand = editorStore.getState();
  const titel = stand.selectedClip();
  if (titel && !stand.playing) stand.setPlayhead(kopfAuf(titel, stand.playhead));
  if (spalteZu('zuInsp')(stand)) spalteUmschalten('zuInsp');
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
