import { feldnamen } from '../../lib/datensatz.ts';
import { dialogOffen, TEXTFELD } from '../../ui/fokus.ts';
import { IM_DIALOG } from '../dialoge.ts';
import { editorStore } from '../store/store.ts';
import { BEFEHLE, type Befehlswort, befehl, befehlen } from './befehle.ts';
import { befehlFuer, type Taste } from './taste.ts';

const TASTEN = feldnamen(BEFEHLE).map((wort): [Befehlswort, readonly Taste[]] => [
  wort,
  befehl(wort).tasten ?? [],
]);

/** Keys that the page would scroll or click with. */
const SEITENTASTEN = new Set(['ArrowUp', 'ArrowDown', 'ArrowLeft', 'ArrowRight', 'Home', 'End', ' ']);

/** A dialog holds the keys also when nothing in it has the focus, as after a button that is off now. */
const imDialog = (ziel: EventTarget | null) =>
  dialogOffen() || (ziel instanceof Element && ziel.closest(IM_DIALOG) !== null);

const tippt = (ziel: EventTarget | null) =>
  imDialog(ziel) || (ziel instanceof HTMLElement && (ziel.isContentEditable || ziel.matches(TEXTFELD)));

/** Whether a key is about a title that has just been inserted, and not about its words. */
const meintDenClip = ({ target, key, ctrlKey, metaKey }: KeyboardEvent) =>
  target instanceof HTMLElement &&
  target.dataset.unberuehrt !== undefined &&
  (key === 'Delete' || ((ctrlKey || metaKey) && key.toLowerCase() === 'z'));

/** The one keyboard handler of the editor window. */
function tastenkuerzel(druck: KeyboardEvent): void {
  const strg = druck.ctrlKey || druck.metaKey;
  // A control that used the key says so; with Control the bridge has already kept the browser from acting.
  if (druck.defaultPrevented && !strg) return;
  const wort = befehlFuer(TASTEN, druck);
  const beimTippen = wort && befehl(wort).beimTippen && !imDialog(druck.target);
  if (tippt(druck.target) && !beimTippen) {
    // Whoever has searched or written enough goes on with the film.
    const zurueck = meintDenClip(druck) || (druck.key === 'Escape' && !imDialog(druck.target));
    if (zurueck) (druck.target as HTMLElement).blur();
    if (!zurueck || druck.key === 'Escape') return;
    druck.preventDefault();
  }
  if (!wort || (editorStore.getState().view === 'start' && !befehl(wort).ueberall)) return;
  if (strg || SEITENTASTEN.has(druck.key)) druck.preventDefault();
  befehlen(wort);
}

export function tastaturAnmelden(): () => void {
  window.addEventListener('keydown', tastenkuerzel);
  return () => window.removeEventListener('keydown', tastenkuerzel);
}
