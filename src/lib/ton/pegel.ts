import type { Medium, Tonpegel } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';

/** Peaks of speech and of noise stand some 10 dB above their mean. */
const SCHEITEL = 0.1;
/** Seconds this much softer than the mean of all are pauses. */
const PAUSE = 0.1;

const mittel = (werte: readonly number[]) => werte.reduce((summe, wert) => summe + wert, 0) / werte.length;
const alsDb = (kraft: number) => Math.round(10 * Math.log10(kraft * SCHEITEL));

/** How loud a recording is, by the peaks of its waveform; undefined for one without a sound. */
export function tonpegel(peaks: readonly number[], dauer: Sekunden<'datei'>): Tonpegel | undefined {
  const jeSekunde = Math.max(1, Math.round(peaks.length / Math.max(1, dauer)));
  const kraefte: number[] = [];
  for (let i = 0; i + jeSekunde <= peaks.length; i += jeSekunde) {
    const sekunde = peaks.slice(i, i + jeSekunde);
    // Where the recorder gave nothing at all there is no noise to measure.
    if (sekunde.every((spitze) => spitze > 0)) kraefte.push(mittel(sekunde.map((spitze) => spitze ** 2)));
  }
  if (!kraefte.length) return undefined;
  const grenze = PAUSE * mittel(kraefte);
  return {
    laut: alsDb(mittel(kraefte.filter((kraft) => kraft >= grenze))),
    leise: alsDb(kraefte.reduce((leiseste, kraft) => Math.min(leiseste, kraft))),
  };
}

/** By how many dB a stretch of a recording is louder than what is usually heard in it; 0 while nobody has measured that. */
export function lauterAlsSonst(
  { peaks = [], duration, pegel }: Pick<Medium, 'peaks' | 'duration' | 'pegel'>,
  von: Sekunden<'datei'>,
  bis: Sekunden<'datei'>,
): number {
  const stelle = (zeit: number) => Math.floor((zeit / duration) * peaks.length);
  const strecke = peaks.slice(stelle(von), stelle(bis) + 1);
  if (!pegel || !strecke.length) return 0;
  return alsDb(Math.max(1e-9, mittel(strecke.map((spitze) => spitze ** 2)))) - pegel.laut;
}
