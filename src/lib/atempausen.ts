/** Milliseconds of work after which the window needs a moment for itself. */
const AM_STUECK_MS = 8;

/** Keeps the window awake during long work: what this gives is awaited after each of its steps. */
export function atempausen(amStueck = AM_STUECK_MS): () => Promise<void> {
  let anfang = performance.now();
  return async () => {
    if (performance.now() - anfang < amStueck) return;
    await new Promise((weiter) => setTimeout(weiter));
    anfang = performance.now();
  };
}
