import { type Hosttaste, istHosttaste } from '../lib/leitung/schalenkanaele.ts';

/** What a text field does with Ctrl or Cmd, and what of it also with Shift. */
const TEXTTASTEN = new Set([
  ...['a', 'c', 'v', 'x', 'z', 'y', 'Insert'],
  ...['ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown', 'Home', 'End', 'Backspace', 'Delete', 'Enter'],
]);
const TEXTTASTEN_UMSCHALT = new Set([
  ...['v', 'z'],
  ...['ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown', 'Home', 'End'],
]);

/** Keys that only call on a browser or on another program. */
const FREMDE_TASTEN = /^(F\d+|Browser|Launch|Media|Mail|Zoom|Find$|Help$|Print$|New$|Open$|Close$|Save$)/;

/** Keeps the browser from acting on keys that belong to the program, and reports those of the host. */
export function tastenHueten(melden: (taste: Hosttaste) => void): void {
  window.addEventListener(
    'keydown',
    (ereignis) => {
      const taste = tastenname(ereignis);
      if (istHosttaste(taste) && !ereignis.repeat) melden(taste);
      if (gehoertDemBrowser(ereignis)) ereignis.preventDefault();
    },
    true,
  );
  // Ctrl and the wheel would zoom the whole page.
  window.addEventListener('wheel', (ereignis) => ereignis.ctrlKey && ereignis.preventDefault(), {
    passive: false,
  });
}

function tastenname({ key, ctrlKey, metaKey, shiftKey }: KeyboardEvent): string {
  const buchstabe = key.length === 1 ? key.toUpperCase() : key;
  if (!ctrlKey && !metaKey) return buchstabe;
  // The update key counts with any further modifier.
  return buchstabe === 'U' ? 'Strg+U' : `Strg+${shiftKey ? 'Umschalt+' : ''}${buchstabe}`;
}

/** Whether a key would lead out of the program: everything but writing, moving and editing. */
export function gehoertDemBrowser(ereignis: KeyboardEvent): boolean {
  const { key, ctrlKey, metaKey, shiftKey, altKey } = ereignis;
  // Shift+F10 opens the menu of what has the focus, for keyboards without a key for that.
  if (FREMDE_TASTEN.test(key)) return !(altKey && key === 'F4') && !(shiftKey && key === 'F10');
  // AltGr types characters such as @ and reports itself as Ctrl and Alt on some systems.
  if (ereignis.getModifierState('AltGraph')) return false;
  const taste = key.length === 1 ? key.toLowerCase() : key;
  if (ctrlKey || metaKey) return altKey || !(shiftKey ? TEXTTASTEN_UMSCHALT : TEXTTASTEN).has(taste);
  return (altKey && key === 'Home') || (shiftKey && key === 'Escape');
}
