/** Redirects that are followed. */
const UMLEITUNGEN = 6;

/** Cookies by the origin that set them: no other one ever gets them. */
export type Cookies = ReadonlyMap<string, readonly string[]>;

/** What a request can carry, and who hears of it. */
export interface Abrufwahl {
  signal?: AbortSignal;
  kopf?: Record<string, string>;
  /** What earlier answers have set. */
  cookies?: Cookies;
  /** Hears every answer, redirects included. */
  gehoert?: () => void;
}

const istHier = ({ hostname }: URL) => ['127.0.0.1', '[::1]', 'localhost'].includes(hostname);

/** The next address to ask. Only this machine may answer without encryption: a test's own server. */
function sichereAdresse(adresse: string, von?: URL): URL {
  if (!URL.canParse(adresse, von?.href))
    throw new Error('Das ist keine vollständige Webadresse. Sie beginnt mit „https://".');
  const ort = new URL(adresse, von);
  const hier = istHier(ort) && (!von || istHier(von));
  if (ort.protocol !== 'https:' && !(ort.protocol === 'http:' && hier))
    throw new Error(`${ort.host || adresse} antwortet nur unverschlüsselt; von dort lädt Velmo nichts.`);
  if (ort.username || ort.password)
    throw new Error('In der Adresse stehen Zugangsdaten. Velmo lädt nur, was ohne Anmeldung erreichbar ist.');
  return ort;
}

/**
 * Asks for what is to be kept or run. Every hop of a redirect must be encrypted, which `fetch` doesn't see to by
 * itself. `koepfe` are the headers of all hops, the last first: some servers name size and digest on the way.
 */
export async function abrufen(
  adresse: string | URL,
  { signal, kopf, cookies, gehoert }: Abrufwahl = {},
): Promise<{ antwort: Response; koepfe: Headers[]; cookies: Cookies }> {
  const koepfe: Headers[] = [];
  const gesetzt = new Map(cookies);
  let ort = sichereAdresse(String(adresse));
  while (koepfe.length <= UMLEITUNGEN) {
    const eigene = gesetzt.get(ort.origin) ?? [];
    const headers = { ...kopf, ...(eigene.length > 0 && { cookie: eigene.join('; ') }) };
    const antwort = await fetch(ort, { redirect: 'manual', signal, headers });
    gehoert?.();
    koepfe.unshift(antwort.headers);
    const neue = antwort.headers.getSetCookie().map((cookie) => cookie.split(';', 1)[0]!);
    gesetzt.set(ort.origin, [...eigene, ...neue]);
    const weiter = antwort.headers.get('location');
    if (antwort.status < 300 || antwort.status >= 400 || !weiter)
      return { antwort, koepfe, cookies: gesetzt };
    await antwort.body?.cancel();
    ort = sichereAdresse(weiter, ort);
  }
  throw new Error('Zu viele Weiterleitungen');
}
