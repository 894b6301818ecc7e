/*
 * Exercises the key store, the sender of requests and the spending limiter together, against a
 * test service and a temporary data folder that are new for each test. A test sets how the service
 * replies through `dienst.antworten`, sends something, and then checks both the result and
 * `dienst.gefragt`, the requests that really arrived. Each call of `starten` builds fresh objects
 * over the same folder, which plays a new start of the program: what lived in memory is gone, what
 * was written remains. The budget tests take their limits as multiples of `bis`, the highest price
 * that one request reserves.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { schaetzen } from '../../../src/lib/ki/kosten.ts';
import type { KiAuftrag } from '../../../src/lib/ki/typen.ts';
import { mit, sprachdienst } from '../../../tests/sprachdienst.ts';
import type { Schale } from '../../schale/schale.ts';
import { kiAnbieter } from './anbieter.ts';
import { kiLauf } from './lauf.ts';
import { kiSchluessel } from './schluessel.ts';
import '../../../tests/umleitung.mjs';

/**
 * Other tests rely on its parts: "markierung" is searched for in the stored files, "XyZ9" is the
 * ending that the state shows, and the mixed case makes its upper-case form a different key.
 */
const SCHLUESSEL = 'sk-markierung-0123456789-XyZ9';
/**
 * Names neither an output limit nor a time, so the defaults apply. The budget tests repeat its two
 * texts joined without a gap, "Sag ja.Ja?", because `laufen` estimates the price from exactly
 * that; change both together.
 */
const AUFTRAG: KiAuftrag = { modell: 'gpt-4o-mini', anweisung: 'Sag ja.', eingabe: 'Ja?' };

let dienst: Awaited<ReturnType<typeof sprachdienst>>;
let daten: string;
beforeEach(async () => {
  dienst = await sprachdienst();
  daten = mkdtempSync(join(tmpdir(), 'velmo-ki-'));
});

// Spies go first: a replaced `AbortSignal.timeout` would otherwise cut off the requests of later
// tests, too.
afterEach(() => {
  vi.restoreAllMocks();
  dienst.beenden();
  rmSync(daten, { recursive: true, force: true });
});

/** The system's encryption, or none. */
const geheimnis = (moeglich: boolean): Schale['geheimnis'] => ({
  moeglich: async () => moeglich,
  // Flipping all bits makes the stored bytes differ from the key, and flipping them again gives it
  // back. So a search for the plain key in the file means something, without a real keyring.
  verschluesseln: async (text) => Buffer.from(text).map((byte) => byte ^ 0xff) as Buffer,
  entschluesseln: async (bytes) => String(bytes.map((byte) => byte ^ 0xff)),
});

function starten(moeglich = true) {
  const ordner = { dokumente: daten, videos: null, downloads: null, temp: daten, daten };
  const schluessel = kiSchluessel({ ordner, geheimnis: geheimnis(moeglich) });
  const anbieter = kiAnbieter(schluessel);
  // The limiter and the sender share one key store, so a change of settings through `schluessel`
  // holds for the next request of both.
  return { schluessel, anbieter, lauf: kiLauf(schluessel, anbieter) };
}

async function verbunden() {
  const alles = starten();
  // The slash at the end is on purpose: `anfragen` has to strip it, or the path would become
  // "/v1//responses".
  await alles.schluessel.setzen(SCHLUESSEL, { basis: `${dienst.basis}/` });
  return alles;
}

test('the service gets the key and the question, and only what belongs to them', async () => {
  const { anbieter } = await verbunden();
  const form = { type: 'object' };
  // Fields that a request doesn't have. They come in by a spread, which TypeScript's check for
  // surplus properties lets through, as data from a window could.
  const fremdes = { adresse: 'https://fremd.invalid', headers: { 'X-Fremd': '1' } };
  await anbieter.anfragen({ ...AUFTRAG, schema: form, grenze: 10_000, ...fremdes });
  expect(dienst.gefragt).toHaveLength(1);
  expect(dienst.gefragt[0]).toMatchObject({
    url: '/v1/responses',
    kopf: { authorization: `Bearer ${SCHLUESSEL}`, 'content-type': 'application/json' },
  });
  expect(dienst.gefragt[0]!.kopf).not.toHaveProperty('x-fremd');
  // `toEqual` compares the whole body, so any additional field fails the test. The 10,000 tokens
  // asked for arrive as 4096, the upper bound.
  expect(dienst.gefragt[0]!.koerper).toEqual({
    model: 'gpt-4o-mini',
    store: false,
    max_output_tokens: 4096,
    instructions: 'Sag ja.',
    input: 'Ja?',
    text: { format: { type: 'json_schema', name: 'velmi_antwort', strict: true, schema: form } },
  });
});

