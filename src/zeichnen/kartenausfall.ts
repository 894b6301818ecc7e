/** After several resets of the driver the browser gives no context for a while; then it is asked again. */
const NOCHMAL_MS = 5000;
/** The driver needs a moment before it draws again. */
const ERHOLT_MS = 500;

const hoerer = new Set<() => void>();
/** Nothing is drawn here: it only loses its context with all others. */
let waechter: OffscreenCanvas | null = null;

const melden = () => {
  for (const einer of hoerer) einer();
};

function wachen(): void {
  waechter = new OffscreenCanvas(1, 1);
  if (waechter.getContext('webgl2'))
    waechter.addEventListener('webglcontextlost', ausgefallen, { once: true });
  else setTimeout(wachen, NOCHMAL_MS);
}

function ausgefallen(): void {
  setTimeout(() => {
    melden();
    wachen();
  }, ERHOLT_MS);
}

/**
 * Calls back whenever the graphics card has lost what was drawn: the driver has started anew, or the machine was asleep.
 * Gives the way to stop that.
 */
export function nachKartenausfall(hoeren: () => void): () => void {
  if (!waechter) wachen();
  hoerer.add(hoeren);
  return () => hoerer.delete(hoeren);
}
