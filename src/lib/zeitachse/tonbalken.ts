import { wellenVerstaerkung } from './wellen.ts';

const KARTE = 28;
const GROSS = 150;
const NIEDRIGSTER = 8;

/** Some of a file's peaks, evenly spread. Without peaks all are equally low. */
function stichprobe(peaks: readonly number[], anzahl: number): number[] {
  if (!peaks.length) return new Array<number>(anzahl).fill(0.3);
  const schritt = Math.max(1, Math.floor(peaks.length / anzahl));
  return peaks.filter((_, i) => i % schritt === 0).slice(0, anzahl);
}

/** The waveform of a media card: heights of its bars in percent. */
export function tonbalken(peaks: readonly number[] = []): number[] {
  return stichprobe(peaks, KARTE).map((wert) => Math.max(NIEDRIGSTER, wert * 100));
}

/** The loudest of each stretch: single peaks would draw a pattern that isn't in the sound. */
function lauteste(peaks: readonly number[], anzahl: number): number[] {
  const strecke = Math.ceil(peaks.length / anzahl);
  return Array.from({ length: Math.ceil(peaks.length / strecke) }, (_, i) =>
    Math.max(...peaks.slice(i * strecke, (i + 1) * strecke)),
  );
}

/** The same with more bars for a large place; quiet sound is drawn higher there, as on the timeline. */
export function grosseTonbalken(peaks: readonly number[] = []): number[] {
  const faktor = wellenVerstaerkung(peaks);
  const balken = peaks.length ? lauteste(peaks, GROSS) : stichprobe(peaks, GROSS);
  return balken.map((wert) => Math.max(1, Math.min(1, wert * faktor) * 100));
}
