/*
 * Downloads a model from a small local hub into a temporary folder and checks the result, the
 * files left on disk and the requests the hub saw. A test can replace the hub's answer for a
 * single file, mostly the weights, to play a broken server. The request log proves what was not
 * fetched twice, and the folder listing proves that no partial file stays behind. Tests that stop
 * a download midway first wait until its partial file exists.
 */
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { type Hubantwort, hubinhalt, modellhub, sha256 } from '../../tests/modellhub.ts';
import { schonDa } from './bestand.ts';
import { UHREN, type Uhren } from './mituhren.ts';
import { holen, nichtsMehrHolen } from './modelleholen.ts';

const MODELL = 'Xenova/multilingual-e5-small';
const GEWICHTE = 'onnx/model_quantized.onnx';

/**
 * Sets up a fresh folder and hub for one test and removes both when it finishes, also when it
 * fails. `anders` maps a file name to the answer that replaces the hub's usual one.
 */
async function aufbauen(anders: Record<string, Hubantwort> = {}) {
  const ordner = mkdtempSync(join(tmpdir(), 'velmo-modelle-'));
  const hub = await modellhub(anders);
  onTestFinished(() => {
    hub.schliessen();
    rmSync(ordner, { recursive: true, force: true });
  });
  // The given clocks are laid over the real ones, so a test shortens just the one it is about and
  // the others stay too long to fire first.
  const dorthin = (uhren?: Partial<Uhren>, signal?: AbortSignal, texte: string[] = []) =>
    holen(
      ordner,
      MODELL,
      'wasm',
      { signal, melden: ({ text, prozent }) => texte.push(`${prozent} ${text}`) },
      { basis: hub.basis, uhren: { ...UHREN, ...uhren } },
    );
  // Names without their folders, sorted. Partial files count too, which is how leftovers are
  // noticed.
  const liegt = () =>
    (readdirSync(ordner, { recursive: true, withFileTypes: true }) as { name: string; isFile(): boolean }[])
      .filter((eintrag) => eintrag.isFile())
      .map(({ name }) => name)
      .sort();
  return { ordner, hub, holen: dorthin, liegt };
}

it('a model comes whole, and what is there already is not fetched again', async () => {
  const { ordner, hub, holen } = await aufbauen();
  const texte: string[] = [];
  expect(await holen({}, undefined, texte)).toEqual({ ok: true, geholt: 4 });
  expect(readFileSync(join(ordner, MODELL, GEWICHTE), 'utf8')).toBe(hubinhalt(MODELL, GEWICHTE));
  // 75 percent, since three of the four files are in when the weights begin.
  expect(texte).toContain(`75 Modell wird geholt: ${GEWICHTE}`);
  expect(texte.at(-1)).toBe('100 Modell ist da.');

  // An empty file counts as missing, so this one alone has to come again.
  writeFileSync(join(ordner, MODELL, 'tokenizer.json'), '');
  expect(await schonDa(ordner, MODELL)).toBe(false);
  // Empties the hub's own log in place, so that what follows holds the new requests alone.
  hub.gefragt.length = 0;
  expect(await holen()).toEqual({ ok: true, geholt: 1 });
  expect(hub.gefragt).toEqual(['tokenizer.json']);
  expect(await holen()).toEqual({ ok: true, geholt: 0, schonDa: true });
});

/**
 * Answers with a bare status code; mitUhren throws it as "HTTP 404", from which grundSatz picks
 * its sentence.
 */
const status =
  (zahl: number): Hubantwort =>
  (antwort) =>
    antwort.writeHead(zahl).end('nein');
/**
 * Promises 100 bytes, sends six and leaves the connection open, so the download has begun but
 * can't end by itself.
 */
const anfangen = (antwort: Parameters<Hubantwort>[0]) => {
  antwort.writeHead(200, { 'content-length': 100 });
  antwort.write('Anfang');
};

