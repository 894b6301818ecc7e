/** Redirects that are followed. */
const UMLEITUNGEN = 6;

/** Only this machine may answer without encryption: a test's own server. */
const istHier = ({ protocol, hostname }: URL) =>
  protocol === 'http:' && ['127.0.0.1', '[::1]', 'localhost'].includes(hostname);

/**
 * Asks for what is to be kept or run. Every hop of a redirect must be encrypted, which `fetch` doesn't see to by
 * itself. `koepfe` are the headers of all hops, the last first: some servers name size and digest on the way.
 */
export async function abrufen(
  adresse: string | URL,
  { signal, kopf }: { signal?: AbortSignal; kopf?: Record<string, string> } = {},
): Promise<{ antwort: Response; koepfe: Headers[] }> {
  const koepfe: Headers[] = [];
  let ort = new URL(adresse);
  while (koepfe.length <= UMLEITUNGEN) {
    if (ort.protocol !== 'https:' && !istHier(ort))
      throw new Error(`${ort.host} antwortet nur unverschlüsselt; von dort lädt Velmo nichts.`);
    const antwort = await fetch(ort, { redirect: 'manual', signal, headers: kopf });
    koepfe.unshift(antwort.headers);
    const weiter = antwort.headers.get('location');
    if (antwort.status < 300 || antwort.status >= 400 || !weiter) return { antwort, koepfe };
    await antwort.body?.cancel();
    ort = new URL(weiter, ort);
  }
  throw new Error(`${ort.host} leitet immer nur weiter.`);
}
