import { readFileSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished, vi } from 'vitest';
import { type Netzhandler, type Netzinhalt, netzserver } from '../../tests/netzserver.ts';
import { dateiLaden } from './laden.ts';
import { pruefen } from './manifest.ts';
import type { Updateumgebung } from './umgebung.ts';

/**
 * Ids have to be long enough for the patterns: a folder page yields only those of 25 to 50
 * characters, and these have 27 and 28.
 */
const DATEI = 'datei_1234567890-1234567890';
const MANIFEST = 'manifest_1234567890-12345678';
const seite =
  (html: string, kopf = {}): Netzhandler =>
  (_anfrage, antwort) =>
    antwort.writeHead(200, { 'content-type': 'text/html; charset=utf-8', ...kopf }).end(html);

/** A shared drive on this machine: what goes to Google's addresses arrives there. */
async function drive(inhalte: Record<string, Netzinhalt>) {
  const netz = await netzserver(inhalte);
  const wirklich = fetch;
  vi.stubGlobal('fetch', (ort: URL, wahl: RequestInit) => {
    expect(ort.hostname).toMatch(/^drive\.(usercontent\.)?google\.com$/);
    return wirklich(netz.adresse + ort.pathname + ort.search, wahl);
  });
  onTestFinished(() => {
    vi.unstubAllGlobals();
    netz.schliessen();
  });
}

it('finds the manifest in a shared folder, however its name is written', async () => {
  // `String.raw` keeps `\x22` as four characters, the way quotes are escaped in the page's script;
  // the search has to turn them back first.
  const eintrag = (id: string, name: string) => String.raw`[\x22${id}\x22,\x22ordner\x22 , \x22${name}\x22]`;
  await drive({
    '/drive/folders/ordner_1234567890-1234567890': seite(
      `<script>${eintrag(DATEI, 'Velmo.exe')},${eintrag(MANIFEST, 'VELMO-Update.json')}</script>`,
    ),
    '/download': ({ url }, antwort) =>
      antwort.end(url?.includes(`?id=${MANIFEST}&`) ? '{"version":"9.1.0"}' : 'falsch'),
  });
  // The account part `u/0` and the query must not get into the id: the server knows only the plain
  // folder path.
  const adresse = 'https://drive.google.com/drive/u/0/folders/ordner_1234567890-1234567890?usp=sharing';
  const umgebung: Updateumgebung = { jetzt: '2.3.0', installiert: false, system: 'linux', prozessor: 'x64' };
  expect(await pruefen(adresse, umgebung)).toMatchObject({
    version: '9.1.0',
    neuer: true,
    fehlt: 'Für linux/x64 ist in der Update-Datei kein Paket eingetragen.',
  });
});

it('confirms the download of a large file once, with the cookies of the question', async () => {
  // The `&` shows that values are encoded: unencoded, `uuid=a&b` would arrive as `a`, and the
  // question would come again.
  const frage = '<input name="confirm" value="t"><input type="hidden" name="uuid" value="a&b">';
  await drive({
    '/download': (anfrage, antwort) => {
      const { searchParams } = new URL(anfrage.url!, 'http://x');
      const bestaetigt = searchParams.get('confirm') === 't' && searchParams.get('uuid') === 'a&b';
      // The cookie has to come back without its attribute `Secure`, just as `marke=1`.
      if (bestaetigt && anfrage.headers.cookie === 'marke=1') antwort.end('Film');
      else seite(frage, { 'set-cookie': 'marke=1; Secure' })(anfrage, antwort);
    },
  });
  const ordner = await mkdtemp(join(tmpdir(), 'drive-'));
  onTestFinished(() => rm(ordner, { recursive: true }));
  await dateiLaden(`https://drive.google.com/file/d/${DATEI}/view?usp=sharing`, join(ordner, 'x.zip'));
  expect(readFileSync(join(ordner, 'x.zip'), 'utf8')).toBe('Film');
});
