import {
  type Ankuendigung,
  EINWERFEN_AB,
  type Fensterausweis,
  LEITUNG_ROUTE,
  type VonSeite,
  type ZurSeite,
} from '../lib/leitung/nachrichten.ts';
import { buendeln, einpacken, istBytes } from '../lib/leitung/paket.ts';
import { DATEIABLAGE, SCHALE } from '../lib/leitung/schalenkanaele.ts';
import type { Leitung } from './velmo.ts';

const NEUER_VERSUCH_MS = 500;
const ABGERISSEN = 'Die Verbindung zu Velmo ist abgerissen. Versuch es noch einmal.';

interface Wartend {
  fertig: (wert: unknown) => void;
  fehler: (grund: Error) => void;
}

/** The page's line to our own desktop shell: one socket, and HTTP for what is long. */
export function leitungOeffnen({ kennung }: Fensterausweis): Leitung {
  const wartend = new Map<number, Wartend>();
  const abos = new Map<string, Set<(...daten: unknown[]) => void>>();
  const dateien = new Map<number, File>();
  /** Long messages that wait for the address to which they may be posted. */
  const pakete = new Map<number, Promise<Uint8Array<ArrayBuffer>>>();
  let nummer = 0;
  let socket: WebSocket;
  /** What was said before the line stood. */
  let aufgestaut: string[] = [];

  const verbinden = () => {
    socket = new WebSocket(`ws://${location.host}${LEITUNG_ROUTE}${kennung}`);
    socket.onopen = () => {
      for (const text of aufgestaut) socket.send(text);
      aufgestaut = [];
    };
    socket.onmessage = ({ data }) => annehmen(JSON.parse(data) as ZurSeite);
    socket.onclose = () => {
      // The host has forgotten these requests; nobody would ever answer them.
      for (const { fehler } of wartend.values()) fehler(new Error(ABGERISSEN));
      wartend.clear();
      pakete.clear();
      aufgestaut = [];
      setTimeout(verbinden, NEUER_VERSUCH_MS);
    };
  };

  const schicken = (text: string) => {
    if (socket.readyState === WebSocket.OPEN) socket.send(text);
    else aufgestaut.push(text);
  };

  const sagen = (nr: number, nachricht: VonSeite) => {
    const paket = einpacken(nachricht);
    if (paket.bytes.length === 0 && paket.json.length < EINWERFEN_AB) return schicken(paket.json);
    const { laengen, block } = buendeln(paket);
    pakete.set(nr, block);
    const ankuendigung: Ankuendigung = { art: 'paket', nr, marke: paket.marke, laengen };
    schicken(JSON.stringify(ankuendigung));
  };

  const einwerfen = async (nr: number, adresse: string) => {
    const paket = pakete.get(nr);
    pakete.delete(nr);
    try {
      // Not as a blob: the browser keeps those until it tidies up, and refuses more after some hundred MB.
      await uebertragen(adresse, { method: 'POST', body: await paket });
    } catch (grund) {
      wartend.get(nr)?.fehler(grund as Error);
      wartend.delete(nr);
    }
  };

  const annehmen = (nachricht: ZurSeite) => {
    if (nachricht.art === 'ereignis') {
      for (const rueckruf of abos.get(nachricht.kanal) ?? []) rueckruf(...nachricht.daten);
      return;
    }
    if (nachricht.art === 'einwerfen') {
      void einwerfen(nachricht.nr, nachricht.adresse);
      return;
    }
    const anfrage = wartend.get(nachricht.nr);
    wartend.delete(nachricht.nr);
    if (!anfrage) return;
    if (nachricht.art === 'antwort') anfrage.fertig(nachricht.wert);
    else if (nachricht.art === 'fehler') anfrage.fehler(new Error(nachricht.text));
    else abholen(nachricht.adresse, nachricht.form).then(anfrage.fertig, anfrage.fehler);
  };

  const anfragen = (kanal: string, argumente: unknown[]) =>
    new Promise<unknown>((fertig, fehler) => {
      const nr = ++nummer;
      sagen(nr, { art: 'anfrage', nr, kanal, argumente: reisefertig(argumente) });
      wartend.set(nr, { fertig, fehler });
    });

  Object.defineProperty(globalThis, DATEIABLAGE, { value: dateien });
  verbinden();

  return {
    anfragen,
    notieren: (kanal, argumente) =>
      sagen(++nummer, { art: 'notiz', kanal, argumente: reisefertig(argumente) }),
    abonnieren: (kanal, rueckruf) => {
      const menge = abos.get(kanal) ?? new Set();
      abos.set(kanal, menge);
      // A function of its own, so that the same callback can subscribe twice.
      const eigener = (...daten: unknown[]) => rueckruf(...daten);
      menge.add(eigener);
      return () => void menge.delete(eigener);
    },
    pfadVonDatei: async (datei) => {
      if (!(datei instanceof File)) return '';
      const nr = ++nummer;
      dateien.set(nr, datei);
      try {
        return String(await anfragen(SCHALE.pfad, [nr]));
      } catch {
        return '';
      } finally {
        dateien.delete(nr);
      }
    },
  };
}

async function abholen(adresse: string, form: 'bytes' | 'json'): Promise<unknown> {
  const antwort = await uebertragen(adresse);
  return form === 'bytes' ? antwort.arrayBuffer() : antwort.json();
}

async function uebertragen(adresse: string, wie?: RequestInit): Promise<Response> {
  const antwort = await fetch(adresse, wie).catch(() => null);
  if (!antwort?.ok) throw new Error(ABGERISSEN);
  return antwort;
}

/**
 * Only plain data and bytes travel: a member that stands as an event handler gets the event along, which
 * stays here. JSON turns what was left out into null; at the end it stays away, so that the handler's own value holds.
 */
function reisefertig(argumente: unknown[]): unknown[] {
  const werte = argumente.map((wert) => (istDaten(wert) ? wert : undefined));
  return werte.slice(0, werte.findLastIndex((wert) => wert !== undefined) + 1);
}

function istDaten(wert: unknown): boolean {
  if (typeof wert !== 'object' || wert === null) return typeof wert !== 'function';
  return (
    Array.isArray(wert) || istBytes(wert) || [Object.prototype, null].includes(Object.getPrototypeOf(wert))
  );
}
