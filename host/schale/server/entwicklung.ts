import { type IncomingMessage, request, type ServerResponse } from 'node:http';
import { ablehnen } from './senden.ts';

/** Hands a request for a page on to the development server, so that its pages keep our origin. */
export function weiterleiten(anfrage: IncomingMessage, antwort: ServerResponse, server: string): void {
  const { host } = new URL(server);
  const { method, headers, url = '/' } = anfrage;
  request(new URL(url, server), { method, headers: { ...headers, host } }, (quelle) => {
    antwort.writeHead(quelle.statusCode ?? 502, quelle.headers);
    quelle.pipe(antwort);
  })
    .on('error', () => ablehnen(antwort, 502))
    .end();
}