// Each row holds the end of the test's name, the hub's answer for the weights, the exact sentence
// expected and, where waiting is the point, a shortened clock.
it.each<[string, Hubantwort, string, Partial<Uhren>?]>([
  [
    'hangs',
    () => {},
    `„${MODELL}" ließ sich nicht holen: Der Modellserver hat nicht geantwortet (Zeitgrenze).`,
    { antwort: 1500 },
  ],
  [
    'stalls',
    anfangen,
    `„${MODELL}" ließ sich nicht holen: Der Modellserver hat 1 s lang nichts mehr geschickt (Zeitgrenze).`,
    { stille: 1000 },
  ],
  [
    'trickles',
    (antwort) => {
      antwort.writeHead(200);
      // A dot every 20 ms keeps restarting the silence clock, so it takes the clock for the whole
      // file to end this. Without a length that clock stays at 1500 ms.
      const tropfen = setInterval(() => antwort.write('.'), 20);
      // Else the timer would go on writing after the download has given up.
      antwort.on('close', () => clearInterval(tropfen));
    },
    `„${MODELL}" ließ sich nicht holen: Der Modellserver hat nicht geantwortet (Zeitgrenze).`,
    { ganz: 1500 },
  ],
  [
    'breaks off',
    (antwort) => {
      anfangen(antwort);
      // The short wait lets the first bytes out, so that the break falls into the body and not
      // before the answer.
      setTimeout(() => antwort.destroy(), 20);
    },
    `„${MODELL}" ließ sich nicht holen: Die Verbindung ist abgerissen.`,
  ],
  [
    'has lost the file',
    status(404),
    `„${MODELL}" gibt es unter diesem Namen nicht mehr. Das ist ein Fehler in Velmo, nicht bei dir.`,
  ],
  [
    'is busy',
    status(429),
    `Der Modellserver hat gerade zu viele Anfragen (429). „${MODELL}" ließ sich nicht holen — in ein paar Minuten noch einmal versuchen. Bis dahin läuft Velmo ohne dieses Modell weiter.`,
  ],
  ['sends nothing', (antwort) => antwort.end(), `„${MODELL}" ließ sich nicht holen: leere Antwort`],
  [
    'sends one byte that is wrong',
    (antwort) => antwort.writeHead(200, { 'x-linked-etag': `"${sha256('gut')}"` }).end('gur'),
    `„${MODELL}" ließ sich nicht holen: Die Datei kam beschädigt an: Ihre Prüfsumme stimmt nicht.`,
  ],
  [
    'sends one byte less than it has',
    (antwort) => antwort.writeHead(200, { 'x-linked-size': '4' }).end('gut'),
    `„${MODELL}" ließ sich nicht holen: Die Datei kam nicht vollständig an.`,
  ],
  [
    'has more than the disk can hold',
    (antwort) => antwort.writeHead(200, { 'content-length': 1e15 }).end('x'),
    'Auf der Platte ist kein Platz mehr für das Modell. Der Modellordner steht in den Einstellungen unter „Leistung".',
  ],
  [
    'leads to a place without encryption',
    (antwort) => antwort.writeHead(302, { location: 'http://hub.invalid/x' }).end(),
    `„${MODELL}" ließ sich nicht holen: hub.invalid antwortet nur unverschlüsselt; von dort lädt Velmo nichts.`,
  ],
])(
  'a hub that %s gets its sentence, and the retry asks only for what is missing',
  async (_, tun, grund, uhren) => {
    const { hub, holen, liegt } = await aufbauen({ [GEWICHTE]: tun });
    // Just the weights fail; the three small files count as fetched and stay, which is what makes
    // the retry short.
    expect(await holen(uhren)).toEqual({ ok: false, geholt: 3, grund });
    expect(liegt()).toEqual(['config.json', 'tokenizer.json', 'tokenizer_config.json']);
    // With its entry gone the hub gives the usual answer again.
    delete hub.anders[GEWICHTE];
    hub.gefragt.length = 0;
    expect(await holen()).toEqual({ ok: true, geholt: 1 });
    expect(hub.gefragt).toEqual([GEWICHTE]);
  },
);

