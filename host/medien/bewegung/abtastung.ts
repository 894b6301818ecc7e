import { aufMillisekunden } from '../../../src/lib/medien/zeit.ts';

/** Columns and rows of the sampled pictures unless a caller says otherwise. */
export const RASTER = { gb: 64, gh: 36 } as const;

/** Sampled pictures per second of follow track and zone motion; one rate, so that both use one stream. */
export const BEWEGUNG_FPS = 4;
/** Rate of the motion map, which asks only where: more movement builds up between two coarse samples. */
export const KARTE_FPS = 2;
/** Rate at which scene cuts are found from motion. */
export const SZENEN_FPS = 12;
/** Highest rate that anyone may ask for; hours of more would fill the memory. */
export const ABTASTUNG_HOECHSTENS = 60;
/** Most difference pictures of a range; longer ranges are sampled more coarsely instead. */
const BEWEGUNG_BILDER_HOECHSTENS = 6000;

/** Smallest difference that counts as motion at 4 samples per second. */
const RAUSCHEN_BEI_4 = 6;
/** Noise doesn't grow with the time between samples, so a coarse rate must not demand ever stronger motion. */
const RAUSCHEN_HOECHSTENS = 12;

const KLEINSTE_RATE = 0.5;

/** Sampling rate to use for a range. A range without an end keeps the wished one: its length isn't known. */
export function bewegungFps(von: number, bis: number, wunsch: number): number {
  const dauer = bis - von;
  if (!(dauer > 0) || dauer * wunsch <= BEWEGUNG_BILDER_HOECHSTENS) return wunsch;
  return Math.max(KLEINSTE_RATE, aufMillisekunden(BEWEGUNG_BILDER_HOECHSTENS / dauer));
}

/** Smallest difference that counts as motion; twice the samples leave half the movement between two. */
export function rauschSchwelle(fps: number): number {
  return Math.min(RAUSCHEN_HOECHSTENS, (RAUSCHEN_BEI_4 * 4) / fps);
}
