/*
 * Runs picture and sentence jobs in one program that all tests share, with model files laid into
 * its own model folder and a test hub as its model server. Before each test the network setting
 * goes off and both models are laid down afresh. The page that computes is not renewed with them,
 * so tests that need it in a known state call neueSeite first and then put in the software
 * graphics card. From there they break files, card or hub and check which `werk` answers and what
 * the user is told.
 */
import { existsSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeEach, expect, test } from 'vitest';
import type { Rechenargumente, Rechenart, Werk } from '../../src/lib/rechnen/tabelle.ts';
import { BILD_MODELL } from '../../src/modelle/bildinhalt.ts';
import { SATZ_MODELL } from '../../src/modelle/einbettung.ts';
import { type Modelldateien, modellAblegen } from '../modelle/ablegen.ts';
import { bildmodell } from '../modelle/bildmodell.ts';
import { satzmodell } from '../modelle/satzmodell.ts';
import { modellhub } from '../modellhub.ts';
import { velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { rechnerseite } from '../treiber/rechner.ts';
import { karteEinsetzen, mitSoftwarekarte } from '../treiber/softwarekarte.ts';

interface Haken {
  __velmo: { lib: { einbettung: typeof import('../../src/modelle/einbettung.ts') } };
}

const hub = await modellhub();
afterAll(hub.schliessen);
const velmo = await velmoFuerDatei({
  umgebung: { ...mitSoftwarekarte(), VELMO_MODELLSERVER: hub.basis },
});
/**
 * The program names the folder itself, so the tests lay and remove files where its jobs look for
 * them.
 */
const { ordner } = await velmo.seite.evaluate(() => window.velmo!.modelleInfo());
const ausDemNetz = (an: boolean) =>
  velmo.seite.evaluate((modelleAusDemNetz) => window.velmo!.settingsSet({ modelleAusDemNetz }), an);

/** The same weights serve processor and card. */
const ablegen = (id: string, dateien: Modelldateien) =>
  modellAblegen(ordner, id, { ...dateien, 'onnx/model_fp16.onnx': dateien['onnx/model_quantized.onnx']! });
/**
 * The keys are words from the questions in FRAGEN, so the red picture is to match the first
 * question and the blue one the second.
 */
const BILDMODELL = bildmodell({ red: [1, -1, -1], blue: [-1, -1, 1] });
/**
 * Words of one group are to lie close together: "sparen" and "zinsen" share one, "hund" stands
 * alone.
 */
const SATZMODELL = satzmodell([['sparen', 'zinsen'], ['hund']]);

// Brings back whatever a test deleted or overwrote among these files. A test that wants missing
// ones fetched turns the network on after this.
beforeEach(async () => {
  await ausDemNetz(false);
  ablegen(BILD_MODELL, BILDMODELL);
  ablegen(SATZ_MODELL, SATZMODELL);
});

/** Red and blue pictures in turn, each of its own width, so that none is known from before. */
const bilder = await velmo.seite.evaluate(() =>
  Array.from({ length: 24 }, (_, i) => {
    const leinwand = Object.assign(document.createElement('canvas'), { width: 64 + i, height: 36 });
    const stift = leinwand.getContext('2d')!;
    stift.fillStyle = i % 2 ? '#1414e6' : '#e61414';
    // The widest picture has 64 + 23 = 87 pixels, so a fill of 100 covers each one.
    stift.fillRect(0, 0, 100, 36);
    return leinwand.toDataURL('image/jpeg');
  }),
);
const [rot, blau] = bilder as [string, string];
const FRAGEN = ['a red car', 'the blue sky'];

/**
 * The three values travel as one tuple, because `evaluate` hands a single argument to the page.
 * The id is what rechnerAbbrechen later takes to cancel the job.
 */
const rechnen = <A extends Rechenart>(art: A, args: Rechenargumente<A>, id?: string) =>
  velmo.seite.evaluate(([art, args, id]) => window.velmo!.rechne(art, args as Rechenargumente<A>, id), [
    art,
    args,
    id,
  ] as const);
/**
 * `mehr` replaces its default as a whole: passing {} drops `jeBild`, and the answer is then one
 * score per question over all pictures instead of one row per picture.
 */
const bewerten = (bilder: string[], mehr: object = { jeBild: true }, id?: string) =>
  rechnen('bildinhalt', { bilder, fragen: FRAGEN, ...mehr }, id);
/**
 * Runs a small job after the kill, so that a page is computing again when this returns. A card
 * that was put into the old page is gone with it.
 */
const neueSeite = () =>
  velmo.seite.evaluate(async () => {
    await window.velmo!.rechnerAbschiessen();
    await window.velmo!.rechne('zaehler');
  });

/** What computes sentences with this setting. */
async function werk(rechenwerk: string): Promise<Werk> {
  // The setting stays after the call, so the jobs that follow are computed by it, too.
  await velmo.seite.evaluate((rechenwerk) => window.velmo!.settingsSet({ rechenwerk }), rechenwerk);
  const { wert } = (await rechnen('einbettung', { texte: ['Sparen'] })) as { wert: { werk: Werk } };
  return wert.werk;
}

/** Begins to score all pictures and waits for the third. */
async function mittendrin() {
  // Not awaited yet, but sent before the job starts, so the message about the third picture can't
  // be missed.
  const drittes = velmo.seite.evaluate(
    () =>
      new Promise<void>((da) => {
        window.velmo!.aufRechenfortschritt((_, { text }) => text.startsWith('Bild 3 ') && da());
      }),
  );
  const ende = bewerten(bilder);
  await drittes;
  // The running job is wrapped in an object. An async function that returned the bare promise
  // would resolve only with the job's end, and nobody could step in halfway.
  return { ende };
}

/** The scores of both questions for a red and for a blue picture. */
const ROT = [expect.closeTo(1, 2), expect.closeTo(0, 2)];
const BLAU = [...ROT].reverse();

test('pictures are scored against questions, one by one or all together', async () => {
  expect(await bewerten([rot, blau])).toMatchObject({
    wert: [ROT, BLAU],
  });
  // Over both pictures together, each question finds the one that fits it, so both scores are near
  // 1. Without pictures there are no scores at all.
  expect(await bewerten([rot, blau], {})).toMatchObject({ wert: [ROT[0], BLAU[1]] });
  expect(await bewerten([], {})).toMatchObject({ wert: [] });
});

test('sentences that mean the same lie close to each other, in runs of sixteen', async () => {
  // This test calls the library inside the page instead of going through `rechne`, so the hook
  // must be there first.
  await velmo.seite.waitForFunction(() => '__velmo' in window);
  const [vektoren, staende, werk] = await velmo.seite.evaluate(async () => {
    const { satzEinbettungen, satzwerk } = (window as unknown as Haken).__velmo.lib.einbettung;
    const texte = ['Sparen lohnt sich', 'Zinsen auch', ...Array(15).fill('Der Hund bellt')];
    const gehoert: unknown[] = [];
    const liste = await satzEinbettungen(texte, { melden: (stand) => gehoert.push(stand) });
    return [liste?.map((vektor) => [...vektor]), gehoert, satzwerk()] as const;
  });
  expect(vektoren).toHaveLength(17);
  // A dot product, which measures the angle only between vectors of length one. That a vector has
  // 1 with itself checks just that.
  const naehe = (a: number, b: number) =>
    vektoren![a]!.reduce((summe, wert, i) => summe + wert * vektoren![b]![i]!, 0);
  expect(naehe(0, 0)).toBeCloseTo(1);
  expect(naehe(0, 1)).toBeGreaterThan(0.9);
  expect(naehe(0, 2)).toBeLessThan(0.5);
  // Seventeen sentences make one full run of sixteen and a rest of one, so progress must be heard
  // at both counts.
  expect(staende).toContainEqual({
    text: 'Sätze werden eingeordnet… 16 von 17',
    prozent: expect.any(Number),
  });
  expect(staende.at(-1)).toEqual({ text: 'Sätze werden eingeordnet… 17 von 17', prozent: 72 });
  expect(werk).toBe('wasm');
});

test('without its model a job says so, and works as soon as the model is whole', async () => {
  await neueSeite();
  rmSync(join(ordner, BILD_MODELL, 'tokenizer_config.json'));
  expect(await bewerten([rot])).toMatchObject({
    ok: false,
    fehler: expect.stringContaining('liegt nicht im Modellordner'),
  });
  // Now every file is there but the weights can't be read, which has a message of its own, apart
  // from that for a missing file.
  writeFileSync(join(ordner, BILD_MODELL, 'onnx/model_quantized.onnx'), 'kaputt');
  modellAblegen(ordner, BILD_MODELL, { 'tokenizer_config.json': BILDMODELL['tokenizer_config.json']! });
  expect(await bewerten([rot])).toMatchObject({
    ok: false,
    fehler: expect.stringContaining('nicht laden'),
  });
  // No new page is started here: a load that failed must not be remembered once the files are
  // right.
  ablegen(BILD_MODELL, BILDMODELL);
  expect(await bewerten([rot])).toMatchObject({ wert: [ROT] });
});

test('after a killed page and a cancelled load, two kinds of model asked at once both answer', async () => {
  const getoetet = await mittendrin();
  await neueSeite();
  // A job whose page is killed has to come back as cancelled; left open, it would keep its caller
  // waiting for good.
  expect(await getoetet.ende).toMatchObject({ ok: false, abgebrochen: true });

  const weg = bewerten([rot, blau], {}, 'weg');
  await velmo.seite.evaluate(() => window.velmo!.rechnerAbbrechen('weg'));
  expect(await weg).toMatchObject({ ok: false, abgebrochen: true });
  const texte = ['Sparen', 'Zinsen'];
  // The first and the third job share one model, the second needs the other. The pictures are
  // swapped between the two, so mixed-up answers would show.
  const [noten, saetze, nochmal] = await Promise.all([
    bewerten([blau, rot]),
    rechnen('einbettung', { texte }),
    bewerten([rot, blau]),
  ]);
  expect(noten).toMatchObject({
    wert: [BLAU, ROT],
  });
  expect(saetze).toMatchObject({ wert: { vektoren: [expect.any(Array), expect.any(Array)] } });
  expect(nochmal).toMatchObject({
    wert: [ROT, BLAU],
  });
});

test('models follow the setting of what they compute on, and a graphics card that goes takes no work along', async () => {
  await neueSeite();
  // The card goes into the page that is running now, so this must come after neueSeite and before
  // the first model is loaded.
  const karteWegnehmen = await karteEinsetzen(await rechnerseite(velmo));
  expect(await werk('auto')).toBe('webgpu');
  expect(await werk('wasm')).toBe('wasm');
  expect(await werk('webgpu')).toBe('webgpu');

  // The setting is still "webgpu" from the line above, so the card is taken away in the middle of
  // its work. All 24 rows must come nevertheless, in the order of the pictures.
  const noten = await mittendrin();
  await karteWegnehmen();
  expect(await noten.ende).toMatchObject({ wert: bilder.map((_, i) => (i % 2 ? BLAU : ROT)) });
  expect(await werk('auto')).toBe('wasm');
});

test('a model without weights for the graphics card computes on the processor, and the next one on the card', async () => {
  await neueSeite();
  await karteEinsetzen(await rechnerseite(velmo));
  // The card computes with model_fp16, the processor with model_quantized. Without the first the
  // sentence model has to fall back, and it must do so the second time as well.
  rmSync(join(ordner, SATZ_MODELL, 'onnx/model_fp16.onnx'));
  expect([await werk('auto'), await werk('auto')]).toEqual(['wasm', 'wasm']);
  expect(await bewerten([rot])).toMatchObject({ wert: [ROT] });
  // The fallback of one model must not cost the page its card.
  expect(await (await rechnerseite(velmo)).rechnen('Boolean(globalThis.karte)')).toBe(true);
});

test('weights that the graphics card lacks come into the model folder', async () => {
  await neueSeite();
  await karteEinsetzen(await rechnerseite(velmo));
  await ausDemNetz(true);
  // Loads the sentence model on the processor first, so that the switch further down has nothing
  // but the card's weights to ask for.
  expect(await werk('wasm')).toBe('wasm');
  const gewichte = 'onnx/model_fp16.onnx';
  rmSync(join(ordner, SATZ_MODELL, gewichte));
  // Emptied in place, since the hub goes on writing to this same list. Only requests from here on
  // count.
  hub.gefragt.length = 0;
  hub.anders[gewichte] = (antwort) => antwort.end(SATZMODELL['onnx/model_quantized.onnx']);
  expect(await werk('auto')).toBe('webgpu');
  expect(hub.gefragt).toEqual([gewichte]);
  expect(existsSync(join(ordner, SATZ_MODELL, gewichte))).toBe(true);
});

test('a graphics card that is offered and then refused holds nothing up', async () => {
  await neueSeite();
  const rechner = await rechnerseite(velmo);
  await karteEinsetzen(rechner);
  // The adapter is real, but its own `requestDevice` is covered by one that rejects. Asking for a
  // card thus succeeds and opening it fails.
  await rechner.rechnen(`
      const anbieten = GPU.prototype.requestAdapter;
      GPU.prototype.requestAdapter = async function (wahl) {
        const requestDevice = () => Promise.reject(new DOMException('weg', 'OperationError'));
        return Object.assign(await anbieten.call(this, wahl), { requestDevice });
      };
    `);
  expect(await bewerten([rot])).toMatchObject({ wert: [ROT] });
});

// Each row holds the name, the model whose weights the card is given, and the beginning of the
// message the user must get.
test.each([
  ['that finds no numbers', satzmodell([['sparen']], Number.NaN), 'Die Grafikkarte ist ausgestiegen'],
  [
    'that can’t load a model',
    { 'onnx/model_quantized.onnx': Buffer.from('x') },
    'Grafikkarte antwortet nicht',
  ],
])(
  'in the place of a graphics card %s the processor computes, and the user reads why',
  async (_, { 'onnx/model_quantized.onnx': gewichte }: Modelldateien, meldung) => {
    await neueSeite();
    await karteEinsetzen(await rechnerseite(velmo));
    // Only the card's weights are spoilt. Those for the processor are still the ones from
    // beforeEach, which is why an answer can come.
    modellAblegen(ordner, SATZ_MODELL, { 'onnx/model_fp16.onnx': gewichte! });
    const gemeldet = velmo.seite.evaluate(
      (anfang) =>
        new Promise<void>((da) => {
          window.velmo!.aufRechenfortschritt((_, { text }) => text.startsWith(anfang) && da());
        }),
      meldung,
    );
    // `expect.any(Number)` accepts NaN as well, so it is the 0 in the middle that tells a computed
    // vector from one full of NaN.
    expect(await rechnen('einbettung', { texte: ['Sparen'] })).toMatchObject({
      wert: { werk: 'wasm', vektoren: [[expect.any(Number), 0, expect.any(Number)]] },
    });
    await gemeldet;
  },
);

test('a cancel ends the wait for a model hub that never answers, and other models work', async () => {
  await neueSeite();
  await ausDemNetz(true);
  // The program itself can't reach it.
  hub.anders['config.json'] = (antwort) => antwort.destroy();
  rmSync(join(ordner, BILD_MODELL), { recursive: true });
  const rechner = await rechnerseite(velmo);
  // Requests that are not https go through. The others are noted and stay open until their signal
  // aborts, so a cancel that did not reach the signal would leave the job hanging.
  await rechner.rechnen(`
      const holen = fetch;
      globalThis.gefragt = [];
      globalThis.fetch = (adresse, wahl) => {
        if (!/^https/.test(adresse)) return holen(adresse, wahl);
        gefragt.push(String(adresse));
        return new Promise((_, weg) => wahl.signal.addEventListener('abort', () => weg(wahl.signal.reason)));
      };
    `);
  const weg = bewerten([rot], {}, 'haengt');
  // The cancel must meet a request under way, not a job that has yet to begin.
  await expect.poll(() => rechner.rechnen('gefragt.length')).toBeGreaterThan(0);
  await velmo.seite.evaluate(() => window.velmo!.rechnerAbbrechen('haengt'));
  expect(await weg).toMatchObject({ abgebrochen: true });
  // The sentence model is whole in the folder and needs no hub.
  expect(await rechnen('einbettung', { texte: ['Sparen'] })).toMatchObject({ ok: true });
});
