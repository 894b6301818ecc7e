/*
 * Checks speech recognition and the search for pauses on recordings whose content is known
 * beforehand. `beforeAll` places a model built from `WORTE` under two names and has ffmpeg write a
 * recording after the times in `GESPROCHEN`. The tests reach the work in two ways: as jobs through
 * `window.velmo.rechne`, or by calling the functions that `__velmoSprache` hands out inside the
 * page. They share one app, so those that count or cancel work run the job `speicherLeeren` first.
 */
import { execFileSync } from 'node:child_process';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Rechenergebnis } from '../../src/lib/rechnen/auftrag.ts';
import type { Rechenart } from '../../src/lib/rechnen/tabelle.ts';
import type { Sprachzeile } from '../../src/lib/sprache/zeilen.ts';
import { modellAblegen } from '../modelle/ablegen.ts';
import { hoermodell, sprechen } from '../modelle/hoermodell.ts';
import { testbild } from '../testmedien.ts';
import { type Velmo, velmoStarten } from '../treiber/velmo.ts';

/**
 * The model knows one word more than the recording holds: "ist" is missing from `GESPROCHEN`.
 */
const WORTE = ['Hallo', 'Welt.', 'Ähm,', 'das', 'ist', 'Mist!'];
/**
 * Word, start and end in seconds. "das" runs from 27.7 to 28.3 and so lies across the border at
 * 28.
 */
const GESPROCHEN = [
  ['Hallo', 0.5, 0.9],
  ['Welt.', 1.2, 1.6],
  ['Ähm,', 2.5, 3.1],
  // A section may hold 28 seconds.
  ['das', 27.7, 28.3],
  ['Mist!', 30.2, 30.7],
] as const;

/**
 * Types the function that the page puts on its window. `typeof import(...)` exists for the
 * compiler alone, so the module isn't loaded into the test.
 */
interface Haken {
  __velmoSprache(): Promise<typeof import('../../src/modelle/sprache.ts').sprachModul>;
}

let velmo: Velmo;
let datei: string;

beforeAll(async () => {
  velmo = await velmoStarten();
  const { ordner } = await velmo.seite.evaluate(() => window.velmo!.modelleInfo());
  for (const name of ['whisper-base', 'whisper-base_timestamped'])
    modellAblegen(ordner, `onnx-community/${name}`, hoermodell(WORTE));
  datei = join(velmo.ordner, 'Gespräch.m4a');
  execFileSync('ffmpeg', ['-v', 'error', ...sprechen(WORTE, GESPROCHEN, 32), datei]);
});
afterAll(() => velmo?.beenden());

/**
 * `evaluate` passes a single argument into the page, hence the tuple. `datei` is read at the time
 * of the call, after `beforeAll` has set it. The default of 32 s reaches past the last word, which
 * ends at 30.7.
 */
const rechnen = (art: Rechenart, id: string, bis = 32): Promise<Rechenergebnis> =>
  velmo.seite.evaluate(([art, args, id]) => window.velmo!.rechne(art, args, id), [
    art,
    { datei, von: 0, bis },
    id,
  ] as const);

/** Each word, and within 0.05 s when it was said. */
function wortzeitenPruefen(woerter: readonly Sprachzeile[]) {
  // Comparing the texts first also settles the count, so index `i` below has a partner in
  // `GESPROCHEN`.
  expect(woerter.map(({ text }) => text)).toEqual(GESPROCHEN.map(([text]) => text));
  woerter.forEach(({ von, bis }, i) => {
    expect(Math.abs(von - GESPROCHEN[i]![1])).toBeLessThan(0.05);
    expect(Math.abs(bis - GESPROCHEN[i]![2])).toBeLessThan(0.05);
  });
}

test('every word comes with its time, over the border of two sections, also when the picture outlasts the sound', async () => {
  // Asks for 120 s although the last word ends at 30.7. The long stretch without sound must bring
  // neither an error nor extra words.
  const { wert, fehler } = (await rechnen('wortanalyse', 'worte', 120)) as { wert?: never; fehler?: string };
  expect(fehler).toBeUndefined();
  const { woerter, fuell } = wert as unknown as Record<string, { von: number; bis: number; text: string }[]>;
  wortzeitenPruefen(woerter!);
  expect(fuell).toContainEqual(expect.objectContaining({ art: 'wort', text: 'Ähm,' }));
});

test('sentences become cues, and the words stay known', async () => {
  const cues = await rechnen('sprache', 'saetze', 5);
  expect(cues).toMatchObject({ ok: true });
  expect((cues as { wert: { text: string }[] }).wert.map(({ text }) => text).join(' ')).toContain('Hallo');
  // The job before covered only 5 s of the same file. All five words must still come, so its
  // shorter result may not stand in for the whole.
  const { wert } = (await rechnen('wortanalyse', 'nochmal')) as { wert: { woerter: unknown[] } };
  expect(wert.woerter).toHaveLength(GESPROCHEN.length);
});

