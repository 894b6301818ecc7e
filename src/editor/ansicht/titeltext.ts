import { kopfAuf } from '../../lib/bild/unterkopf.ts';
import { editorStore } from '../store/store.ts';
import { spalteUmschalten, spalteZu } from './spalten.ts';

/**
 * Gives the keys to the text field of the selected title, wherever the inspector was scrolled to; what is typed replaces
 * the text, and is seen in the monitor. Until then Delete and undo still mean a `neuer` title, not its words.
 */
export function titeltextSchreiben(neuer = false): void {
  const stand = editorStore.getState();
  const titel = stand.selectedClip();
  if (titel && !stand.playing) stand.setPlayhead(kopfAuf(titel, stand.playhead));
  if (spalteZu('zuInsp')(stand)) spalteUmschalten('zuInsp');
  feldSuchen(neuer, GEDULD);
}

/** Frames until the inspector shows the title: with a new project it comes only now itself. */
const GEDULD = 30;

function feldSuchen(neuer: boolean, uebrig: number): void {
  requestAnimationFrame(() => {
    const feld = document.querySelector<HTMLTextAreaElement>('[data-titeltext]');
    feld?.scrollIntoView({ block: 'nearest' });
    feld?.select();
    if (feld && neuer) unberuehrtMerken(feld);
    if (!feld && uebrig > 0) feldSuchen(neuer, uebrig - 1);
  });
}

/** Marks a field for the keyboard until its user does anything in it. */
function unberuehrtMerken(feld: HTMLTextAreaElement): void {
  feld.dataset.unberuehrt = '';
  const ende = new AbortController();
  const beruehrt = ({ type }: Event) => {
    // Keys such as those that save leave all of its text selected.
    const ganz = feld.selectionStart === 0 && feld.selectionEnd === feld.value.length;
    if (type === 'keyup' && ganz) return;
    delete feld.dataset.unberuehrt;
    ende.abort();
  };
  for (const name of ['input', 'keyup', 'pointerdown', 'blur'])
    feld.addEventListener(name, beruehrt, { signal: ende.signal });
}
