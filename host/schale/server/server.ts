import { randomBytes } from 'node:crypto';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { join, sep } from 'node:path';
import { type WebSocket, WebSocketServer } from 'ws';
import { FRACHT_ROUTE, GROESSTE_NACHRICHT, LEITUNG_ROUTE } from '../../../src/lib/leitung/nachrichten.ts';
import { DATEI_ROUTE, pfadAusUrl } from '../../../src/lib/medien/adresse.ts';
import { ABHOL_ROUTE, Abholung } from './abholung.ts';
import { weiterleiten } from './entwicklung.ts';
import { COOKIE, gleich, klopfenBeantworten, platzNehmen, ZWEITER_START } from './platz.ts';
import { ablehnen, dateiSenden } from './senden.ts';

/** Where every window begins before it has its cookie and its bridge. */
export const LEERE_ROUTE = '/leer/';
const LEERE_SEITE =
  '<!doctype html><meta name="color-scheme" content="dark"><title>Velmo</title><link rel="icon" href="data:,"><style>html{background:#080b12}</style>';

/** What pages may ask outside this machine: the one with the model runtime its hub, the others nobody. */
const AUSSERHALB: Readonly<Record<string, string>> = {
  '/rechner.html': 'https://huggingface.co https://*.huggingface.co https://hf.co https://*.hf.co',
};
/**
 * Scripts come from the build alone: the user's files share our origin, and none of them may ever run. No link and no
 * script opens a further window, since the browser would show it with all its own controls.
 */
const inhaltsregel = (ursprung: string, seite: string) =>
  [
    "default-src 'self' data: blob:",
    "style-src 'self' 'unsafe-inline'",
    `script-src ${ursprung}/assets/ 'wasm-unsafe-eval'`,
    `connect-src 'self' data: blob: ${AUSSERHALB[seite] ?? ''}`,
    'sandbox allow-same-origin allow-scripts allow-forms allow-modals allow-downloads allow-pointer-lock',
  ].join('; ');

/** The running server, as the windows need it. */
export interface Seitenserver {
  /** Origin of all pages, such as "http://127.0.0.1:4711". */
  ursprung: string;
  /** The cookie without which no request is answered. */
  cookie: { name: string; wert: string };
  abholung: Abholung;
  schliessen(): void;
}

export interface Serverangaben {
  /** Folder with the built pages. */
  seiten: string;
  /** Development server that gives the pages in place of the folder. */
  entwicklung?: string;
  /** The program's data folder; one program runs for each. */
  daten: string;
  /** A window's page opens one of its two sockets. */
  aufSocket(kennung: string, socket: WebSocket, fracht: boolean): void;
  /** Shows the open window; false while the program ends. */
  aufZweitenStart(): boolean;
}

/**
 * Serves pages, local media and the windows' lines to this program's own browser and to nobody else.
 * Gives null when the program runs already.
 */
export async function serverStarten(auftrag: Serverangaben): Promise<Seitenserver | null> {
  const geheim = randomBytes(32).toString('hex');
  const abholung = new Abholung();
  const server = createServer((anfrage, antwort) => {
    antworten(anfrage, antwort).catch(() => ablehnen(antwort, 400));
  });
  const port = await platzNehmen(server, auftrag.daten, geheim);
  if (port === null) return null;
  const wirt = `127.0.0.1:${port}`;
  const ursprung = `http://${wirt}`;

  const richtigerWirt = ({ headers }: IncomingMessage) =>
    headers.host === wirt && (headers.origin === undefined || headers.origin === ursprung);
  const eigen = (anfrage: IncomingMessage) =>
    richtigerWirt(anfrage) && gleich(cookieLesen(anfrage.headers.cookie), geheim);

  async function antworten(anfrage: IncomingMessage, antwort: ServerResponse): Promise<void> {
    const { pathname } = new URL(anfrage.url ?? '/', ursprung);
    antwort.setHeader('Cache-Control', 'no-store');
    antwort.setHeader('X-Content-Type-Options', 'nosniff');
    antwort.setHeader('Cross-Origin-Opener-Policy', 'same-origin');
    antwort.setHeader('Cross-Origin-Embedder-Policy', 'require-corp');
    antwort.setHeader('Cross-Origin-Resource-Policy', 'same-origin');
    if (anfrage.method !== 'GET' && anfrage.method !== 'HEAD') return ablehnen(antwort, 405);
    if (pathname.startsWith(LEERE_ROUTE) && richtigerWirt(anfrage)) {
      antwort.setHeader('Content-Type', 'text/html; charset=utf-8');
      antwort.end(LEERE_SEITE);
      return;
    }
    if (pathname === ZWEITER_START && richtigerWirt(anfrage))
      return klopfenBeantworten(anfrage, antwort, geheim, auftrag.aufZweitenStart);
    if (!eigen(anfrage)) return ablehnen(antwort, 403);
    if (pathname.startsWith(ABHOL_ROUTE)) return abholung.ausgeben(pathname, antwort);
    if (pathname.startsWith(`${DATEI_ROUTE}/`)) {
      const pfad = pfadAusUrl(pathname);
      // Opened as a page, the user's file must not act in the program's name.
      antwort.setHeader('Content-Security-Policy', 'sandbox');
      return pfad ? dateiSenden(anfrage, antwort, pfad) : ablehnen(antwort, 404);
    }
    if (auftrag.entwicklung) return weiterleiten(anfrage, antwort, auftrag.entwicklung);
    const seite = seitenpfad(auftrag.seiten, pathname);
    if (!seite) return ablehnen(antwort, 404);
    antwort.setHeader('Content-Security-Policy', inhaltsregel(ursprung, pathname));
    return dateiSenden(anfrage, antwort, seite);
  }

  const sockets = new WebSocketServer({ noServer: true, maxPayload: GROESSTE_NACHRICHT });
  server.on('upgrade', (anfrage, socket, kopf) => {
    // Whoever hangs up before the answer is no failure of ours.
    socket.on('error', () => {});
    const pfad = anfrage.url ?? '';
    const route = [LEITUNG_ROUTE, FRACHT_ROUTE].find((anfang) => pfad.startsWith(anfang));
    if (!route || anfrage.headers.origin !== ursprung || !eigen(anfrage)) {
      socket.end('HTTP/1.1 403 Forbidden\r\n\r\n');
      return;
    }
    sockets.handleUpgrade(anfrage, socket, kopf, (offen) =>
      auftrag.aufSocket(pfad.slice(route.length), offen, route === FRACHT_ROUTE),
    );
  });

  return {
    ursprung,
    cookie: { name: COOKIE, wert: geheim },
    abholung,
    schliessen: () => {
      server.close();
      server.closeAllConnections();
    },
  };
}

/** File of a page's address; null when the address leaves the folder. */
function seitenpfad(ordner: string, pathname: string): string | null {
  try {
    const pfad = join(ordner, decodeURIComponent(pathname));
    return pfad.startsWith(ordner + sep) && !pfad.includes('\0') ? pfad : null;
  } catch {
    return null;
  }
}

function cookieLesen(kopf = ''): string {
  const paar = kopf.split('; ').find((eintrag) => eintrag.startsWith(`${COOKIE}=`));
  return paar?.slice(COOKIE.length + 1) ?? '';
}
