/** Keys on which the host acts; the page gets them too. */
const HOSTTASTEN: Record<string, string> = {
  F11: 'F11',
  F12: 'F12',
  'Strg+U': 'Strg+U',
  'Strg+Umschalt+R': 'Strg+Umschalt+R',
};

/** What a text field does with Ctrl or Cmd. Everything else there is the browser's own and stays off. */
const TEXTTASTEN = new Set([
  ...['a', 'c', 'v', 'x', 'z', 'y'],
  ...['ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown', 'Home', 'End', 'Backspace', 'Delete', 'Enter'],
]);

/** Keeps the browser from acting on keys that belong to the program, and reports those of the host. */
export function tastenHueten(melden: (taste: string) => void): void {
  window.addEventListener(
    'keydown',
    (ereignis) => {
      const taste = HOSTTASTEN[tastenname(ereignis)];
      if (taste && !ereignis.repeat) melden(taste);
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

export function gehoertDemBrowser(ereignis: KeyboardEvent): boolean {
  const { key, ctrlKey, metaKey, shiftKey, altKey } = ereignis;
  // Shift+F10 opens the menu of what has the focus, for keyboards without a key for that.
  if (/^F\d+$/.test(key)) return !(altKey && key === 'F4') && !(shiftKey && key === 'F10');
  // AltGr types characters such as @ and reports itself as Ctrl and Alt on some systems.
  if (ereignis.getModifierState('AltGraph')) return false;
  if (ctrlKey || metaKey) return !TEXTTASTEN.has(key.length === 1 ? key.toLowerCase() : key);
  return altKey && ['ArrowLeft', 'ArrowRight', 'Home'].includes(key);
}
