import type { Fensterausweis } from '../lib/leitung/nachrichten.ts';
import { SCHALE } from '../lib/leitung/schalenkanaele.ts';
import type { Leitung } from './velmo.ts';

/** Marks the part of a page by which the user drags the window. Buttons and fields in it stay usable. */
const ZUG = '[data-fensterzug]';
const BEDIENBAR =
  'button, a, input, select, textarea, [role="button"], [role="menuitem"], [contenteditable], [data-kein-fensterzug]';
const FENSTERKNOPF = '[data-fensterknopf]';
/** What only keeps the pointer from all that lies below it: a dialog has more of these than its veil. */
const SPERRSCHICHT = '[role=presentation]';

/** Gives the page what a window without the system's frame lacks, and keeps it from leaving by accident. */
export function fensterHueten(ausweis: Fensterausweis, leitung: Leitung): void {
  sperreBeachten(leitung);
  window.addEventListener('beforeunload', (ereignis) => ereignis.preventDefault());
  window.addEventListener('resize', () => leitung.notieren(SCHALE.groesse, []));
  ablageHueten();
  verweiseHueten();
  // The pages have menus of their own.
  window.addEventListener('contextmenu', (ereignis) => ereignis.preventDefault());
  if (!ausweis.rahmenlos) return;
  titelleiste(leitung);
  if (!ausweis.groesseFest) window.addEventListener('DOMContentLoaded', () => kantenAnlegen(leitung));
}

/** A file dropped beside a target would open in place of the program. */
function ablageHueten(): void {
  for (const art of ['dragover', 'drop'] as const)
    window.addEventListener(art, (ereignis) => {
      if (ereignis.defaultPrevented) return;
      ereignis.preventDefault();
      if (ereignis.dataTransfer) ereignis.dataTransfer.dropEffect = 'none';
    });
}

/** With a key or the middle button, a click on a link would open a window of the whole browser. */
function verweiseHueten(): void {
  for (const art of ['click', 'auxclick'] as const)
    window.addEventListener(art, (ereignis) => {
      const woanders = ereignis.button === 1 || ereignis.ctrlKey || ereignis.metaKey || ereignis.shiftKey;
      if (woanders && ereignis.target instanceof Element && ereignis.target.closest('a[href]'))
        ereignis.preventDefault();
    });
}

/** While a dialog stands before the window, no input reaches the page. */
function sperreBeachten(leitung: Leitung): void {
  let gesperrt = false;
  leitung.abonnieren(SCHALE.sperre, (an) => {
    gesperrt = an === true;
  });
  for (const art of ['keydown', 'keyup', 'pointerdown', 'mousedown', 'click', 'dblclick', 'wheel', 'drop'])
    window.addEventListener(
      art,
      (ereignis) => {
        if (!gesperrt) return;
        ereignis.stopImmediatePropagation();
        ereignis.preventDefault();
      },
      { capture: true, passive: false },
    );
}

/** What a press on the veil of a dialog would hit without it. */
function hinterSchleier({ target, clientX, clientY }: MouseEvent): Element | null {
  if (!(target instanceof Element) || !target.matches('[data-schleier]')) return null;
  return document.elementsFromPoint(clientX, clientY).find((eines) => !eines.matches(SPERRSCHICHT)) ?? null;
}

function titelleiste(leitung: Leitung): void {
  const getroffen = (ereignis: MouseEvent) => {
    const ziel = hinterSchleier(ereignis) ?? ereignis.target;
    return ereignis.button === 0 && ziel instanceof Element && ziel.closest(ZUG) && !ziel.closest(BEDIENBAR);
  };
  window.addEventListener('mousedown', (ereignis) => {
    if (getroffen(ereignis)) leitung.notieren(SCHALE.ziehen, [{ x: 0, y: 0 }]);
  });
  window.addEventListener('dblclick', (ereignis) => {
    if (getroffen(ereignis)) leitung.notieren(SCHALE.maximieren, []);
  });

  // Behind a dialog the window still moves and has its buttons. The dialog keeps its focus, and doesn't close by that.
  const dahinter = (ereignis: MouseEvent) => {
    const ziel = hinterSchleier(ereignis);
    return ziel?.closest<HTMLElement>(FENSTERKNOPF) ?? (getroffen(ereignis) ? ziel : null);
  };
  window.addEventListener('mousedown', (ereignis) => {
    if (dahinter(ereignis)) ereignis.preventDefault();
  });
  const klick = (ereignis: MouseEvent) => {
    const ziel = dahinter(ereignis);
    if (!ziel) return;
    ereignis.stopImmediatePropagation();
    if (ziel.matches(FENSTERKNOPF)) (ziel as HTMLElement).click();
  };
  window.addEventListener('click', klick, true);
}

/** Strips along the window's edges that resize it, above everything in the page. */
function kantenAnlegen(leitung: Leitung): void {
  const BREIT = 4;
  const ECKE = 10;
  const wirt = document.createElement('div');
  const schatten = wirt.attachShadow({ mode: 'closed' });
  for (const y of [-1, 0, 1])
    for (const x of [-1, 0, 1]) {
      if (x === 0 && y === 0) continue;
      const kante = document.createElement('div');
      const dick = x !== 0 && y !== 0 ? ECKE : BREIT;
      Object.assign(kante.style, {
        position: 'fixed',
        zIndex: '2147483647',
        cursor: x === 0 ? 'ns-resize' : y === 0 ? 'ew-resize' : x === y ? 'nwse-resize' : 'nesw-resize',
        ...(x === 0
          ? { left: `${ECKE}px`, right: `${ECKE}px` }
          : { [x < 0 ? 'left' : 'right']: '0', width: `${dick}px` }),
        ...(y === 0
          ? { top: `${ECKE}px`, bottom: `${ECKE}px` }
          : { [y < 0 ? 'top' : 'bottom']: '0', height: `${dick}px` }),
      });
      kante.addEventListener('mousedown', (ereignis) => {
        ereignis.preventDefault();
        if (ereignis.button === 0) leitung.notieren(SCHALE.ziehen, [{ x, y }]);
      });
      schatten.append(kante);
    }
  // A window that fills the screen has no edges to pull.
  const pruefen = () => {
    wirt.hidden = outerWidth >= screen.availWidth && outerHeight >= screen.availHeight;
  };
  window.addEventListener('resize', pruefen);
  pruefen();
  document.documentElement.append(wirt);
}
