import { dateistueck } from '../dateien/dateistueck.ts';

/** Bytes in which a photo has said how it was held and what its colours mean; a small copy of it may stand before that. */
const KOPF = 512 * 1024;

/** The beginning of a photo. */
export const fotokopf = (datei: string): Promise<Buffer> => dateistueck(datei, 0, KOPF);
