/** What a page sends to the host over its line. */
export type VonSeite =
  | { art: 'anfrage'; nr: number; kanal: string; argumente: unknown[] }
  | { art: 'notiz'; kanal: string; argumente: unknown[] };

/** Tells the host that a long message follows by POST: the text and each piece of bytes with its length. */
export interface Ankuendigung {
  art: 'paket';
  nr: number;
  marke: string;
  laengen: number[];
}

/** What the host sends to a page. Big replies wait under an address where the page picks them up once. */
export type ZurSeite =
  | { art: 'antwort'; nr: number; wert?: unknown }
  | { art: 'fehler'; nr: number; text: string }
  | { art: 'abholen'; nr: number; adresse: string; form: 'bytes' | 'json' }
  /** Where the announced message with this number may be posted, once. */
  | { art: 'einwerfen'; nr: number; adresse: string }
  | { art: 'ereignis'; kanal: string; daten: unknown[] };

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

/** Address of the page's socket, followed by the window's `kennung`. */
export const LEITUNG_ROUTE = '/leitung/';

/** Replies whose JSON is longer are picked up over HTTP. */
export const ABHOLEN_AB = 1_000_000;

/** Messages whose JSON is longer are posted, so that they hold up nothing else on the socket. */
export const EINWERFEN_AB = 100_000;
