const BALKEN = 28;
const NIEDRIGSTER = 8;

/** The waveform of a media card: heights of its bars in percent. Without peaks all are equally low. */
export function tonbalken(peaks: readonly number[] = []): number[] {
  const schritt = Math.max(1, Math.floor(peaks.length / BALKEN));
  const werte = peaks.length
    ? peaks.filter((_, i) => i % schritt === 0).slice(0, BALKEN)
    : new Array<number>(BALKEN).fill(0.3);
  return werte.map((wert) => Math.max(NIEDRIGSTER, wert * 100));
}
