/*
 * Sends one request through a line with a faked socket and checks that the page ends up with the
 * whole value, whether the reply comes over the socket itself or has to be fetched from the pickup
 * under the address it names.
 */
import { EventEmitter } from 'node:events';
import type { ServerResponse } from 'node:http';
import { expect, test } from 'vitest';
import type { WebSocket } from 'ws';
import type { ZurSeite } from '../../../src/lib/leitung/nachrichten.ts';
import { Jsontext } from '../../../src/lib/leitung/paket.ts';
import { Abholung } from '../server/abholung.ts';
import { Seitenleitung } from './leitung.ts';

/** What a page gets for a request that is answered with `wert`. */
async function antwortAuf(wert: unknown): Promise<unknown> {
  const abholung = new Abholung();
  const gesendet = new Promise<ZurSeite>((fertig) => {
    // Has just what the line touches; `readyState` must equal `OPEN`, or the reply would be
    // dropped silently.
    const socket = Object.assign(new EventEmitter(), {
      OPEN: 1,
      readyState: 1,
      send: (json: string) => fertig(JSON.parse(json)),
    });
    new Seitenleitung(socket as unknown as WebSocket, abholung, { anfrage: async () => wert, notiz() {} });
    // The constructor has attached its listener by now, and `false` marks the frame as text.
    socket.emit('message', JSON.stringify({ art: 'anfrage', nr: 1, kanal: 'k', argumente: [] }), false);
  });
  const nachricht = await gesendet;
  if (nachricht.art === 'antwort') return nachricht.wert;
  if (nachricht.art !== 'abholen') throw new Error(nachricht.art);
  return new Promise((fertig) =>
    abholung.ausgeben(nachricht.adresse, {
      setHeader() {},
      end: (inhalt: string | Uint8Array) => fertig(JSON.parse(Buffer.from(inhalt as string).toString())),
    } as unknown as ServerResponse),
  );
}

test.each([
  ['short', 'Grüße "\\ 🎬'],
  ['long', 'Grüße "\\ 🎬'.repeat(100_000)],
])(
  'a page gets the value of a %s text that was JSON already, with all that stands around it',
  async (_, name) => {
    const projekt = { name, clips: [{ id: 'c' }] };
    const data = new Jsontext(Buffer.from(JSON.stringify(projekt, null, 2)), projekt);
    // `path` and `daneben` stand on either side of the inserted text, so a cut at the wrong place
    // would show.
    expect(await antwortAuf({ path: '/a', data, daneben: null })).toEqual({
      path: '/a',
      data: projekt,
      daneben: null,
    });
  },
);
