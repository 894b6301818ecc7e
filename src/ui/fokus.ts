/**
 * Who gets the keys. The editor has a key for almost everything, so the pointer must never leave the focus on a
 * control: after a click on a slider the arrows move the playhead again. A control that was reached with the
 * keyboard keeps the keys that it needs, and a field loses them before a press elsewhere does anything.
 */

import { haltestellen, nachbar } from './tabhalt.ts';

const PFEILE = ['ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown', 'Home', 'End', 'PageUp', 'PageDown'];
const DRUECKEN = [' ', 'Enter'];

/** Controls and the keys they need; the first row that fits counts. */
const EIGENE_TASTEN: readonly { fuer: string; tasten: readonly string[] }[] = [
  { fuer: 'input[type=range], [role=slider], [role=separator]', tasten: PFEILE },
  { fuer: '[role=tab], [role=radio], [role=combobox]', tasten: [...PFEILE, ...DRUECKEN] },
  { fuer: 'button, a[href], summary, [role=button], [role=switch], [role=checkbox]', tasten: DRUECKEN },
];

/** Fields that somebody types into. */
export const TEXTFELD = 'textarea, input:not([type=range], [type=checkbox], [type=radio])';
const BEDIENTEIL = EIGENE_TASTEN.map((zeile) => zeile.fuer).join();
/** An open list takes every letter, to find the row that begins with it. */
const OFFENE_LISTE = '[role=menu], [role=listbox]';
/** Behind a dialog's veil lies the title bar: who moves the window goes on writing. Any other press there ends that itself. */
const BEHAELT_FELD = `${OFFENE_LISTE}, [data-schleier]`;

/** Nothing behind a dialog waits for keys, so what was clicked there keeps them. */
const DIALOG = '[data-dialog]';
/** Whether a dialog or a question stands before the page. */
export const dialogOffen = (): boolean => document.querySelector(`${DIALOG}[data-open]`) !== null;
const LOSLASSEN = ['pointerup', 'pointercancel', 'click'];

/** Whether a key press is for the focused control and not for the editor. */
function gehoertDemBedienteil(ereignis: KeyboardEvent): boolean {
  const { target: ziel, key } = ereignis;
  if (!(ziel instanceof Element) || ereignis.ctrlKey || ereignis.metaKey || key === 'Escape') return false;
  if (ziel.closest(OFFENE_LISTE)) return true;
  if (!ziel.matches(':focus-visible') && !ziel.closest(DIALOG)) return false;
  return EIGENE_TASTEN.find((zeile) => ziel.matches(zeile.fuer))?.tasten.includes(key) ?? false;
}

/** Goes to the next button of a group, when this key press asks for that. */
function inGruppe(ereignis: KeyboardEvent): boolean {
  const { target: ziel, key, ctrlKey, metaKey, altKey, shiftKey, defaultPrevented } = ereignis;
  if (defaultPrevented || ctrlKey || metaKey || altKey || shiftKey) return false;
  if (!(ziel instanceof Element) || !ziel.matches(':focus-visible')) return false;
  const naechster = nachbar(ziel, key);
  naechster?.focus();
  return naechster !== null;
}

/** Applies these rules to a page; gives the function that ends them. The editor's own keys listen on the window. */
export function fokusRegeln(seite: Document): () => void {
  let mitZeiger = false;
  const gedrueckt = ({ target }: Event) => {
    mitZeiger = true;
    // What was typed belongs to the moment before the press, which may take the playhead elsewhere.
    const feld = seite.activeElement;
    const woanders = target instanceof Element && !feld?.contains(target) && !target.closest(BEHAELT_FELD);
    if (woanders && feld instanceof HTMLElement && feld.matches(TEXTFELD)) feld.blur();
  };
  const taste = (ereignis: KeyboardEvent) => {
    mitZeiger = false;
    if (inGruppe(ereignis)) {
      ereignis.preventDefault();
      ereignis.stopPropagation();
    } else if (gehoertDemBedienteil(ereignis)) ereignis.stopPropagation();
  };
  const losgelassen = () => {
    const halter = seite.activeElement;
    if (!mitZeiger || !(halter instanceof HTMLElement) || !halter.matches(BEDIENTEIL)) return;
    if (halter.matches('input[type=range]') || !halter.closest(DIALOG)) halter.blur();
  };
  seite.addEventListener('pointerdown', gedrueckt, true);
  const tab = ({ key }: KeyboardEvent) => {
    if (key === 'Tab') haltestellen(seite);
  };
  seite.addEventListener('keydown', tab, true);
  seite.addEventListener('keydown', taste);
  // A click on a label moves the focus only after the pointer has gone up.
  for (const name of LOSLASSEN) seite.addEventListener(name, losgelassen, true);
  return () => {
    seite.removeEventListener('pointerdown', gedrueckt, true);
    seite.removeEventListener('keydown', tab, true);
    seite.removeEventListener('keydown', taste);
    for (const name of LOSLASSEN) seite.removeEventListener(name, losgelassen, true);
  };
}
