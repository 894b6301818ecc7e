import { begrenzt } from '../begrenzt.ts';
import type { Clip } from '../projekt/typen.ts';

/** The bands of a clip's equaliser: where they lie in hertz and how wide they are. */
export const BAENDER = {
  tief: { hz: 120, guete: 0.7 },
  mitte: { hz: 1000, guete: 0.9 },
  hoch: { hz: 8000, guete: 0.7 },
} as const;

/** How every clip's compressor reacts: seconds until it grips and lets go, and the softness of its bend in dB. */
export const KOMPRESSOR = { greifen: 0.01, loslassen: 0.15, knieDb: 6 };

/** What the compressor does at an amount from 0 to 1: from where on, how strongly, and the factor that makes up for it. */
export function kompressorWerte(menge: number): { schwelleDb: number; ratio: number; aufholen: number } {
  const k = begrenzt(menge, 0, 1);
  return { schwelleDb: -8 - 22 * k, ratio: 1.5 + 6.5 * k, aufholen: 10 ** ((8 * k) / 20) };
}

/** What no equaliser needs to go beyond, in dB. */
const STAERKSTE = 24;

const zahl = (wert: number) => String(Math.round(wert * 1000) / 1000 + 0);

/** Noise reduction. The filter gives its sound late, by two of its steps of an eightieth of a second. */
const entrauscht = (menge: number, rate: number) => [
  `afftdn=nr=${zahl(12 + 85 * Math.min(1, menge))}:nf=-25`,
  `atrim=start_sample=${2 * Math.floor(rate / 80)}`,
  'asetpts=PTS-STARTPTS',
];

/** A clip's noise reduction, equaliser and compressor as FFmpeg filters for sound of a sample rate. */
export function klangFfmpeg({ entrauschen = 0, eq, kompressor = 0 }: Clip, rate: number): string[] {
  const { tief = 0, mitte = 0, hoch = 0 } = eq ?? {};
  const { schwelleDb, ratio, aufholen } = kompressorWerte(kompressor);
  const { greifen, loslassen, knieDb } = KOMPRESSOR;
  const regal = (name: string, gain: number, { hz, guete }: { hz: number; guete: number }) =>
    `${name}=g=${zahl(begrenzt(gain, -STAERKSTE, STAERKSTE))}:f=${hz}:t=q:w=${guete}`;
  return [
    ...(entrauschen > 0 ? entrauscht(entrauschen, rate) : []),
    tief !== 0 && regal('bass', tief, BAENDER.tief),
    mitte !== 0 && regal('equalizer', mitte, BAENDER.mitte),
    hoch !== 0 && regal('treble', hoch, BAENDER.hoch),
    kompressor > 0.001 &&
      `acompressor=threshold=${zahl(schwelleDb)}dB:ratio=${zahl(ratio)}:attack=${greifen * 1000}:release=${loslassen * 1000}:knee=${knieDb}dB:makeup=${zahl(aufholen)}`,
  ].filter((filter) => filter !== false);
}