const teil = (wert: object) => ({ output: [{ content: [wert] }] });

// Each row holds a name, the service's reply and the part of the result that must match. Status
// 429 appears twice, as only the body tells an empty account from too many requests. A refusal of
// 300 characters is cut to 200. A broken connection may still have cost money, hence
// `vielleichtBerechnet`.
test.each<[string, ReturnType<typeof mit>, object]>([
  ['a wrong key', mit(`Incorrect API key: ${SCHLUESSEL}`, 401), { art: 'ungueltig', status: 401 }],
  ['a forbidden model', mit('', 403), { art: 'keineBerechtigung' }],
  ['an unknown model', mit('', 404), { art: 'modellWeg' }],
  ['an empty account', mit({ error: 'Insufficient_quota' }, 429), { art: 'abrechnung' }],
  ['too many requests', mit('slow down', 429), { art: 'zuSchnell' }],
  ['a service that is down', mit('', 503), { art: 'netz' }],
  ['no JSON', mit('<html>'), { art: 'schema' }],
  ['no text', mit({ status: 'completed', output: [] }), { art: 'schema' }],
  [
    'half an answer',
    mit({ status: 'incomplete', output_text: 'j', usage: { input_tokens: 1, output_tokens: 0 } }),
    { art: 'unvollstaendig', status2: 'incomplete', verbrauch: { input_tokens: 1, output_tokens: 0 } },
  ],
  [
    'a refusal',
    mit(teil({ type: 'refusal', refusal: 'n'.repeat(300) })),
    { art: 'abgelehnt', grund: 'n'.repeat(200) },
  ],
  ['a broken line', (antwort) => antwort.destroy(), { art: 'netz', vielleichtBerechnet: true }],
  [
    'text in pieces',
    mit(teil({ type: 'output_text', text: 'ja' })),
    { ok: true, text: 'ja', verbrauch: null },
  ],
])('%s gets its own answer, without the key', async (_was, antwort, erwartet) => {
  const { anbieter } = await verbunden();
  dienst.antworten = antwort;
  const ergebnis = await anbieter.anfragen(AUFTRAG);
  expect(ergebnis).toMatchObject(erwartet);
  // The first row's service repeats the key in its error text. Searching the whole serialized
  // result covers every field it could slip into.
  expect(JSON.stringify(ergebnis)).not.toContain(SCHLUESSEL);
});

test('nobody whom the service names in a redirect gets the key', async () => {
  const { anbieter } = await verbunden();
  dienst.antworten = (antwort) => void antwort.writeHead(307, { Location: '/anderswo' }).end();
  expect(await anbieter.anfragen(AUFTRAG)).toMatchObject({ ok: false, art: 'unbekannt', status: 307 });
  // A single entry proves that the redirect was not followed, not even to the same host.
  expect(dienst.gefragt.map(({ url }) => url)).toEqual(['/v1/responses']);
});

test('a request right after a new address goes there, and one right after the end of the access nowhere', async () => {
  const { schluessel, anbieter } = await verbunden();
  // Deliberately not awaited: the request starts while the new address is still being written, and
  // must wait for it instead of reading the old one.
  const neue = schluessel.einstellen({ basis: `${dienst.basis}/neu` });
  expect(await anbieter.anfragen(AUFTRAG)).toMatchObject({ ok: true });
  expect(dienst.gefragt.map(({ url }) => url)).toEqual(['/v1/neu/responses']);
  const ende = schluessel.entfernen();
  expect(await anbieter.anfragen(AUFTRAG)).toMatchObject({ art: 'keinSchluessel' });
  // Both writes must be over before the folder is removed after the test.
  await Promise.all([neue, ende]);
});

test('nothing is sent without a key, without a model, or over an open line', async () => {
  const { schluessel, anbieter } = starten();
  const ohneModell = { ...AUFTRAG, modell: '' };
  expect(await anbieter.anfragen(AUFTRAG)).toMatchObject({ art: 'keinSchluessel' });
  await schluessel.setzen(SCHLUESSEL, { basis: dienst.basis });
  // The request names no model and the settings hold none either, so there is nothing to fall back
  // on.
  expect(await anbieter.anfragen(ohneModell)).toMatchObject({ text: 'Kein Modell gewählt.' });
  await schluessel.einstellen({ basis: dienst.basis.replace('https', 'http') });
  expect(await anbieter.anfragen(AUFTRAG)).toMatchObject({
    text: 'Die Adresse des Dienstes muss mit https:// beginnen.',
  });
  expect(dienst.gefragt).toEqual([]);
});

