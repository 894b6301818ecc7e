import type { Fensterausweis } from '../lib/leitung/nachrichten.ts';
import { SCHALE } from '../lib/leitung/schalenkanaele.ts';
import type { Leitung } from './velmo.ts';

/** Marks the part of a page by which the user drags the window. Its buttons and fields stay usable. */
const ZUG = '[data-fensterzug]';
const BEDIENBAR = 'button, a, input, select, textarea, [role="button"], [role="menuitem"], [contenteditable]';

/** Width of the invisible edge that resizes a window without a frame. */
const RAND = 5;

/** Gives the page what a window without the system's frame lacks, and keeps it from leaving by accident. */
export function fensterHueten(ausweis: Fensterausweis, leitung: Leitung): void {
  window.addEventListener('beforeunload', (ereignis) => ereignis.preventDefault());
  window.addEventListener('resize', () => leitung.notieren(SCHALE.groesse, []));
  ablageHueten();
  sperreBeachten(leitung);
  if (ausweis.rahmenlos) rahmenErsetzen(ausweis, leitung);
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

/** While a dialog stands before the window, nothing reaches the page. */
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

function rahmenErsetzen({ groesseFest }: Fensterausweis, leitung: Leitung): void {
  const randBei = ({ clientX, clientY }: MouseEvent) => {
    const seite = (wert: number, ende: number) => (wert < RAND ? -1 : wert >= ende - RAND ? 1 : 0);
    return groesseFest ? { x: 0, y: 0 } : { x: seite(clientX, innerWidth), y: seite(clientY, innerHeight) };
  };

  window.addEventListener(
    'mousedown',
    (ereignis) => {
      if (ereignis.button !== 0) return;
      const griff = randBei(ereignis);
      const ziel = ereignis.target instanceof Element ? ereignis.target : null;
      const amRand = griff.x !== 0 || griff.y !== 0;
      if (!amRand && !(ziel?.closest(ZUG) && !ziel.closest(BEDIENBAR))) return;
      ereignis.preventDefault();
      if (amRand) ereignis.stopImmediatePropagation();
      leitung.notieren(SCHALE.ziehen, [griff]);
    },
    true,
  );
}
