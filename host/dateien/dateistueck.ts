import { open } from 'node:fs/promises';
import { befristet, Fristfehler } from '../auftraege/befristet.ts';
import { dateistand, FAEDEN } from './nachsehen.ts';

/** Longest that a drive may take for a few bytes: it may have to turn, or to fetch the file from elsewhere. */
const FRIST_MS = 60_000;
const ZU_LANG = 'das Lesen dauert zu lange';
/** What a drive doesn't answer can't be taken back, and keeps one of the threads that saving needs, too. */
const HOECHSTENS = FAEDEN * 0.375;
let unbeantwortet = 0;

async function lesen(pfad: string, ab: number, laenge: number): Promise<Buffer> {
  const griff = await open(pfad);
  try {
    const { buffer, bytesRead } = await griff.read(Buffer.alloc(laenge), 0, laenge, ab);
    return buffer.subarray(0, bytesRead);
  } finally {
    await griff.close();
  }
}

/**
 * Reads some bytes of a file of the user's; fewer where it ends before. Fails when there is no such file, and with a
 * `Fristfehler` when its drive doesn't answer.
 */
export async function dateistueck(pfad: string, ab: number, laenge: number): Promise<Buffer> {
  // A pipe would wait for somebody who writes.
  await dateistand(pfad);
  if (unbeantwortet >= HOECHSTENS) throw new Fristfehler(ZU_LANG);
  const stueck = lesen(pfad, ab, laenge);
  try {
    return await befristet(stueck, FRIST_MS, ZU_LANG);
  } catch (fehler) {
    if (fehler instanceof Fristfehler) {
      unbeantwortet += 1;
      const doch = () => {
        unbeantwortet -= 1;
      };
      stueck.then(doch, doch);
    }
    throw fehler;
  }
}