it('large files come from the storage that the hub names, held against its digest', async () => {
  const inhalt = 'x'.repeat(300_000);
  const { holen, ordner } = await aufbauen({
    // The same entry answers both hops. Size and digest stand on the redirect alone, so they must
    // be kept from there for the check of what the storage sends.
    [GEWICHTE]: (antwort, { url }) =>
      url?.startsWith('/lager')
        ? antwort.end(inhalt)
        : antwort
            .writeHead(302, {
              location: `/lager/resolve/main/${GEWICHTE}`,
              'x-linked-etag': `"${sha256(inhalt)}"`,
              'x-linked-size': inhalt.length,
            })
            .end(),
  });
  expect(await holen()).toEqual({ ok: true, geholt: 4 });
  expect(readFileSync(join(ordner, MODELL, GEWICHTE), 'utf8')).toBe(inhalt);
});

it('two who want a model share one download, which ends without a trace when both have left', async () => {
  const { hub, holen, liegt } = await aufbauen({ [GEWICHTE]: anfangen });
  const [erster, zweiter] = [new AbortController(), new AbortController()];
  const wartende = [holen({}, erster.signal), holen({}, zweiter.signal)];
  // Attached before anyone leaves, so that the second rejection has a handler when it comes.
  const enden = Promise.allSettled(wartende);
  // Leaving earlier would prove nothing, as there would be no partial file to keep or remove.
  await expect.poll(liegt).toContain('model_quantized.onnx.teil');
  erster.abort(new Error('weg'));
  await expect(wartende[0]).rejects.toThrow('weg');
  // The first has left, yet the download goes on for the second.
  expect(liegt()).toContain('model_quantized.onnx.teil');
  zweiter.abort(new Error('auch weg'));
  await enden;
  expect(liegt()).toEqual(['config.json', 'tokenizer.json', 'tokenizer_config.json']);
  // Four files for two callers: no file was asked for twice.
  expect(hub.gefragt).toHaveLength(4);
});

it('the graphics card’s weights come beside the processor’s, and of two who want either each file comes once', async () => {
  const { ordner, hub, liegt } = await aufbauen();
  const { basis } = hub;
  await Promise.all([
    holen(ordner, MODELL, 'wasm', {}, { basis }),
    holen(ordner, MODELL, 'webgpu', {}, { basis }),
  ]);
  expect(liegt()).toEqual([
    'config.json',
    'model_fp16.onnx',
    'model_quantized.onnx',
    'tokenizer.json',
    'tokenizer_config.json',
  ]);
  // Three files that both need plus one weights file each; without sharing it would be eight.
  expect(hub.gefragt).toHaveLength(5);
});

it('nothing comes any more once the settings forbid it', async () => {
  const { ordner, hub, holen: anfragen, liegt } = await aufbauen({ [GEWICHTE]: anfangen });
  const fuerDieKarte = holen(ordner, MODELL, 'webgpu', {}, { basis: hub.basis });
  // The expectations are attached before the stop, else the rejections could come with nobody
  // listening.
  const enden = [anfragen(), fuerDieKarte].map((ende) => expect(ende).rejects.toThrow('ist ausgeschaltet'));
  await expect.poll(liegt).toContain('model_quantized.onnx.teil');
  nichtsMehrHolen();
  await Promise.all(enden);
  // The three small files remain, with neither weights nor a partial file beside them.
  expect(liegt()).toHaveLength(3);
});

it('a folder that is gone, and a name that leads elsewhere, write nothing', async () => {
  const { ordner, hub } = await aufbauen();
  // This folder is never created, like a drive that has been unplugged. It must not be made anew,
  // or the model would land in the wrong place.
  const weg = join(ordner, 'Stick');
  const ohneStick = await holen(weg, MODELL, 'wasm', {}, { basis: hub.basis });
  expect(ohneStick).toMatchObject({ ok: false, grund: expect.stringContaining(`gerade nicht da: ${weg}`) });
  expect(existsSync(weg)).toBe(false);
  // Joined to the model folder, this name would lead out of it.
  expect(await holen(ordner, '../../etc', 'wasm', {}, { basis: hub.basis })).toEqual({
    ok: false,
    geholt: 0,
    grund: 'Unbekanntes Modell: ../../etc',
  });
  // Both were refused before a single request went out.
  expect(hub.gefragt).toEqual([]);
});
