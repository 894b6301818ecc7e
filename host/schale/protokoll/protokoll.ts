/*
 * Writes commands as numbered JSON messages and sorts what comes back: a message with an `id`
 * settles the promise waiting in `offen`, one without goes to the listeners in `hoerer`. Once a
 * pipe fails or the incoming one closes, all open commands reject and later ones do so at once.
 */
import type { Readable, Writable } from 'node:stream';
import type { ProtocolMapping } from 'devtools-protocol/types/protocol-mapping';
import { befristet } from '../../auftraege/befristet.ts';

/** Longest wait for an answer; a browser that is stopped or stuck gives none. */
const ANTWORT_MS = 20_000;

type Befehle = ProtocolMapping.Commands;
type Ereignisse = ProtocolMapping.Events;

/** The browser's remote control. Events carry the session of the page that they come from. */
export interface Protokoll {
  senden<M extends keyof Befehle>(
    befehl: M,
    parameter?: Befehle[M]['paramsType'][0],
    sitzung?: string,
  ): Promise<Befehle[M]['returnType']>;
  /** Gives the function that ends the subscription. */
  auf<E extends keyof Ereignisse>(
    ereignis: E,
    rueckruf: (daten: Ereignisse[E][0], sitzung?: string) => void,
  ): () => void;
}

interface Nachricht {
  id?: number;
  result?: unknown;
  error?: { message: string };
  method?: string;
  params?: unknown;
  sessionId?: string;
}

/** Speaks with the browser over its two debugging pipes: JSON messages, each ended by a zero byte. */
export function protokollUeber(hin: Writable, her: Readable): Protokoll {
  const offen = new Map<number, { fertig: (wert: never) => void; fehler: (grund: Error) => void }>();
  const hoerer = new Map<string, Set<(daten: never, sitzung?: string) => void>>();
  let nummer = 0;
  let zu = false;

  const verteilen = (nachricht: Nachricht) => {
    if (nachricht.id === undefined) {
      for (const rueckruf of hoerer.get(nachricht.method ?? '') ?? [])
        rueckruf(nachricht.params as never, nachricht.sessionId);
      return;
    }
    const anfrage = offen.get(nachricht.id);
    // Taken out first, so each command is settled once; an unknown number is ignored.
    offen.delete(nachricht.id);
    if (nachricht.error) anfrage?.fehler(new Error(nachricht.error.message));
    else anfrage?.fertig(nachricht.result as never);
  };

  // Holds the bytes of a message whose end has not come yet. After the chunks `{"id":1` and
  // `}\0{"id"` the first message is joined and handed out, and the last 5 bytes wait here.
  // Decoding only the joined bytes keeps a character whole that two chunks share.
  let teile: Buffer[] = [];
  her.on('data', (daten: Buffer) => {
    let von = 0;
    for (let ende = daten.indexOf(0); ende >= 0; ende = daten.indexOf(0, von)) {
      teile.push(daten.subarray(von, ende));
      const text = Buffer.concat(teile).toString();
      teile = [];
      von = ende + 1;
      verteilen(JSON.parse(text) as Nachricht);
    }
    if (von < daten.length) teile.push(daten.subarray(von));
  });

  // May run more than once, as an error and a close can both come; the second time `offen` is
  // empty.
  const schliessen = () => {
    zu = true;
    for (const { fehler } of offen.values()) fehler(new Error('Der Browser ist beendet.'));
    offen.clear();
  };
  her.on('close', schliessen);
  her.on('error', schliessen);
  hin.on('error', schliessen);

  return {
    senden: (befehl, parameter, sitzung) => {
      const antwort = new Promise<never>((fertig, fehler) => {
        if (zu) return fehler(new Error('Der Browser ist beendet.'));
        const id = ++nummer;
        offen.set(id, { fertig, fehler });
        // JSON escapes a zero character inside a text, so the raw one can only mean the end.
        // Without `sitzung` the field `sessionId` is left out.
        hin.write(`${JSON.stringify({ id, method: befehl, params: parameter, sessionId: sitzung })}\0`);
      });
      return befristet(antwort, ANTWORT_MS, 'Der Browser antwortet nicht.');
    },
    auf: (ereignis, rueckruf) => {
      const menge = hoerer.get(ereignis) ?? new Set();
      // A set holds the same function once, so subscribing it twice still gives one call per
      // event.
      hoerer.set(ereignis, menge.add(rueckruf));
      return () => menge.delete(rueckruf);
    },
  };
}
