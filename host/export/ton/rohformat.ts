/** The film's sound has two channels. */
export const KANAELE = 2;

/** Arguments for sound on its way from one run to the next: 32-bit floats, all channels in turn, no head. */
export const roh = (rate: number): string[] => ['-f', 'f32le', '-ar', String(rate), '-ac', String(KANAELE)];
