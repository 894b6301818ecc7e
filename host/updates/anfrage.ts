import { istDatensatz } from '../../src/lib/datensatz.ts';

/** Longest silence of a server; how long an answer takes in all doesn't matter. */
const STILLE_MS = 30_000;
const WEITERLEITUNGEN = 6;
const TEXTGRENZE = 4 * 1024 * 1024;

/** Cookies by the origin that set them: no other one ever gets them. */
export type Cookies = ReadonlyMap<string, readonly string[]>;

/** What failures are called. */
const WORTE = {
  still: 'Zeitüberschreitung',
  zuGross: 'Antwort zu groß',
  status: (status: number) => `HTTP ${status}`,
};
export type Fehlerworte = typeof WORTE;

export interface Anfragewahl {
  signal?: AbortSignal;
  stilleMs?: number;
  kopf?: Record<string, string>;
  cookies?: Cookies;
  worte?: Fehlerworte;
}

/** An answer whose body has yet to be read. */
export interface Netzantwort {
  status: number;
  kopf: Headers;
  cookies: Cookies;
  bloecke: AsyncIterable<Uint8Array>;
}

const istDieserRechner = ({ hostname }: URL) => /^(localhost|127(\.\d+){3}|\[::1\])$/.test(hostname);

/** What comes over these connections gets installed, so that only tests on this machine may do without https. */
function sichereAdresse(adresse: string, von?: URL): URL {
  if (!URL.canParse(adresse, von?.href))
    throw new Error('Das ist keine Webadresse. Eine Update-Adresse beginnt mit „https://".');
  const url = new URL(adresse, von);
  const hier = istDieserRechner(url) && (!von || istDieserRechner(von));
  if (url.protocol !== 'https:' && !(url.protocol === 'http:' && hier))
    throw new Error(
      `Updates holt Velmo nur über https, „${url.protocol}//${url.host}" ist nicht verschlüsselt.`,
    );
  if (url.username || url.password)
    throw new Error('In der Update-Adresse stehen Zugangsdaten. Velmo holt Updates nur ohne Anmeldung.');
  return url;
}

/** Asks for an address, follows its redirects and hands the answer to `lesen`. The connection ends with it. */
export async function anfrage<T>(
  adresse: string,
  { signal, stilleMs = STILLE_MS, kopf: eigenerKopf, cookies, worte = WORTE }: Anfragewahl,
  lesen: (antwort: Netzantwort) => Promise<T>,
): Promise<T> {
  const ende = new AbortController();
  const abbruch = AbortSignal.any([ende.signal, ...(signal ? [signal] : [])]);
  const gesammelt = new Map(cookies);
  let url = sichereAdresse(adresse);

  /** Waits for the network alone: a slow disk is no silence of the server. */
  const vomNetz = async <R>(warten: () => Promise<R>, misslungen: string): Promise<R> => {
    const frist = setTimeout(() => ende.abort(new Error(worte.still)), stilleMs);
    try {
      return await warten();
    } catch (fehler) {
      abbruch.throwIfAborted();
      throw new Error(misslungen, { cause: fehler });
    } finally {
      clearTimeout(frist);
    }
  };

  async function* bloecke(antwort: Response): AsyncGenerator<Uint8Array> {
    const leser = antwort.body?.getReader();
    const abgerissen = `Die Verbindung zu ${url.host} ist abgerissen. Versuch es noch einmal.`;
    while (leser) {
      const { done, value } = await vomNetz(() => leser.read(), abgerissen);
      if (done) return;
      yield value;
    }
  }

  try {
    for (let weiter = 0; weiter <= WEITERLEITUNGEN; weiter++) {
      const eigene = gesammelt.get(url.origin) ?? [];
      const headers = {
        'user-agent': 'Velmo-Update/1.0',
        // Sizes and digests are those of the file itself.
        'accept-encoding': 'identity',
        ...(eigene.length > 0 && { cookie: eigene.join('; ') }),
        ...eigenerKopf,
      };
      const antwort = await vomNetz(
        () => fetch(url, { redirect: 'manual', signal: abbruch, headers }),
        `Keine Verbindung zu ${url.host} – bist du online?`,
      );
      const neue = antwort.headers.getSetCookie().map((cookie) => cookie.split(';', 1)[0]!);
      gesammelt.set(url.origin, [...eigene, ...neue]);

      const { status, headers: kopf } = antwort;
      const ziel = kopf.get('location');
      if (status < 300 || status > 399 || !ziel)
        return await lesen({ status, kopf, cookies: gesammelt, bloecke: bloecke(antwort) });
      await antwort.body?.cancel();
      url = sichereAdresse(ziel, url);
    }
    throw new Error('Zu viele Weiterleitungen');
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

/** Reads text until it is longer than the limit. */
export async function textLesen(bloecke: AsyncIterable<Uint8Array>, grenze: number): Promise<string> {
  const leser = new TextDecoder();
  let text = '';
  for await (const block of bloecke) {
    text += leser.decode(block, { stream: true });
    if (text.length > grenze) return text;
  }
  return text + leser.decode();
}

/** The record that a text holds as JSON; fails with the given sentence. */
export function jsonLesen(text: string, sonst: string): Record<string, unknown> {
  try {
    const wert: unknown = JSON.parse(text);
    if (istDatensatz(wert)) return wert;
  } catch {}
  throw new Error(sonst);
}
