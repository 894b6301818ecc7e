import { createHash } from 'node:crypto';
import { open, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import type { Arbeit } from '../../src/lib/arbeit.ts';
import { freierPlatz } from '../dateien/freierplatz.ts';
import { abrufen } from '../netz/abruf.ts';

/** From the request until the answer begins, in milliseconds. */
const ANTWORT_MS = 30_000;
/** Without a single new byte. */
const STILLE_MS = 45_000;
/** For the whole file, even while bytes keep coming. */
const GANZ_MS = 900_000;

/** The longest waits for a file. */
export const UHREN = { antwort: ANTWORT_MS, stille: STILLE_MS, ganz: GANZ_MS };
export type Uhren = typeof UHREN;

/** Bytes in a millisecond that every connection manages; a file too large for `ganz` may take as long as that needs. */
const MINDESTTEMPO = 250;

/** Bytes of a file that have come, and how many it has; 0 when nobody says. */
export interface Downloadstand {
  gelesen: number;
  gesamt: number;
}

/**
 * Downloads one file, piece by piece onto the disk, under three clocks: a server that accepts and never answers, one that
 * falls silent, and one that only trickles all look alive to the system for hours. Size and digest are compared with
 * what the server names. What has come stays in `ziel`, also after a failure.
 */
export async function mitUhren(
  adresse: string,
  ziel: string,
  { signal, melden }: Arbeit<Downloadstand>,
  uhren: Uhren = UHREN,
): Promise<void> {
  const zuLang = new AbortController();
  const uhr = (ms: number, satz: string) => setTimeout(() => zuLang.abort(new Error(satz)), ms);
  const NICHT_GEANTWORTET = 'Der Modellserver hat nicht geantwortet (Zeitgrenze).';
  const anfang = performance.now();
  const antwortUhr = uhr(uhren.antwort, NICHT_GEANTWORTET);
  const laufende = [antwortUhr];
  try {
    const { antwort, koepfe } = await abrufen(adresse, {
      signal: AbortSignal.any([signal, zuLang.signal]),
      // Packed, its length would not be that of the file.
      kopf: { 'accept-encoding': 'identity' },
    });
    clearTimeout(antwortUhr);
    if (!antwort.ok || !antwort.body) throw new Error(`HTTP ${antwort.status}`);
    const { gesamt, sha256 } = angaben(koepfe);
    // A disk filled to the brim would stop projects from being saved.
    if ((await freierPlatz(dirname(ziel))) < gesamt) throw new Error('ENOSPC');

    const ganz = Math.max(uhren.ganz, gesamt / MINDESTTEMPO) - (performance.now() - anfang);
    const stille = uhr(
      uhren.stille,
      `Der Modellserver hat ${Math.round(uhren.stille / 1000)} s lang nichts mehr geschickt (Zeitgrenze).`,
    );
    laufende.push(stille, uhr(ganz, NICHT_GEANTWORTET));

    const summe = createHash('sha256');
    let gelesen = 0;
    const stuecke = async function* (quelle: AsyncIterable<Uint8Array>) {
      for await (const stueck of quelle) {
        stille.refresh();
        summe.update(stueck);
        gelesen += stueck.length;
        melden({ gelesen, gesamt });
        yield stueck;
        // The server isn't to blame for a disk that takes its time.
        stille.refresh();
      }
    };
    const datei = await open(ziel, 'w');
    try {
      await writeFile(datei, stuecke(antwort.body as unknown as AsyncIterable<Uint8Array>));
      if (gelesen === 0) throw new Error('leere Antwort');
      if (gesamt && gelesen !== gesamt) throw new Error('Die Datei kam nicht vollständig an.');
      if (sha256 && summe.digest('hex') !== sha256)
        throw new Error('Die Datei kam beschädigt an: Ihre Prüfsumme stimmt nicht.');
      // Else a power cut could leave a file of the right size without its content.
      await datei.sync();
    } finally {
      await datei.close();
    }
  } catch (fehler) {
    signal.throwIfAborted();
    zuLang.signal.throwIfAborted();
    if (fehler instanceof TypeError && fehler.message === 'terminated')
      throw new Error('Die Verbindung ist abgerissen.', { cause: fehler });
    throw fehler;
  } finally {
    for (const eine of laufende) clearTimeout(eine);
  }
}

/** Size and digest as the hub names them: for its large files on the hop before the storage that holds them. */
function angaben(koepfe: Headers[]): { gesamt: number; sha256: string | null } {
  const [letzter] = koepfe;
  const vomHub = (name: string) => koepfe.map((kopf) => kopf.get(name)).find(Boolean) ?? '';
  const [sha256 = null] = /\b[\da-f]{64}\b/.exec(vomHub('x-linked-etag')) ?? [];
  const laenge = letzter?.get('content-encoding') ? 0 : letzter?.get('content-length');
  return { gesamt: Number(vomHub('x-linked-size') || laenge) || 0, sha256 };
}
