import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';

export type Netzhandler = (anfrage: IncomingMessage, antwort: ServerResponse) => void;
/** What lies behind a path: a redirect, a file, a record as JSON, or whatever a function does. */
export type Netzinhalt = { nach: string } | Buffer | object | Netzhandler;

/** A server of this machine alone. */
export async function lokalerServer(antworten: Netzhandler) {
  const server = createServer(antworten);
  await new Promise<void>((steht) => server.listen(0, '127.0.0.1', steht));
  return {
    adresse: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    schliessen: () => {
      server.closeAllConnections();
      server.close();
    },
  };
}

/** One with files by their paths. `gefragt` are the paths that were asked for. */
export async function netzserver(inhalte: Record<string, Netzinhalt> = {}) {
  const gefragt: string[] = [];
  const server = await lokalerServer((anfrage, antwort) => {
    const [pfad] = anfrage.url!.split('?');
    gefragt.push(pfad!);
    const inhalt = inhalte[pfad!];
    if (!inhalt) antwort.writeHead(404).end();
    else if (typeof inhalt === 'function') (inhalt as Netzhandler)(anfrage, antwort);
    else if ('nach' in inhalt) antwort.writeHead(302, { location: String(inhalt.nach) }).end();
    else antwort.end(Buffer.isBuffer(inhalt) ? inhalt : JSON.stringify(inhalt));
  });
  return { ...server, inhalte, gefragt };
}
