import type { ZurSeite } from '../lib/leitung/nachrichten.ts';
import { auspacken, type Bytes } from '../lib/leitung/paket.ts';

const NEUER_VERSUCH_MS = 500;
const ABGERISSEN = 'Die Verbindung zu Velmo ist abgerissen. Versuch es noch einmal.';

interface Wartend {
  fertig: (wert: unknown) => void;
  fehler: (grund: Error) => void;
}

/** One socket between page and host. */
export interface Strang {
  sagen(stueck: string | Bytes): void;
  /** The answer to the request that was sent with this number; fails when the socket breaks before. */
  antwort(nr: number): Promise<unknown>;
}

/** Opens a socket that comes back by itself when it breaks. */
export function strangOeffnen(
  adresse: string,
  aufEreignis: (kanal: string, daten: unknown[]) => void,
): Strang {
  const wartend = new Map<number, Wartend>();
  let socket: WebSocket | undefined;
  /** What was said before the socket stood. */
  let aufgestaut: (string | Blob)[] = [];

  const verbinden = () => {
    const neuer = new WebSocket(`ws://${location.host}${adresse}`);
    socket = neuer;
    neuer.onopen = () => {
      for (const stueck of aufgestaut) neuer.send(stueck);
      aufgestaut = [];
    };
    neuer.onmessage = ({ data }) => annehmen(JSON.parse(data) as ZurSeite);
    neuer.onclose = () => {
      // The host has forgotten these requests; nobody would ever answer them.
      for (const { fehler } of wartend.values()) fehler(new Error(ABGERISSEN));
      wartend.clear();
      aufgestaut = [];
      setTimeout(verbinden, NEUER_VERSUCH_MS);
    };
  };

  const annehmen = (nachricht: ZurSeite) => {
    if (nachricht.art === 'ereignis') return aufEreignis(nachricht.kanal, nachricht.daten);
    if (nachricht.art === 'paket') return void auspackenLassen(nachricht);
    const anfrage = wartend.get(nachricht.nr);
    wartend.delete(nachricht.nr);
    if (!anfrage) return;
    if (nachricht.art === 'antwort') anfrage.fertig(nachricht.wert);
    else if (nachricht.art === 'fehler') anfrage.fehler(new Error(nachricht.text));
    else
      abholen(nachricht.adresse)
        .then((antwort) => antwort.json())
        .then(anfrage.fertig, anfrage.fehler);
  };

  const auspackenLassen = async ({ json, marke, adressen }: Extract<ZurSeite, { art: 'paket' }>) => {
    const holen = async (adresse: string) => (await abholen(adresse)).arrayBuffer();
    const bytes = await Promise.all(adressen.map(holen)).catch(() => null);
    const nachricht = auspacken(json, marke, bytes ?? []) as ZurSeite;
    if (bytes) annehmen(nachricht);
    // An event without its bytes says nothing; a request is answered in any case.
    else if (nachricht.art === 'antwort') annehmen({ art: 'fehler', nr: nachricht.nr, text: ABGERISSEN });
  };

  // The host pushes as soon as the socket stands; by then the page's own scripts have subscribed.
  if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', verbinden);
  else verbinden();
  return {
    sagen: (stueck) => {
      if (socket?.readyState === WebSocket.OPEN) socket.send(stueck);
      // The caller may change its bytes before they can go.
      else aufgestaut.push(typeof stueck === 'string' ? stueck : new Blob([stueck]));
    },
    antwort: (nr) => new Promise((fertig, fehler) => wartend.set(nr, { fertig, fehler })),
  };
}

async function abholen(adresse: string): Promise<Response> {
  const antwort = await fetch(adresse).catch(() => null);
  if (!antwort?.ok) throw new Error(ABGERISSEN);
  return antwort;
}
