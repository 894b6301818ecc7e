import { feldnamen } from '../../lib/datensatz.ts';
import { IM_DIALOG } from '../dialoge.ts';
import { editorStore } from '../store/store.ts';
import { BEFEHLE, type Befehlswort, befehl, befehlen } from './befehle.ts';
import { befehlFuer, type Taste } from './taste.ts';

const TASTEN = feldnamen(BEFEHLE).map((wort): [Befehlswort, readonly Taste[]] => [
  wort,
  befehl(wort).tasten ?? [],
]);

/** Keys that the page would scroll or click with. */
const SEITENTASTEN = new Set(['ArrowUp', 'ArrowDown', ' ']);

const TEXTFELD = 'textarea, input:not([type=range], [type=checkbox], [type=radio])';

const tippt = (ziel: EventTarget | null) =>
  ziel instanceof HTMLElement &&
  (ziel.isContentEditable || ziel.matches(TEXTFELD) || ziel.closest(IM_DIALOG) !== null);

/** The one keyboard handler of the editor window. */
function tastenkuerzel(druck: KeyboardEvent): void {
  const strg = druck.ctrlKey || druck.metaKey;
  // A control that used the key says so; with Control the bridge has already kept the browser from acting.
  if ((druck.defaultPrevented && !strg) || tippt(druck.target)) return;
  const wort = befehlFuer(TASTEN, druck);
  if (!wort || (editorStore.getState().view === 'start' && !befehl(wort).ueberall)) return;
  if (strg || SEITENTASTEN.has(druck.key)) druck.preventDefault();
  befehlen(wort);
}

export function tastaturAnmelden(): () => void {
  window.addEventListener('keydown', tastenkuerzel);
  return () => window.removeEventListener('keydown', tastenkuerzel);
}
