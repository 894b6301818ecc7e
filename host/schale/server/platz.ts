import { createHash, createHmac, randomUUID, timingSafeEqual } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import { join } from 'node:path';

/** Below the ports that systems hand out by themselves. */
const ERSTER_PORT = 20_000;
const PORTS = 10_000;
const VERSUCHE = 20;
const KLOPFZEICHEN = 5;
/** Longest wait for a program that writes its last files. */
const ENDE_MS = 15_000;

/** Name of the cookie without which the server answers nobody. */
export const COOKIE = 'velmo';

/** Address that a second start of the program asks for. */
export const ZWEITER_START = '/zweiter-start';
/** What is asked, and the proof of knowing the secret that goes with it. */
const FRAGE = 'velmo-frage';
const SIEGEL = 'velmo-siegel';

/**
 * Every user of the machine can hold a port and ask one. So neither side names the secret, and each proves that it has
 * it, with a random number that no earlier knock had.
 */
const siegel = (geheim: string, ...worte: unknown[]): string =>
  createHmac('sha256', geheim).update(worte.join(' ')).digest('hex');

/** Whether two secret texts are the same, in a time that doesn't tell where they differ. */
export function gleich(a: string, b: string): boolean {
  const [links, rechts] = [Buffer.from(a), Buffer.from(b)];
  return links.length === rechts.length && timingSafeEqual(links, rechts);
}

/** Answers a second start, which wants to see the open window: 503 tells that the program is about to end. */
export function klopfenBeantworten(
  { headers }: IncomingMessage,
  antwort: ServerResponse,
  geheim: string,
  aufZweitenStart: () => boolean,
): void {
  const frage = String(headers[FRAGE]);
  const bekannt = gleich(String(headers[SIEGEL]), siegel(geheim, 'frage', frage));
  const status = !bekannt ? 403 : aufZweitenStart() ? 204 : 503;
  antwort.writeHead(status, bekannt ? { [SIEGEL]: siegel(geheim, status, frage) } : {}).end();
}

/**
 * Lets the server listen on the port that belongs to the data folder. The port keeps the pages' storage
 * from one start to the next, and having it is the proof that the program runs only once.
 * Gives null when the program runs already; it then has heard of this start.
 */
export async function platzNehmen(server: Server, daten: string, geheim: string): Promise<number | null> {
  const merkzettel = join(daten, 'laeuft.json');
  const stelle = createHash('sha256').update(daten).digest().readUInt32BE() % PORTS;
  const schluss = Date.now() + ENDE_MS;
  for (let versuch = 0; versuch < VERSUCHE; ) {
    const port = ERSTER_PORT + ((stelle + versuch) % PORTS);
    if (await lauschen(server, port)) {
      merken(daten, merkzettel, { port, geheim });
      return port;
    }
    const wer = await anklopfen(merkzettel, port);
    if (wer === 'laeuft') return null;
    if (wer === 'endet' && Date.now() < schluss) await pause();
    else versuch++;
  }
  throw new Error('Velmo findet auf diesem Rechner keinen freien Anschluss für seine Fenster.');
}

interface Notiz {
  port: number;
  geheim: string;
}

function merken(daten: string, merkzettel: string, notiz: Notiz): void {
  try {
    mkdirSync(daten, { recursive: true });
    writeFileSync(merkzettel, JSON.stringify(notiz), { mode: 0o600 });
  } catch (grund) {
    const frage = 'Ist das Laufwerk voll oder schreibgeschützt?';
    throw new Error(`Velmo kann in seinem Ordner nichts ablegen: ${daten}. ${frage}`, { cause: grund });
  }
}

const pause = () => new Promise((weiter) => setTimeout(weiter, 100));

function lauschen(server: Server, port: number): Promise<boolean> {
  return new Promise((fertig, fehler) => {
    const frei = () => {
      server.off('error', belegt);
      fertig(true);
    };
    const belegt = (grund: NodeJS.ErrnoException) => {
      server.off('listening', frei);
      if (grund.code === 'EADDRINUSE' || grund.code === 'EACCES') fertig(false);
      else fehler(grund);
    };
    server.once('listening', frei);
    server.once('error', belegt);
    server.listen(port, '127.0.0.1');
  });
}

/** Asks who holds the port. The other start may have written its note only just now. */
async function anklopfen(merkzettel: string, port: number): Promise<'laeuft' | 'endet' | 'fremd'> {
  for (let zeichen = 0; zeichen < KLOPFZEICHEN; zeichen++) {
    try {
      const notiz = JSON.parse(readFileSync(merkzettel, 'utf8')) as Notiz;
      if (notiz.port === port) {
        const frage = randomUUID();
        const { status, headers } = await fetch(`http://127.0.0.1:${port}${ZWEITER_START}`, {
          headers: { [FRAGE]: frage, [SIEGEL]: siegel(notiz.geheim, 'frage', frage) },
          signal: AbortSignal.timeout(2000),
        });
        const echt = gleich(headers.get(SIEGEL) ?? '', siegel(notiz.geheim, status, frage));
        if (echt && status === 204) return 'laeuft';
        if (echt && status === 503) return 'endet';
      }
    } catch {}
    await pause();
  }
  return 'fremd';
}
