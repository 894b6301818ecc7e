/** How long the model hub may send nothing, in milliseconds. */
const STILLE_MS = 45_000;

/**
 * How the model library fetches files. From the hub nothing comes any more once the signal aborts, and a hub that falls
 * silent fails: all models of the page would wait for it.
 */
export const hubAbruf =
  (signal: AbortSignal): typeof fetch =>
  async (adresse, wahl) => {
    if (!/^https?:/.test(String(adresse))) return fetch(adresse, wahl);
    const stille = new AbortController();
    let frist: ReturnType<typeof setTimeout>;
    const ruhe = () => clearTimeout(frist);
    const lebenszeichen = () => {
      ruhe();
      frist = setTimeout(
        () => stille.abort(new Error('Der Modellserver schickt nichts mehr (Zeitgrenze).')),
        STILLE_MS,
      );
    };
    lebenszeichen();
    try {
      const antwort = await fetch(adresse, { ...wahl, signal: AbortSignal.any([signal, stille.signal]) });
      const stuecke = new TransformStream<Uint8Array, Uint8Array>({
        transform: (stueck, weiter) => {
          lebenszeichen();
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
