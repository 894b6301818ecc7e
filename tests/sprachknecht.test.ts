/*
 * Puts questions to `Sprachknecht`, which answers from a child process, and checks how that
 * process is started, reused, cancelled and replaced. `beforeAll` lays a tiny model into a shared
 * folder and points `VELMO_KNECHT_DATEI` at the built child script. `knechtHolen` gives a test its
 * own worker, and `fragen` sends it a question as an `Auftrag`, with the answer and the progress
 * texts to look at. For the failures, `ersatzknecht` swaps the script for a short one that hangs,
 * falls silent or never stops, and gives back the function that undoes the swap.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it, onTestFinished, vi } from 'vitest';
import { Auftrag } from '../host/auftraege/auftrag.ts';
import { Sprachknecht } from '../host/rechner/sprachknecht.ts';
// @ts-expect-error The build runs as plain JavaScript.
import { bauen } from '../skripte/bauen.mjs';
import type { Arbeit } from '../src/lib/arbeit.ts';
import { selbststandRichter } from '../src/lib/urteil/richter.ts';
import { sprachUrteilerBauen } from '../src/lib/urteil/urteiler.ts';
import { modellAblegen } from './modelle/ablegen.ts';
import { sprachmodell } from './modelle/sprachmodell.ts';

const ordner = mkdtempSync(join(tmpdir(), 'velmo-knecht-'));
/** By its name so small that it fits into any memory. */
const MODELL = 'probe/Wort-0.01B';
/**
 * Counted up by `fragen` and by the judge's test alike, so no two jobs in these tests share an id.
 */
let nummer = 0;

beforeAll(async () => {
  const antworten = { '': 'SELFCONTAINED', und: 'NEEDSCONTEXT', weil: 'NEEDSCONTEXT', endlos: 'endlos' };
  modellAblegen(ordner, MODELL, sprachmodell(antworten));
  vi.stubEnv('VELMO_KNECHT_DATEI', join(await bauen(), 'host', 'sprachknecht-kind.js'));
});
afterAll(() => {
  vi.unstubAllEnvs();
  rmSync(ordner, { recursive: true });
});

function knechtHolen() {
  const knecht = new Sprachknecht(async () => ({ ordner, ausDemNetz: false }));
  onTestFinished(() => void knecht.abschiessen());
  return knecht;
}

/** Asks about a passage. */
function fragen(knecht: Sprachknecht, stelle: string, hoechstensWorte = 8, modell = MODELL) {
  const stand: string[] = [];
  const nachrichten = [{ role: 'user', content: `Excerpt: "${stelle}"` }] as const;
  const auftrag = Auftrag.sofort((arbeit: Arbeit) =>
    knecht.rechnen(`probe${++nummer}`, { modell, hoechstensWorte, nachrichten }, arbeit),
  );
  const antwort = auftrag.ergebnis({ melden: ({ text }) => stand.push(text) });
  // A job may fail before its test awaits the answer. This keeps Node from reporting an unhandled
  // rejection; the returned promise still rejects for the test.
  antwort.catch(() => {});
  return { auftrag, antwort, stand };
}

it('the model loads once, answers in turn, stops in the middle of an answer and goes on', async () => {
  const knecht = knechtHolen();
  const erste = fragen(knecht, 'Und deshalb geht es');
  const zweite = fragen(knecht, 'Sparen lohnt sich');
  expect(await erste.antwort).toEqual({ roh: 'NEEDSCONTEXT' });
  expect(await zweite.antwort).toEqual({ roh: 'SELFCONTAINED' });
  expect(erste.stand).toContain('Sprachmodell: config.json geladen');

  // With a million words allowed, the answer is still going on when the cancel comes. Waiting for
  // the reading message makes sure that the job has really begun.
  const endlose = fragen(knecht, 'endlos', 1e6);
  await expect.poll(() => endlose.stand).toContain('Sprachmodell liest…');
  endlose.auftrag.abbrechen(new Error('genug'));
  await expect(endlose.antwort).rejects.toThrow('genug');

  // Taken after the cancel: the same pid afterwards, and a progress list without any loading
  // message, show that process and model both outlived it.
  const { pid } = knecht.stand();
  const dritte = fragen(knecht, 'Und das Dritte');
  expect(await dritte.antwort).toEqual({ roh: 'NEEDSCONTEXT' });
  expect(dritte.stand).toEqual(['Sprachmodell liest…']);
  expect(knecht.stand().pid).toBe(pid);
});

it('the judge proves the model on clear cases and is believed', async () => {
  const knecht = knechtHolen();
  const richter = sprachUrteilerBauen(
    async (nachrichten) => {
      const auftrag = Auftrag.sofort((arbeit: Arbeit) =>
        knecht.rechnen(`urteil${++nummer}`, { modell: MODELL, nachrichten }, arbeit),
      );
      return (await auftrag.ergebnis()).roh;
    },
    {},
    selbststandRichter,
  );
  expect(await richter.urteil('Und das ist der Grund.')).toEqual({ klar: false, grund: '' });
  expect(richter.stand()).toMatchObject({ beantwortet: 1, eichtreffer: 4 });
});

it('a worker that the system takes says why, and the next question gets a new one', async () => {
  const knecht = knechtHolen();
  const { antwort, stand } = fragen(knecht, 'endlos', 1e6);
  await expect.poll(() => stand).toContain('Sprachmodell liest…');
  // Ends the process from outside, as a system short of memory does. The worker can't report this
  // itself, so the reason has to come from the host's side.
  process.kill(knecht.stand().pid, 'SIGKILL');
  await expect(antwort).rejects.toMatchObject({
    message: expect.stringContaining('zu wenig Arbeitsspeicher'),
    abgebrochen: true,
  });
  expect(await fragen(knecht, 'Sparen lohnt sich').antwort).toEqual({ roh: 'SELFCONTAINED' });
});

