/** What a page sends to the host. */
export type VonSeite =
  | { art: 'anfrage'; nr: number; kanal: string; argumente: unknown[] }
  | { art: 'notiz'; kanal: string; argumente: unknown[] }
  /** Bytes follow, each as a message of its own, and then the message with a `marke` in place of each. */
  | { art: 'bytes'; marke: string };

/** What the host sends to a page. */
export type ZurSeite =
  | { art: 'antwort'; nr: number; wert?: unknown }
  | { art: 'fehler'; nr: number; text: string }
  | { art: 'ereignis'; kanal: string; daten: unknown[] }
  /** A big reply, or a message's bytes, wait under addresses where the page picks them up once. */
  | { art: 'abholen'; nr: number; adresse: string }
  | { art: 'paket'; json: string; marke: string; adressen: string[] };

/** What the shell tells the bridge script of a window before its page runs. */
export interface Fensterausweis {
  kennung: string;
  art: 'editor' | 'splash' | 'meldung' | 'rechner';
  /** The page draws its own frame: dragging and resizing go through the host. */
  rahmenlos: boolean;
  groesseFest: boolean;
  /** What the window starts with, such as the text of a message. */
  beigabe?: unknown;
}

/** Name of the global that carries the `Fensterausweis` until the bridge script has read it. */
export const AUSWEIS = 'velmoAusweis';

/** Address of the page's socket for requests, notices and events, followed by the window's `kennung`. */
export const LEITUNG_ROUTE = '/leitung/';

/** The same for a second socket that carries what is long, so that it holds nothing else up. */
export const FRACHT_ROUTE = '/fracht/';

/** Messages whose JSON is longer go as freight, and so does everything with bytes. */
export const FRACHT_AB = 100_000;

/** Longest single message in bytes; longer text fits into no string of the host. */
export const GROESSTE_NACHRICHT = 512 * 1024 ** 2;

/** Replies whose JSON is longer are picked up over HTTP. */
export const ABHOLEN_AB = 1_000_000;
