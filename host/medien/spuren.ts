import { seitenmischung, type Tonspur } from '../../src/lib/ton/seiten.ts';

/**
 * Which of a file's tracks everything takes, as stream specifiers: the first picture that is no cover, and the first
 * sound. In a filter graph they read `[0:V:0]` and `[0:a:0]`.
 */
export const BILDSPUR = 'V:0';
export const TONSPUR = 'a:0';

/**
 * Arguments for a JPEG. Where the file has no picture, ffmpeg from version 7 on would else end in a complaint about
 * colours that nobody has asked for.
 */
export const alsJpeg = (guete: number): string[] => ['-q:v', String(guete), '-strict', 'unofficial'];

/** Arguments that write the first picture of the input into a file, through some filters. */
export const erstesBild = (filter: string, ziel: string, guete: readonly string[] = []): string[] => [
  ...['-map', `0:${BILDSPUR}`, '-frames:v', '1'],
  ...['-vf', filter, ...guete],
  ...['-update', '1', ziel],
];

/** Filters that put a file's sound onto two channels. */
export function aufZweiKanaele(ton: Tonspur | undefined): string[] {
  const mischung = ton && seitenmischung(ton);
  if (!mischung) return [];
  const seiten = mischung.map((anteile) => anteile.map((anteil, nr) => `${anteil}*c${nr}`).join('+'));
  return [`pan=stereo|c0=${seiten[0]}|c1=${seiten[1]}`];
}

/**
 * Keeps sound in time with the file: without it, sound that starts after the picture or has gaps would move forward
 * everything behind them.
 */
export const IM_TAKT = 'aresample=async=1:first_pts=0';

/** Arguments that write a file's sound on one channel as bare numbers, to be measured or heard by a model. */
export const alsZahlen = (
  ton: Tonspur | undefined,
  rate: number,
  form: 's16le' | 'f32le',
  takt = IM_TAKT,
): string[] => [
  ...['-map', `0:${TONSPUR}`, '-af', [...aufZweiKanaele(ton), takt].join(',')],
  ...['-ac', '1', '-ar', String(rate), '-f', form],
];