test('ten requests at once with money for three reach the service three times', async () => {
  const { schluessel, lauf } = await verbunden();
  const { bis } = schaetzen({ eingabeText: 'Sag ja.Ja?', ausgabeGrenze: 256, modell: 'gpt-4o-mini' });
  await schluessel.einstellen({ budgetTag: bis * 3 });
  // All ten start before any answer is there. Each reserves `bis` with no wait between check and
  // reservation, so three fill the limit and seven are refused.
  const alle = await Promise.all(Array.from({ length: 10 }, () => lauf.laufen(AUFTRAG)));
  expect(dienst.gefragt).toHaveLength(3);
  expect(alle.filter(({ ok }) => ok)).toHaveLength(3);
  const abgelehnt = alle.find(({ ok }) => !ok)!;
  expect(abgelehnt).toMatchObject({ art: 'budget', text: expect.stringContaining('Tagesgrenze') });
  // A refused request was never sent, so it has an estimate but no costs.
  expect(abgelehnt).not.toHaveProperty('kosten');
  // The real price has replaced each reservation: three times 4.5e-6 are spent and nothing is held
  // back.
  expect(await lauf.stand()).toMatchObject({ reserviert: 0, heute: expect.closeTo(3 * 4.5e-6, 12) });
});

test("the day's limit holds over five starts, and also for a request that the program's end cuts off", async () => {
  const { schluessel } = await verbunden();
  const { bis } = schaetzen({ eingabeText: 'Sag ja.Ja?', ausgabeGrenze: 256, modell: 'gpt-4o-mini' });
  await schluessel.einstellen({ budgetTag: bis * 1.05 });
  dienst.antworten = () => {};
  void starten().lauf.laufen(AUFTRAG);
  // The reservation is written before the request goes out. Once the service has seen it, the
  // amount is in the file, and the next start can read it.
  await expect.poll(() => dienst.gefragt).toHaveLength(1);
  dienst.antworten = mit({ output_text: 'ja', usage: { input_tokens: 10, output_tokens: 5 } });
  // `bis` already counts as spent, and another `bis` would make 2 against a limit of 1.05, so
  // every new start refuses.
  for (const _ of [1, 2, 3, 4]) expect(await starten().lauf.laufen(AUFTRAG)).toMatchObject({ art: 'budget' });
  expect(dienst.gefragt).toHaveLength(1);

  // The money of one request is enough for several small ones, whatever starts between them.
  await schluessel.einstellen({ budgetTag: bis * 2 + 4 * 4.5e-6 });
  // The fourth run is the tightest: `bis` from the cut-off request, 3 × 4.5e-6 booked and `bis`
  // reserved still fit. Were a finished run to leave its reservation in the file, the second would
  // already be refused.
  for (const _ of [1, 2, 3, 4]) expect(await starten().lauf.laufen(AUFTRAG)).toMatchObject({ ok: true });
  expect((await starten().lauf.stand()).heute).toBeCloseTo(bis + 4 * 4.5e-6, 12);
  // Spending belongs to its day; asked about another one, the state begins at zero.
  expect((await starten().lauf.stand('2999-01-01')).heute).toBe(0);
});

test('a request that ran out of time stays counted at its highest price', async () => {
  const { lauf } = await verbunden();
  // Hands out a signal that has already fired, so the request fails at once and nobody waits for
  // the real time.
  const frist = vi.spyOn(AbortSignal, 'timeout').mockImplementation(() => AbortSignal.abort());
  const { kosten, schaetzung, budget, ...antwort } = await lauf.laufen({ ...AUFTRAG, zeitMs: 1000 });
  // The one second asked for is raised to the shortest time allowed.
  expect(frist).toHaveBeenCalledWith(5000);
  expect(antwort).toMatchObject({ art: 'zeit', vielleichtBerechnet: true });
  expect(kosten).toMatchObject({ betrag: 0, unsicher: true });
  // The known price is 0, yet the full reservation is booked, since the service may have charged
  // for the work.
  expect(budget).toMatchObject({ heute: schaetzung!.bis, reserviert: 0 });
});

test.each<[string, unknown]>([
  ['none', undefined],
  ['nothing', {}],
  ['words', { input_tokens: 'viele', output_tokens: 'wenige' }],
  ['half', { input_tokens: 10 }],
  ['less than nothing', { input_tokens: -5, output_tokens: -5 }],
])('the limit of the day also holds when the service names as its usage: %s', async (_was, usage) => {
  const { schluessel, lauf } = await verbunden();
  const { bis } = schaetzen({ eingabeText: 'Sag ja.Ja?', ausgabeGrenze: 256, modell: 'gpt-4o-mini' });
  await schluessel.einstellen({ budgetTag: bis * 2 });
  dienst.antworten = mit({ output_text: 'ja', usage });
  // One after the other, each run without usable usage keeps its whole `bis`, so the limit of two
  // is full after the second. Counted as free, all four would be sent.
  for (const _ of [1, 2, 3, 4]) await lauf.laufen(AUFTRAG);
  expect(dienst.gefragt).toHaveLength(2);
});

