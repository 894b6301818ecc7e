/*
 * Loads a file from the network to the disk and works out its size and digests while the bytes
 * pass through. `dateiLaden` leads: it has `mitDatei` obtain an answer that really is a file,
 * `schreiben` store it under a temporary name, and the caller's check judge the result before the
 * file gets its final name. `dateiwerte` measures a file that is already there in the same way, so
 * both results can be compared directly. The temporary name depends on the target alone, so two
 * loads to one target must not run at the same time.
 */
import { createHash } from 'node:crypto';
import { createReadStream, createWriteStream } from 'node:fs';
import { mkdir, rm } from 'node:fs/promises';
import { dirname } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { umbenennen } from '../../skripte/umbenennen.mjs';
import type { Arbeit } from '../../src/lib/arbeit.ts';
import type { Ladestand } from '../../src/lib/updates/typen.ts';
import type { Cookies } from '../netz/abruf.ts';
import { textLesen } from '../netz/textlesen.ts';
import { anfrage, type Netzantwort } from './anfrage.ts';
import { bestaetigungsAdresse, driveDateiId, driveDirekt } from './drive.ts';

/**
 * Shortest time between two progress reports, so that a fast connection doesn't flood the receiver
 * with one per block.
 */
const MELDEN_MS = 100;
const SEITENGRENZE = 2_000_000;

/** What is known of the bytes of a file. */
export interface Dateiwerte {
  bytes: number;
  /** Hexadecimal, lower case. */
  sha256: string;
  /** Base64. */
  sha512: string;
}

/**
 * Good for one file only: `werte` closes both digests, after which neither `legen` nor a second
 * `werte` is possible.
 */
function waage() {
  const [kurz, lang] = [createHash('sha256'), createHash('sha512')];
  let bytes = 0;
  return {
    legen: (block: Uint8Array) => {
      bytes += block.length;
      kurz.update(block);
      lang.update(block);
    },
    werte: (): Dateiwerte => ({ bytes, sha256: kurz.digest('hex'), sha512: lang.digest('base64') }),
  };
}

/** Size and digests of a file as it lies on the disk now. */
export async function dateiwerte(pfad: string): Promise<Dateiwerte> {
  const { legen, werte } = waage();
  for await (const block of createReadStream(pfad)) legen(block);
  return werte();
}

export interface Ladewahl extends Partial<Arbeit<Ladestand>> {
  /** Throws when the file isn't the one that was promised; it is gone then. */
  pruefen?: (werte: Dateiwerte) => void;
}

/** Downloads a file. Its name appears once it is whole and checked, and nothing of it stays otherwise. */
export async function dateiLaden(
  adresse: string,
  ziel: string,
  { signal, melden, pruefen }: Ladewahl = {},
): Promise<Dateiwerte> {
  // Lies beside the target, so that the final step is a rename within one folder and not a copy.
  const teil = `${ziel}.teil`;
  await mkdir(dirname(ziel), { recursive: true });
  // A remnant of an interrupted run has to go first, because `schreiben` refuses to open a file
  // that exists.
  await rm(teil, { force: true });
  try {
    const werte = await mitDatei(adresse, signal, (antwort) => schreiben(antwort, teil, melden));
    // Before the rename, so that a file that fails the check never appears under its final name
    // and one that already lies there stays as it was.
    pruefen?.(werte);
    await umbenennen(teil, ziel);
    return werte;
  } catch (fehler) {
    // A failure to tidy up is swallowed, or it would hide the error that the caller needs to see.
    await rm(teil, { force: true }).catch(() => {});
    throw fehler;
  }
}

const istSeite = ({ kopf }: Netzantwort) => kopf.get('content-type')?.includes('text/html') ?? false;

/** Asks for a file and gets past the page that Google Drive puts before large ones. */
function mitDatei<T>(
  adresse: string,
  signal: AbortSignal | undefined,
  lesen: (antwort: Netzantwort) => Promise<T>,
): Promise<T> {
  const id = driveDateiId(adresse);
  // `beiSeite` decides what happens when a page comes instead of a file. The first request looks
  // for a way on, the second gives up, so there are two requests at most and no loop.
  const holen = (von: string, beiSeite: (seite: Netzantwort) => Promise<T>, cookies?: Cookies) =>
    anfrage(von, { signal, cookies }, (antwort) => {
      // Stands before the look at the status, so an HTML answer that arrives here with another
      // status is treated as a page and not reported as a bare HTTP number.
      if (istSeite(antwort)) return beiSeite(antwort);
      if (antwort.status !== 200) throw new Error(`HTTP ${antwort.status}`);
      return lesen(antwort);
    });

  return holen(id ? driveDirekt(id) : adresse, async ({ bloecke, cookies }) => {
    // For an address outside Drive `id` is empty; the page is then not even read, and the error
    // follows at once.
    const weiter = id && bestaetigungsAdresse(await textLesen(bloecke, SEITENGRENZE), id);
    if (!weiter)
      throw new Error(
        'Die Adresse liefert eine Webseite statt einer Datei. Ist der Link öffentlich freigegeben („Jeder mit dem Link")?',
      );
    const gesperrt = async () => {
      throw new Error(
        'Google gibt die Datei nicht heraus – meist ist das Download-Kontingent erschöpft. Später erneut versuchen oder einen anderen Speicherort nehmen.',
      );
    };
    // The cookies of the first answer go along, so that the second request continues the same
    // visit.
    return holen(weiter, gesperrt, cookies);
  });
}

async function schreiben(
  { kopf, bloecke }: Netzantwort,
  pfad: string,
  melden: Ladewahl['melden'],
): Promise<Dateiwerte> {
  // 0 stands for an unknown size, when the header is missing or no number. The value only serves
  // the progress reports; nothing here compares it with what arrived.
  const gesamt = Number(kopf.get('content-length')) || 0;
  const { legen, werte } = waage();
  // Starting at minus infinity makes the very first block send a report, without waiting for the
  // interval.
  let [geladen, gemeldet] = [0, Number.NEGATIVE_INFINITY];
  async function* gewogen() {
    for await (const block of bloecke) {
      legen(block);
      geladen += block.length;
      if (performance.now() - gemeldet >= MELDEN_MS) {
        gemeldet = performance.now();
        melden?.({ geladen, gesamt });
      }
      yield block;
    }
  }
  // `pipeline` makes the network wait for the disk, and closes the file when either side fails.
  // The flag "wx" fails on an existing file instead of overwriting it.
  await pipeline(gewogen, createWriteStream(pfad, { flags: 'wx' }));
  // The last blocks may have fallen into the pause between two reports, so the final figure is
  // sent once more.
  melden?.({ geladen, gesamt });
  return werte();
}
