import { createServer, type IncomingHttpHeaders, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';

const ANTWORT = {
  status: 'completed',
  output_text: 'ja',
  usage: { input_tokens: 10, output_tokens: 5 },
};

type Antwort = (antwort: ServerResponse) => void;

/** An answer in JSON, or a text as it is. */
export const mit =
  (wert: unknown, status = 200): Antwort =>
  (antwort) =>
    void antwort.writeHead(status).end(typeof wert === 'string' ? wert : JSON.stringify(wert));

/** Stands in for the online language model, on this machine. Whoever asks it loads `umleitung.mjs` first. */
export async function sprachdienst() {
  const dienst = {
    /** Everything that was asked of it. */
    gefragt: [] as { url?: string; kopf: IncomingHttpHeaders; koerper: Record<string, unknown> }[],
    antworten: mit(ANTWORT),
    basis: '',
    beenden: () => {
      server.closeAllConnections();
      server.close();
    },
  };
  const server = createServer(async (anfrage, antwort) => {
    const teile: Buffer[] = [];
    for await (const teil of anfrage) teile.push(teil);
    const koerper = JSON.parse(String(Buffer.concat(teile)) || '{}');
    dienst.gefragt.push({ url: anfrage.url, kopf: anfrage.headers, koerper });
    dienst.antworten(antwort);
  });
  await new Promise<void>((bereit) => server.listen(0, '127.0.0.1', bereit));
  dienst.basis = `https://127.0.0.1:${(server.address() as AddressInfo).port}/v1`;
  return dienst;
}
