/*
 * Runs real HTTP servers against a temporary data folder and checks which port `platzNehmen` gives
 * each start when another start, an ending run or a foreign program is in the way.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { klopfenBeantworten, platzNehmen } from './platz.ts';

/** A start of the program, as far as its place goes. */
async function start(daten: string, stand: 'laeuft' | 'endet' | 'fremd' = 'laeuft') {
  const server = createServer((anfrage, antwort) => {
    // A foreign program accepts every request without looking at the secret.
    if (stand === 'fremd') antwort.writeHead(204).end();
    else klopfenBeantworten(anfrage, antwort, 'geheim', () => stand === 'laeuft');
  });
  onTestFinished(() => beenden(server));
  return { server, port: await platzNehmen(server, daten, 'geheim') };
}

/**
 * `close` alone would wait for connections that are still open, so these are cut as well.
 */
function beenden(server: Server): void {
  server.close();
  server.closeAllConnections();
}

function datenordner(): string {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-platz-'));
  onTestFinished(() => rmSync(ordner, { recursive: true }));
  return ordner;
}

it('of two starts at the same moment one runs', async () => {
  const daten = datenordner();
  const ports = (await Promise.all([start(daten), start(daten)])).map(({ port }) => port);
  // The start that loses gets no port, which the filter drops.
  expect(ports.filter(Boolean)).toHaveLength(1);
});

it('a start right after closing waits for the end of the last run and takes its place', async () => {
  const daten = datenordner();
  const alter = await start(daten, 'endet');
  // The old run still holds the port when the second start begins, so getting the same number
  // proves that it waited.
  setTimeout(() => beenden(alter.server), 300);
  expect((await start(daten)).port).toBe(alter.port);
});

it('another program on the port moves ours to the next one, even when it claims to be ours', async () => {
  const daten = datenordner();
  const fremd = await start(daten, 'fremd');
  expect((await start(daten)).port).toBe(fremd.port! + 1);
});

it('a folder that takes no files is named', async () => {
  // A plain file stands where a folder is needed, so nothing can be created beneath it; the
  // message must name that file.
  const datei = join(datenordner(), 'datei');
  writeFileSync(datei, '');
  await expect(start(join(datei, 'Velmo'))).rejects.toThrow(`nichts ablegen: ${datei}`);
});
