import { editorStore } from '../store/store.ts';
import { BEFEHLE, type Befehlswort, befehl, befehlen } from './befehle.ts';
import { befehlFuer, type Taste } from './taste.ts';

const TASTEN = (Object.keys(BEFEHLE) as Befehlswort[]).map((wort): [Befehlswort, readonly Taste[]] => [
  wort,
  befehl(wort).tasten ?? [],
]);

/** Keys of the timeline that a slider reached by Tab needs for itself. */
const REGLERTASTEN = new Set([
  'ArrowLeft',
  'ArrowRight',
  'ArrowUp',
  'ArrowDown',
  'Home',
  'End',
  'PageUp',
  'PageDown',
]);

/** Keys that the page would scroll or click with. */
const SEITENTASTEN = new Set(['ArrowUp', 'ArrowDown', ' ']);

/** Whether the element under the keyboard's focus uses this key itself. */
function gehoertDemFeld(ziel: EventTarget | null, taste: string): boolean {
  if (!(ziel instanceof HTMLElement)) return false;
  // Behind an open dialog nobody sees what a key would change.
  if (ziel.isContentEditable || ziel.closest('textarea, select, [role=dialog], [role=alertdialog]'))
    return true;
  if (ziel instanceof HTMLInputElement) return ziel.type !== 'range' || REGLERTASTEN.has(taste);
  // Who walked to a button by keyboard wants to press it.
  return taste === ' ' && ziel.matches('button:focus-visible, [role]:focus-visible');
}

/** The one keyboard handler of the editor window. */
function tastenkuerzel(druck: KeyboardEvent): void {
  const strg = druck.ctrlKey || druck.metaKey;
  // A control that used the key says so; with Control the bridge has already kept the browser from acting.
  if ((druck.defaultPrevented && !strg) || gehoertDemFeld(druck.target, druck.key)) return;
  const wort = befehlFuer(TASTEN, druck);
  if (!wort || (editorStore.getState().view === 'start' && !befehl(wort).ueberall)) return;
  if (strg || SEITENTASTEN.has(druck.key)) druck.preventDefault();
  befehlen(wort);
}

export function tastaturAnmelden(): () => void {
  window.addEventListener('keydown', tastenkuerzel);
  return () => window.removeEventListener('keydown', tastenkuerzel);
}