test('an answer without an end is given up, and counted at its highest price', async () => {
  const { lauf } = await verbunden();
  let geschickt = 0;
  dienst.antworten = (antwort) => {
    const block = 'x'.repeat(1_000_000);
    const weiter = () => {
      // `write` returns false when the buffer is full; "drain" then continues. The loop ends for
      // good only when the reader has hung up.
      while (!antwort.destroyed && antwort.write(block)) geschickt += 1;
    };
    antwort.on('drain', weiter);
    weiter();
  };
  const { kosten, ...antwort } = await lauf.laufen(AUFTRAG);
  expect(antwort).toMatchObject({ ok: false, art: 'schema' });
  expect(kosten).toMatchObject({ unsicher: true });
  expect(geschickt).toBeLessThan(100);
});

test('the test of the connection is the smallest request, and answers briefly', async () => {
  const { anbieter } = await verbunden();
  dienst.antworten = mit({ output_text: ` ${'ok'.repeat(40)}` });
  // 81 characters arrive, a blank and 40 times "ok". Trimming comes before the cut to 40, so
  // exactly 20 times "ok" remain.
  expect(await anbieter.testen('gpt-4o')).toMatchObject({ ok: true, antwort: 'ok'.repeat(20) });
  expect(dienst.gefragt[0]!.koerper).toMatchObject({ model: 'gpt-4o', max_output_tokens: 16, input: 'ping' });
});

// The second entry has 19 characters, one fewer than the minimum; the next two are long enough and
// fail only by a character that a key can't contain.
test.each([
  ['  ', 'Kein Zugang angegeben.'],
  ['sk-0123456789012345', 'Das sieht nicht nach einem API-Zugang aus.'],
  ['sk-0123456789 0123456789', 'Das sieht nicht nach einem API-Zugang aus.'],
  // Comes along when one copies from a web page.
  ['sk-0123456789\u200b0123456789', 'Das sieht nicht nach einem API-Zugang aus.'],
])('"%s" is no key and is not kept', async (eingabe, satz) => {
  const { schluessel } = starten();
  await expect(schluessel.setzen(eingabe)).rejects.toThrow(satz);
  expect(readdirSync(daten)).toEqual([]);
});

test('a key outlasts the program encrypted, for its owner alone, and can be forgotten', async () => {
  const { schluessel } = starten();
  await schluessel.setzen(` ${SCHLUESSEL}\n`, { modell: 'gpt-4o', ablage: 'fremd' });
  // Values are put right on the way in: a negative limit becomes 0, and 1 counts as a yes. A
  // release that is given replaces the old one whole, so `text`, not named here, turns false.
  await schluessel.einstellen({ budgetTag: 2, budgetLauf: -1, freigabe: { bilder: 1 } });
  for (const name of ['ki-zugang.bin', 'ki-zugang.json']) {
    expect(readFileSync(join(daten, name), 'latin1')).not.toContain('markierung');
    // Windows doesn't keep these permission bits.
    if (process.platform !== 'win32') expect(statSync(join(daten, name)).mode & 0o777).toBe(0o600);
  }
  const danach = starten().schluessel;
  expect(await danach.holen()).toBe(SCHLUESSEL);
  const bleibt = {
    modell: 'gpt-4o',
    budgetTag: 2,
    budgetLauf: 0,
    freigabe: { text: false, bilder: true, referenz: false },
  };
  expect(await danach.stand()).toMatchObject({
    ...bleibt,
    verbunden: true,
    ablage: 'verschluesselt',
    endung: 'XyZ9',
  });
  await danach.entfernen();
  expect(await danach.stand()).toMatchObject({ ...bleibt, verbunden: false, ablage: 'keine', gesetztAm: 0 });
  expect(readdirSync(daten)).toEqual(['ki-zugang.json']);
});

test('where the system encrypts nothing, a key lives until the end of the program and an older one goes', async () => {
  await starten().schluessel.setzen(SCHLUESSEL);
  const { schluessel } = starten(false);
  // The upper-case key tells the new one from the one stored before, which must not come back.
  expect(await schluessel.setzen(SCHLUESSEL.toUpperCase())).toEqual({ ablage: 'nurSitzung' });
  expect(await schluessel.stand()).toMatchObject({
    verbunden: true,
    ablage: 'nurSitzung',
    verschluesselungMoeglich: false,
    endung: 'XYZ9',
  });
  expect(readdirSync(daten)).toEqual(['ki-zugang.json']);
  // The settings file still says "nurSitzung", but the state goes by whether a key can be had, and
  // after a new start there is none.
  expect(await starten(false).schluessel.stand()).toMatchObject({ verbunden: false, ablage: 'keine' });
});