test('the pieces of a cut recording are recognised in one go, each word behind the one before', async () => {
  // Results kept from earlier tests could answer the job, and the counter at the end would not
  // show one computation.
  await rechnen('speicherLeeren', 'leer');
  const [cues, zaehler] = await velmo.seite.evaluate(async (datei) => {
    // The pieces 0–2 s and 30–31 s count as one run of 3 s. "Mist!" is spoken at 30.2, which is
    // 0.2 s into the second piece, so it is expected at 2 + 0.2 = 2.2. `closeTo` with precision 0
    // allows less than 0.5 s of difference.
    const stelle = { datei, von: 0, bis: 2, danach: [{ datei, von: 30, bis: 31 }] };
    return [await window.velmo!.rechne('sprache', stelle), await window.velmo!.rechne('zaehler', {})];
  }, datei);
  expect(cues).toMatchObject({
    wert: [
      { text: 'Hallo Welt.', von: expect.closeTo(0.4, 0) },
      { text: 'Mist!', von: expect.closeTo(2.2, 0) },
    ],
  });
  expect(zaehler).toMatchObject({ wert: { gerechnet: 1 } });
});

test('a pause is found by its loudness, whole over the border of two reads, and the same after captions', async () => {
  const raum = join(velmo.ordner, 'Raum.wav');
  // A 300 Hz tone that stops from 2 to 3 s and from 56 to 63 s, over faint noise throughout. The
  // pauses are therefore quiet but not digitally silent.
  const ton = '0.001*(2*random(0)-1)+0.2*sin(2*PI*300*t)*not(between(t,2,3)+between(t,56,63))';
  execFileSync('ffmpeg', ['-v', 'error', '-f', 'lavfi', '-i', `aevalsrc='${ton}':s=48000:d=65`, '-y', raum]);
  const suchen = (bis: number) =>
    velmo.seite.evaluate(
      async ([datei, bis]) => {
        const { pausenImClip } = await (window as unknown as Haken).__velmoSprache();
        return pausenImClip(datei, 0, bis);
      },
      [raum, bis] as const,
    );
  // Precision 1 allows less than 0.05 s. The expected pauses begin 0.08 s after the tone stops and
  // end 0.08 s before it returns: 2–3 becomes 2.08–2.92, and 56–63 becomes 56.08–62.92.
  const nahe = (von: number, bis: number) => ({ von: expect.closeTo(von, 1), bis: expect.closeTo(bis, 1) });
  const eine = { wortquelle: null, pausen: [expect.objectContaining(nahe(2.08, 2.92))] };
  expect(await suchen(5)).toMatchObject(eine);
  // Runs recognition over the same stretch between two equal searches. The second must give the
  // same pause and still have `wortquelle` null.
  await velmo.seite.evaluate(async (datei) => {
    const { erkenneSprache } = await (window as unknown as Haken).__velmoSprache();
    return erkenneSprache(datei, 0, 5);
  }, raum);
  expect(await suchen(5)).toMatchObject(eine);
  expect((await suchen(65)).pausen).toMatchObject([nahe(2.08, 2.92), nahe(56.08, 62.92)]);
});

test('a file that is gone is no silent one', async () => {
  const antwort = await velmo.seite.evaluate(() =>
    window.velmo!.rechne('sprache', { datei: '/weg/film.mp4', von: 0, bis: 5 }),
  );
  expect(antwort).toMatchObject({ ok: false, fehler: expect.stringContaining('nicht mehr da') });
});

test('a film without sound says nothing, and has no pauses to look for', async () => {
  const stumm = join(velmo.ordner, 'stumm.mp4');
  execFileSync('ffmpeg', ['-v', 'error', '-y', ...testbild(), stumm]);
  const antworten = await velmo.seite.evaluate(async (datei) => {
    const { erkenneSprache, pausenImClip } = await (window as unknown as Haken).__velmoSprache();
    // The search for pauses rejects where recognition gives an empty list. `catch(String)` turns
    // the error into text, so that both outcomes can come back from the page together.
    return [await erkenneSprache(datei, 0, 3600), await pausenImClip(datei, 0, 3600).catch(String)];
  }, stumm);
  expect(antworten).toEqual([[], expect.stringContaining('keinen Ton')]);
});

test('a cancel is heard within a moment, and the next job works', async () => {
  // With a kept result there might be no work left to cancel.
  await rechnen('speicherLeeren', 'leer');
  const dauer = await velmo.seite.evaluate(async (datei) => {
    const { worteErkennen } = await (window as unknown as Haken).__velmoSprache();
    const abbruch = new AbortController();
    let seit = 0;
    // The abort comes from the progress callback, so the work is surely under way by then. `||=`
    // keeps the time of the first call if more follow.
    const melden = () => {
      seit ||= performance.now();
      abbruch.abort();
    };
    const fehler = await worteErkennen(datei, 0, 32, {}, { signal: abbruch.signal, melden }).catch(
      (grund) => grund,
    );
    // Gives the milliseconds from abort to rejection. Any other error, or a normal result, is
    // returned as it is and fails the comparison, since it is no number.
    return fehler.abgebrochen ? performance.now() - seit : fehler;
  }, datei);
  expect(dauer).toBeLessThan(200);
  expect(await rechnen('wortanalyse', 'danach')).toMatchObject({ ok: true });
});
