/*
 * Runs the page's line in Node against a real WebSocket server on this machine, with stubs for the
 * browser globals it needs. The server sends the arguments of "echo" back, cuts the socket on
 * "abreissen" and stays silent on other channels. Both tests share one line, so the second uses
 * the socket that the first made it reopen.
 */
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { WebSocket, WebSocketServer } from 'ws';
import { leitungOeffnen } from './leitung.ts';
import type { Leitung } from './velmo.ts';

let server: WebSocketServer;
let leitung: Leitung;

beforeAll(async () => {
  server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  await new Promise((fertig) => server.once('listening', fertig));
  vi.stubGlobal('WebSocket', WebSocket);
  // With "complete" the line connects at once instead of waiting for DOMContentLoaded.
  vi.stubGlobal('document', { readyState: 'complete' });
  // Port 0 lets the system choose, so the address is known only once the server listens.
  vi.stubGlobal('location', { host: `127.0.0.1:${(server.address() as AddressInfo).port}` });
  server.on('connection', (socket) =>
    socket.on('message', (daten) => {
      const { nr, kanal, argumente } = JSON.parse(String(daten));
      if (kanal === 'echo') socket.send(JSON.stringify({ art: 'antwort', nr, wert: argumente }));
      if (kanal === 'abreissen') socket.terminate();
    }),
  );
  leitung = leitungOeffnen({ kennung: 'x', art: 'editor', rahmenlos: false, groesseFest: false });
});

afterAll(() => {
  vi.unstubAllGlobals();
  server.close();
});

// Nobody answers "niemand", so only the closing socket can settle that request. The echo is then
// held back until the new socket opens, half a second later.
it('a request whose line breaks fails at once, and the next one passes over the new line', async () => {
  const haengend = leitung.anfragen('niemand', []);
  leitung.notieren('abreissen', []);
  await expect(haengend).rejects.toThrow('Die Verbindung zu Velmo ist abgerissen.');
  await expect(leitung.anfragen('echo', ['wieder da'])).resolves.toEqual(['wieder da']);
});

// The instance isn't a plain object and is dropped; as it contains itself, JSON would throw on it.
// Of the two undefined values, the inner one arrives as null to keep its place and the last is cut
// off.
it('events that a button hands along stay here, and so does what was left out at the end', async () => {
  const klick = new (class Klick {
    selbst = this;
  })();
  await expect(leitung.anfragen('echo', [klick])).resolves.toEqual([]);
  await expect(leitung.anfragen('echo', ['a', undefined, { b: 1 }, undefined])).resolves.toEqual([
    'a',
    null,
    { b: 1 },
  ]);
});