it.each([
  ['that is missing', 'probe/Fehlt-0.01B', /^Das Sprachmodell „probe\/Fehlt-0.01B" liegt nicht/],
  ['that no memory holds', 'probe/Riese-90000B', /zu wenig Arbeitsspeicher frei: [\d.]+ GB verfügbar/],
])('a model %s is refused with a sentence', async (_, modell, satz) => {
  // Only the giant is laid down, so the other model fails for its missing files and this one for
  // the memory that its name asks for.
  if (modell.includes('Riese')) modellAblegen(ordner, modell, sprachmodell({ '': 'ja' }));
  await expect(fragen(knechtHolen(), 'Ja', 8, modell).antwort).rejects.toThrow(satz);
});

/** A worker with another script in place of the real one; the next start takes that again. */
function ersatzknecht(name: string, skript: string) {
  const datei = join(ordner, name);
  writeFileSync(datei, skript);
  const echt = process.env.VELMO_KNECHT_DATEI;
  vi.stubEnv('VELMO_KNECHT_DATEI', datei);
  // Sets the earlier path again instead of unstubbing, which would also drop the stub from
  // `beforeAll` that later tests need.
  return () => vi.stubEnv('VELMO_KNECHT_DATEI', echt);
}

it('a worker that doesn’t start is given up, and the next question gets a new one', async () => {
  // Only the timeouts are faked. `setImmediate` and the child process run on in real time, and the
  // loop below waits by them until the worker runs; then the 30 seconds pass at once.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const zurueck = ersatzknecht('haengt.mjs', 'setInterval(() => {}, 1000);');
  const knecht = knechtHolen();
  const { antwort } = fragen(knecht, 'Hallo');
  while (!knecht.stand().laeuft) await new Promise((weiter) => setImmediate(weiter));
  vi.advanceTimersByTime(30_000);
  await expect(antwort).rejects.toThrow('Das Sprachmodell ist nicht gestartet.');
  zurueck();
  vi.useRealTimers();
  expect(await fragen(knecht, 'Sparen lohnt sich').antwort).toEqual({ roh: 'SELFCONTAINED' });
});

it('a worker that falls silent is ended with the reason, not as a cancel', async () => {
  // Reports ready and then nothing more. The empty listener keeps the channel to the parent open,
  // and so the process alive.
  const zurueck = ersatzknecht(
    'stumm.mjs',
    "process.send({ t: 'bereit' }); process.on('message', () => {});",
  );
  vi.stubEnv('VELMO_STILLE_MS', '1000');
  const knecht = knechtHolen();
  // Emptied again before the first question, and yet the message speaks of 1 second: the limit is
  // taken when the worker object is made.
  vi.stubEnv('VELMO_STILLE_MS', '');
  await expect(fragen(knecht, 'Hallo').antwort).rejects.toMatchObject({
    message: expect.stringContaining('seit 1 Sekunden nicht mehr gemeldet'),
    abgebrochen: false,
  });
  expect(knecht.stand()).toEqual({ laeuft: false, bereit: false, offen: 0, pid: 0 });
  zurueck();
});

it('a worker that never finds its way out of a cancelled job is ended, however much it says', async () => {
  const zurueck = ersatzknecht(
    'endlos.mjs',
    `process.send({ t: 'bereit' });
    process.on('message', ({ t, id }) => {
      if (t === 'auftrag') setInterval(() => process.send({ t: 'fortschritt', id, text: 'liest…', prozent: 50 }), 100);
    });`,
  );
  vi.stubEnv('VELMO_STILLE_MS', '1000');
  const knecht = knechtHolen();
  vi.stubEnv('VELMO_STILLE_MS', '');
  const { auftrag, antwort, stand } = fragen(knecht, 'Hallo');
  // One message comes every 100 ms, so 16 of them take about 1.6 seconds, longer than the limit of
  // 1000 ms. Talking therefore keeps a worker alive, until the cancel.
  await expect.poll(() => stand.length, { timeout: 10_000 }).toBeGreaterThan(15);
  auftrag.abbrechen(new Error('genug'));
  await expect(antwort).rejects.toThrow('genug');
  await expect.poll(() => knecht.stand().laeuft, { timeout: 10_000 }).toBe(false);
  zurueck();
  expect(await fragen(knecht, 'Sparen lohnt sich').antwort).toEqual({ roh: 'SELFCONTAINED' });
});

it('a question behind a cancelled one that never ends gets a new worker', async () => {
  const zurueck = ersatzknecht('taub.mjs', "process.send({ t: 'bereit' }); process.on('message', () => {});");
  const knecht = knechtHolen();
  const erste = fragen(knecht, 'Hallo');
  await expect.poll(() => knecht.stand().bereit).toBe(true);
  const zweite = fragen(knecht, 'Sparen lohnt sich');
  await expect.poll(() => knecht.stand().offen).toBe(2);
  // The real script must be back before the cancel, because the worker that then takes over the
  // second question starts from whatever path is set.
  zurueck();
  erste.auftrag.abbrechen(new Error('genug'));
  await expect(erste.antwort).rejects.toThrow('genug');
  expect(await zweite.antwort).toEqual({ roh: 'SELFCONTAINED' });
});
