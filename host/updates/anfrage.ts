import { istDatensatz } from '../../src/lib/datensatz.ts';
import { type Abrufwahl, abrufen, type Cookies } from '../netz/abruf.ts';
import { textLesen } from '../netz/textlesen.ts';

/** Longest silence of a server; how long an answer takes in all doesn't matter. */
const STILLE_MS = 30_000;
const TEXTGRENZE = 4 * 1024 * 1024;

/** What failures are called. */
const WORTE = {
  still: 'Zeitüberschreitung',
  zuGross: 'Antwort zu groß',
  status: (status: number) => `HTTP ${status}`,
};
export type Fehlerworte = typeof WORTE;

export interface Anfragewahl extends Pick<Abrufwahl, 'signal' | 'kopf' | 'cookies'> {
  stilleMs?: number;
  worte?: Fehlerworte;
}

/** An answer whose body has yet to be read. */
export interface Netzantwort {
  status: number;
  kopf: Headers;
  cookies: Cookies;
  bloecke: AsyncIterable<Uint8Array>;
}

/** Asks for an address and hands the answer to `lesen`. The connection ends with it, or when the server falls silent. */
export async function anfrage<T>(
  adresse: string,
  { signal, stilleMs = STILLE_MS, worte = WORTE, kopf, ...wahl }: Anfragewahl,
  lesen: (antwort: Netzantwort) => Promise<T>,
): Promise<T> {
  const ende = new AbortController();
  const abbruch = AbortSignal.any([ende.signal, ...(signal ? [signal] : [])]);

  /** Waits for the network alone: a slow disk is no silence of the server. */
  const vomNetz = async <R>(warten: (gehoert: () => void) => Promise<R>, misslungen: string): Promise<R> => {
    const uhr = setTimeout(() => ende.abort(new Error(worte.still)), stilleMs);
    try {
      return await warten(() => uhr.refresh());
    } catch (fehler) {
      abbruch.throwIfAborted();
      // That is how `fetch` speaks of the network.
      throw fehler instanceof TypeError ? new Error(misslungen, { cause: fehler }) : fehler;
    } finally {
      clearTimeout(uhr);
    }
  };

  async function* bloecke(leser: ReadableStreamDefaultReader<Uint8Array> | undefined) {
    while (leser) {
      const { done, value } = await vomNetz(
        () => leser.read(),
        'Die Verbindung ist abgerissen. Versuch es noch einmal.',
      );
      if (done) return;
      yield value;
    }
  }

  try {
    // Sizes and digests are those of the file, not of a packed answer.
    const eigene = { 'user-agent': 'Velmo-Update/1.0', 'accept-encoding': 'identity', ...kopf };
    const { antwort, cookies } = await vomNetz(
      (gehoert) => abrufen(adresse, { ...wahl, kopf: eigene, signal: abbruch, gehoert }),
      'Keine Verbindung – bist du online?',
    );
    const { status, headers, body } = antwort;
    return await lesen({ status, kopf: headers, cookies, bloecke: bloecke(body?.getReader()) });
  } finally {
    ende.abort();
  }
}

/** The text of a small answer. */
export function textHolen(
  adresse: string,
  { grenze = TEXTGRENZE, ...wahl }: Anfragewahl & { grenze?: number } = {},
): Promise<string> {
  const { worte = WORTE } = wahl;
  return anfrage(adresse, wahl, async ({ status, bloecke }) => {
    if (status !== 200) throw new Error(worte.status(status));
    const text = await textLesen(bloecke, grenze);
    if (text.length > grenze) throw new Error(worte.zuGross);
    return text;
  });
}

/** The record that a text holds as JSON; fails with the given sentence. */
export function jsonLesen(text: string, sonst: string): Record<string, unknown> {
  try {
    const wert: unknown = JSON.parse(text);
    if (istDatensatz(wert)) return wert;
  } catch {}
  throw new Error(sonst);
}
