import type { Tonseiten } from '../../src/lib/projekt/typen.ts';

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

/**
 * How channels go onto two where FFmpeg would lose some of it: it makes a single one quieter, and leaves out a third,
 * though a recorder may have somebody's microphone there. Two that have somebody each are heard on both sides: who
 * listens with one ear would hear half of a talk.
 */
const AUF_ZWEI: Readonly<Record<number, string>> = {
  1: 'pan=stereo|c0=c0|c1=c0',
  3: 'pan=stereo|c0=c0+0.707*c2|c1=c1+0.707*c2',
};

const GETRENNTE = 'pan=stereo|c0=c0+c1|c1=c0+c1';

/** A sound track with what decides how it is heard. */
export interface Tonspur {
  channels?: number;
  seiten?: Tonseiten;
}

/** Filters that put a file's sound onto two channels. */
export const aufZweiKanaele = (ton: Tonspur | undefined): string[] => {
  const filter = ton?.seiten === 'getrennt' ? GETRENNTE : AUF_ZWEI[ton?.channels ?? 0];
  return filter ? [filter] : [];
};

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
