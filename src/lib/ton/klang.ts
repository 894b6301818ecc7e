import { begrenzt } from '../begrenzt.ts';
import type { Clip, Tonpegel } from '../projekt/typen.ts';

/** The bands of a clip's equaliser in hertz. */
export const BAENDER = { tief: 120, mitte: 1000, hoch: 8000 } as const;

/** How narrow the middle one is. */
export const MITTENGUETE = 0.9;

/**
 * How every clip's compressor reacts: from which amount on, seconds until it grips and lets go, and the softness of its
 * bend in dB.
 */
export const KOMPRESSOR = { ab: 0.001, greifen: 0.01, loslassen: 0.15, knieDb: 6 };

export const dbZuFaktor = (db: number): number => 10 ** (db / 20);
export const faktorZuDb = (faktor: number): number => 20 * Math.log10(faktor);

/** What the compressor does at an amount from 0 to 1: from where on, how strongly, and the factor that makes up for it. */
export function kompressorWerte(menge: number): { schwelleDb: number; ratio: number; aufholen: number } {
  const k = begrenzt(menge, 0, 1);
  return { schwelleDb: -8 - 22 * k, ratio: 1.5 + 6.5 * k, aufholen: dbZuFaktor(8 * k) };
}

/**
 * The factor by which a browser's compressor makes everything louder on its own, and which has to be taken out again.
 * It depends on how much its curve takes from the loudest sound: below the threshold that is nothing, then follows a
 * soft bend that ends at the slope of the ratio.
 */
export function browserVerstaerkung(schwelleDb: number, ratio: number, knieDb: number): number {
  if (ratio <= 1) return 1;
  const schwelle = dbZuFaktor(schwelleDb);
  const ende = dbZuFaktor(schwelleDb + knieDb);
  const bogen = (x: number, k: number) => schwelle + (1 - Math.exp(-k * (x - schwelle))) / k;
  const steigung = (k: number) =>
    (faktorZuDb(bogen(ende * 1.001, k)) - faktorZuDb(bogen(ende, k))) / faktorZuDb(1.001);
  let [von, bis] = [0.1, 10_000];
  for (let i = 0; i < 15; i++) {
    const k = Math.sqrt(von * bis);
    if (steigung(k) < 1 / ratio) bis = k;
    else von = k;
  }
  const lautestes = faktorZuDb(bogen(ende, Math.sqrt(von * bis))) - (schwelleDb + knieDb) / ratio;
  return dbZuFaktor(-0.6 * lautestes);
}

/** What no equaliser needs to go beyond, in dB. */
const STAERKSTE = 24;

const zahl = (wert: number) => String(Math.round(wert * 1000) / 1000 + 0);

/** Decibels that the filter's measure of noise lies above the noise, and at least below what is said. */
const UEBER_RAUSCHEN = 13;
const UNTER_SPRACHE = 9;
/** The measure for a recording that nobody has measured yet. */
const RAUSCHEN = -40;

/** Most noise gets softer towards high tones: decibels by which each of the filter's bands differs from the measure. */
const BANDRAUSCHEN = [12, 10, 8, 6, 5, 3, 2, 0, -1, -3, -4, -5, -6, -7, -8].join('|');

/** What counts as noise: above that "s" and "t" would go with it, since they are softer than the rest of a voice. */
const rauschmass = (pegel: Tonpegel | undefined) =>
  pegel ? begrenzt(Math.min(pegel.leise + UEBER_RAUSCHEN, pegel.laut - UNTER_SPRACHE), -80, -20) : RAUSCHEN;

/** Noise reduction. The filter gives its sound late, by two of its steps of an eightieth of a second. */
const entrauscht = (menge: number, rate: number, pegel: Tonpegel | undefined) => [
  `afftdn=nr=${zahl(12 + 85 * Math.min(1, menge))}:nf=${zahl(rauschmass(pegel))}:nt=c:bn=${BANDRAUSCHEN}`,
  `atrim=start_sample=${2 * Math.floor(rate / 80)}`,
  'asetpts=PTS-STARTPTS',
];

/** A clip's noise reduction, equaliser and compressor as FFmpeg filters for sound of a sample rate; `pegel`: its file's. */
export function klangFfmpeg(
  { entrauschen = 0, eq, kompressor = 0 }: Clip,
  rate: number,
  pegel?: Tonpegel,
): string[] {
  const { tief = 0, mitte = 0, hoch = 0 } = eq ?? {};
  const { schwelleDb, ratio, aufholen } = kompressorWerte(kompressor);
  const { greifen, loslassen, knieDb } = KOMPRESSOR;
  const band = (name: string, gain: number, hz: number, weite: string) =>
    `${name}=g=${zahl(begrenzt(gain, -STAERKSTE, STAERKSTE))}:f=${hz}:${weite}`;
  // `bass` and `treble` are steeper than the browser's shelves.
  const regal = 't=s:w=1';
  return [
    ...(entrauschen > 0 ? entrauscht(entrauschen, rate, pegel) : []),
    tief !== 0 && band('lowshelf', tief, BAENDER.tief, regal),
    mitte !== 0 && band('equalizer', mitte, BAENDER.mitte, `t=q:w=${MITTENGUETE}`),
    hoch !== 0 && band('highshelf', hoch, BAENDER.hoch, regal),
    kompressor > KOMPRESSOR.ab &&
      `acompressor=threshold=${zahl(schwelleDb)}dB:ratio=${zahl(ratio)}:attack=${greifen * 1000}:release=${loslassen * 1000}:knee=${knieDb}dB:makeup=${zahl(aufholen)}`,
  ].filter((filter) => filter !== false);
}
