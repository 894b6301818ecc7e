import { Abgebrochen } from '../lib/abbruch.ts';

/** How long the model hub may send nothing, and how soon a cancel reaches a download, in milliseconds. */
const STILLE_MS = 45_000;
const NACHSEHEN_MS = 200;

/**
 * How the model library fetches files. From the hub nothing comes any more once the job is cancelled, and a hub that
 * falls silent fails: all models of the page would wait for it.
 */
export const hubAbruf =
  (abbruch: () => boolean): typeof fetch =>
  async (adresse, wahl) => {
    if (!/^https?:/.test(String(adresse))) return fetch(adresse, wahl);
    const ende = new AbortController();
    let zuletzt = performance.now();
    const wache = setInterval(() => {
      if (abbruch()) ende.abort(new Abgebrochen());
      else if (performance.now() - zuletzt > STILLE_MS)
        ende.abort(new Error('Der Modellserver schickt nichts mehr (Zeitgrenze).'));
    }, NACHSEHEN_MS);
    const ruhe = () => clearInterval(wache);
    ende.signal.addEventListener('abort', ruhe);
    try {
      const antwort = await fetch(adresse, { ...wahl, signal: ende.signal });
      const stuecke = new TransformStream<Uint8Array, Uint8Array>({
        transform: (stueck, weiter) => {
          zuletzt = performance.now();
          weiter.enqueue(stueck);
        },
        flush: ruhe,
      });
      return new Response(antwort.body?.pipeThrough(stuecke), antwort);
    } catch (fehler) {
      ruhe();
      throw fehler;
    }
  };
