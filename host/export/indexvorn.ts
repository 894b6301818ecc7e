/** Samples that a packet of compressed sound holds. */
const PAKET = 1024;
/** Bytes that the index of an MP4 or MOV takes at the most for a picture, for a packet of sound, and in any case. */
const JE_BILD = 48;
const JE_PAKET = 32;
const GRUND = 20_000;

/**
 * Arguments that keep room for the index at the front of a film, so that players on the net begin at once. Moved there
 * afterwards, all of the film would be written a second time, and some network folders don't allow it.
 */
export function indexVorn(dauer: number, rate: number, bilder = 0): string[] {
  const pakete = Math.ceil((dauer * rate) / PAKET);
  return ['-moov_size', String(bilder * JE_BILD + pakete * JE_PAKET + GRUND)];
}
