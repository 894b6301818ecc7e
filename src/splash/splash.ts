/** A step of the program's start. */
export interface Stand {
  prozent: number;
  text?: string;
}

declare global {
  interface Window {
    splash?: { onStand(rueckruf: (stand: Stand) => void): () => void };
  }
}

const element = <T extends HTMLElement>(id: string) => document.getElementById(id) as T;

const version = new URLSearchParams(location.search).get('v');
// Without `v` in the address the trim leaves just "Version".
element('version').textContent = `Version ${version ?? ''}`.trim();

window.splash?.onStand(({ prozent, text }) => {
  // Kept within 0 and 100, so that the bar never outgrows its frame: 130 gives `scaleX(1)` and
  // "100%".
  const anteil = Math.min(100, Math.max(0, prozent));
  element('fuellung').style.transform = `scaleX(${anteil / 100})`;
  element('fuellung').parentElement?.setAttribute('aria-valuenow', String(Math.round(anteil)));
  element('prozent').textContent = `${Math.round(anteil)}%`;
  // A step without a text leaves the last one standing while the bar moves on.
  if (text) element('schritt').textContent = text;
});
