import {
  type Fensterausweis,
  FRACHT_AB,
  FRACHT_ROUTE,
  GROESSTE_NACHRICHT,
  LEITUNG_ROUTE,
  type VonSeite,
} from '../lib/leitung/nachrichten.ts';
import { type Bytes, einpacken, istBytes } from '../lib/leitung/paket.ts';
import { DATEIABLAGE, SCHALE } from '../lib/leitung/schalenkanaele.ts';
import { type Strang, strangOeffnen } from './strang.ts';
import type { Leitung } from './velmo.ts';

/**
 * The browser frees blobs only when it tidies up the page's memory, where they hardly count; once they fill
 * 500 MB, each new one is broken.
 */
const BLOBS_HOECHSTENS = 150_000_000;
const ZU_GROSS = 'Das ist zu groß: Velmo nimmt höchstens 512 MB auf einmal an.';

/** The page's line to our own desktop shell: a socket, one more for what is long, and HTTP for big replies. */
export function leitungOeffnen({ kennung }: Fensterausweis): Leitung {
  const abos = new Map<string, Set<(...daten: unknown[]) => void>>();
  const dateien = new Map<number, readonly File[]>();
  let nummer = 0;

  const verteilen = (kanal: string, daten: unknown[]) => {
    for (const rueckruf of abos.get(kanal) ?? []) rueckruf(...daten);
  };
  const leitung = strangOeffnen(LEITUNG_ROUTE + kennung, verteilen);
  let fracht: Strang | undefined;
  /** Bytes in blobs that the browser may still keep. */
  let inBlobs = 0;

  /** Gives the socket that carries the message, and the answer to it. */
  const senden = (nachricht: VonSeite): Strang => {
    const { json, marke, bytes } = einpacken(nachricht);
    if (bytes.length === 0 && json.length < FRACHT_AB) {
      leitung.sagen(json);
      return leitung;
    }
    if ([json, ...bytes].some((stueck) => laenge(stueck) > GROESSTE_NACHRICHT)) throw new Error(ZU_GROSS);
    fracht ??= strangOeffnen(FRACHT_ROUTE + kennung, verteilen);
    if (bytes.length > 0) fracht.sagen(JSON.stringify({ art: 'bytes', marke } satisfies VonSeite));
    for (const stueck of bytes) {
      fracht.sagen(stueck);
      if (stueck instanceof Blob) inBlobs += stueck.size;
    }
    fracht.sagen(json);
    if (inBlobs > BLOBS_HOECHSTENS) {
      inBlobs = 0;
      senden({ art: 'notiz', kanal: SCHALE.blobs, argumente: [] });
    }
    return fracht;
  };

  const anfragen = async (kanal: string, argumente: unknown[]) => {
    const nr = ++nummer;
    return senden({ art: 'anfrage', nr, kanal, argumente: reisefertig(argumente) }).antwort(nr);
  };

  Object.defineProperty(globalThis, DATEIABLAGE, { value: dateien });

  return {
    anfragen,
    notieren: (kanal, argumente) => void senden({ art: 'notiz', kanal, argumente: reisefertig(argumente) }),
    abonnieren: (kanal, rueckruf) => {
      const menge = abos.get(kanal) ?? new Set();
      abos.set(kanal, menge);
      // A function of its own, so that the same callback can subscribe twice.
      const eigener = (...daten: unknown[]) => rueckruf(...daten);
      menge.add(eigener);
      return () => void menge.delete(eigener);
    },
    pfadeVonDateien: async (liste) => {
      const nr = ++nummer;
      dateien.set(nr, liste);
      try {
        return (await anfragen(SCHALE.pfade, [nr])) as string[];
      } catch {
        return [];
      } finally {
        dateien.delete(nr);
      }
    },
  };
}

function laenge(stueck: string | Bytes): number {
  if (typeof stueck === 'string') return stueck.length;
  return stueck instanceof Blob ? stueck.size : stueck.byteLength;
}

/**
 * Only plain data and bytes travel: a member that stands as an event handler gets the event along, which
 * stays here. JSON turns what was left out into null; at the end it stays away, so that the handler's own
 * value holds.
 */
function reisefertig(argumente: unknown[]): unknown[] {
  const werte = argumente.map((wert) => (istDaten(wert) ? wert : undefined));
  return werte.slice(0, werte.findLastIndex((wert) => wert !== undefined) + 1);
}

function istDaten(wert: unknown): boolean {
  if (typeof wert !== 'object' || wert === null) return typeof wert !== 'function';
  if (Array.isArray(wert) || istBytes(wert)) return true;
  return [Object.prototype, null].includes(Object.getPrototypeOf(wert));
}
