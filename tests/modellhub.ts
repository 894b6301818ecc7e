import { createHash } from 'node:crypto';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';

/** Answers a request for a file of a model in its own way. */
export type Hubantwort = (antwort: ServerResponse, anfrage: IncomingMessage) => void;

/** A model hub on this machine that has every file of every model; `anders` names those that it answers in another way. */
export async function modellhub(anders: Record<string, Hubantwort> = {}) {
  const gefragt: string[] = [];
  const server = createServer((anfrage, antwort) => {
    const [modell = '', datei = ''] = anfrage.url!.slice(1).split('/resolve/main/');
    gefragt.push(datei);
    const tun = anders[datei] ?? ((wie) => wie.end(hubinhalt(modell, datei)));
    tun(antwort, anfrage);
  });
  await new Promise<void>((fertig) => server.listen(0, '127.0.0.1', fertig));
  return {
    basis: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    /** Files that were asked for, in order. */
    gefragt,
    anders,
    schliessen: () => {
      server.closeAllConnections();
      server.close();
    },
  };
}

export const hubinhalt = (modell: string, datei: string) => `${modell}/${datei}`;

export const sha256 = (inhalt: string) => createHash('sha256').update(inhalt).digest('hex');
