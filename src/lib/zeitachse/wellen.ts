import type { Clip } from '../projekt/typen.ts';
import { hatTempoKurve, quellZeitBei } from '../tempo/zeiten.ts';

/** Pixels from one bar of a waveform to the next. */
export const BALKEN_ABSTAND = 3;

const verstaerkungen = new WeakMap<readonly number[], number>();

/** Factor that makes quiet sound visible. */
export function wellenVerstaerkung(peaks: readonly number[]): number {
  let faktor = verstaerkungen.get(peaks);
  if (faktor === undefined) {
    const lautester = peaks.reduce((bisher, wert) => Math.max(bisher, wert), 0);
    faktor = lautester > 0.02 ? Math.min(4, 0.92 / lautester) : 1;
    verstaerkungen.set(peaks, faktor);
  }
  return faktor;
}

/**
 * Calls `balken` with place and height (0..1) of every bar of a clip's waveform between two times on the
 * timeline. The bars stay with the sound while an edge of the clip moves.
 */
export function wellenBalken(
  clip: Clip,
  peaks: readonly number[],
  mediendauer: number,
  zoom: number,
  von: number,
  bis: number,
  balken: (x: number, hoehe: number) => void,
): void {
  const faktor = wellenVerstaerkung(peaks);
  const jeSekunde = peaks.length / Math.max(0.001, mediendauer);
  const versatz = hatTempoKurve(clip) ? 0 : ((clip.in / (clip.speed || 1)) * zoom) % BALKEN_ABSTAND;
  const stelle = (x: number) => quellZeitBei(clip, x / zoom) * jeSekunde;

  // Also the one that only reaches into the stretch, or a gap would show where two stretches meet.
  const erster = Math.max(0, Math.floor(((von - clip.start) * zoom + versatz) / BALKEN_ABSTAND));
  let x = erster * BALKEN_ABSTAND - versatz;
  let a = stelle(x);
  for (const ende = (bis - clip.start) * zoom; x < ende; ) {
    const b = stelle(x + BALKEN_ABSTAND);
    balken(x, Math.min(1, faktor * spitze(peaks, a, b)));
    a = b;
    x += BALKEN_ABSTAND;
  }
}

/** The highest peak between two places; between two peaks the earlier one. */
function spitze(peaks: readonly number[], von: number, bis: number): number {
  const ende = Math.min(peaks.length, Math.max(Math.ceil(bis), Math.floor(von) + 1));
  let hoechste = 0;
  for (let i = Math.max(0, Math.floor(von)); i < ende; i++) {
    const wert = peaks[i]!;
    if (wert > hoechste) hoechste = wert;
  }
  return hoechste;
}
