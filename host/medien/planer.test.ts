/*
 * Drives planners of various sizes with jobs whose end the tests decide, so that who runs and who
 * waits can be seen at each moment. A random sequence of steps checks the limits and that no job
 * gets lost; the single cases after it pin down priority, playback, shared work, cancelling and
 * failure. Each test makes its own planner, so no state passes between them.
 */
import fc from 'fast-check';
import { describe, expect, it, vi } from 'vitest';
import { JOBARTEN, type Jobart } from '../../src/lib/medien/typen.ts';
import { erstellePlaner } from './planer.ts';

/**
 * `setImmediate` fires after the promise callbacks that are already due, so what follows the end
 * of a job has happened by then.
 */
const absetzen = () => new Promise((fertig) => setImmediate(fertig));

/** A job that runs until its test ends it. */
function auftrag<T>(wert: T) {
  // Does nothing until `fn` has been called: ending a job that hasn't started leaves it
  // unfinished. If `fn` runs twice, `beenden` ends the later run.
  let ende = () => {};
  const fn = vi.fn((_arbeit?: unknown) => new Promise<T>((fertig) => (ende = () => fertig(wert))));
  return { fn, beenden: () => ende() };
}

// In these rows the total is one less than the processors but not below 3: 16 gives 15, while 1
// and 4 both give 3.
it.each([
  [1, { klein: 2, neben: 3, gross: 1, lang: 1, gesamt: 3 }],
  [4, { klein: 4, neben: 3, gross: 1, lang: 1, gesamt: 3 }],
  [8, { klein: 6, neben: 3, gross: 2, lang: 2, gesamt: 7 }],
  [16, { klein: 6, neben: 3, gross: 3, lang: 3, gesamt: 15 }],
])('knows how much a machine with %i processors can take', (prozessoren, grenzen) => {
  expect(erstellePlaner(prozessoren).stand().grenzen).toEqual(grenzen);
});

it('never exceeds its limits, starts no long work during playback and forgets no job', async () => {
  // Planning and ending have nearly equal weight, so that queues build up and also drain; playback
  // changes in about one step of ten.
  const schritt = fc.oneof(
    { weight: 5, arbitrary: fc.record({ plane: fc.constantFrom(...JOBARTEN), art: fc.nat(9) }) },
    { weight: 4, arbitrary: fc.record({ beende: fc.nat() }) },
    { weight: 1, arbitrary: fc.record({ spielt: fc.boolean() }) },
  );
  await fc.assert(
    fc.asyncProperty(
      fc.integer({ min: 1, max: 16 }),
      fc.array(schritt, { maxLength: 80 }),
      async (n, schritte) => {
        const planer = erstellePlaner(n);
        const laufend: (() => void)[] = [];
        const ergebnisse: Promise<unknown>[] = [];
        let spielt = false;
        let gestoert = false;

        // `art` picks the behaviour: 0 throws while starting, 1 plans another job from within, 3
        // fails when it is ended, and the others succeed then. Only jobs that got past their start
        // are in `laufend`.
        const job = (klasse: Jobart, art: number) => () => {
          // Noted in a flag, because an `expect` failing in here would only reject the job, and
          // those rejections are swallowed below.
          if ((klasse === 'gross' || klasse === 'lang') && spielt) gestoert = true;
          if (art === 0) throw new Error('sofort');
          // Jobs may plan further work while they are being started.
          if (art === 1) ergebnisse.push(planer.plane('klein', null, job('klein', 2)));
          return new Promise<void>((fertig, scheitern) => {
            laufend.push(art === 3 ? () => scheitern(new Error('später')) : fertig);
          });
        };
        const pruefen = () => {
          const stand = planer.stand();
          expect(gestoert).toBe(false);
          // Compares the planner's count with the test's own list, so a slot that is kept too long
          // or freed too early shows at once.
          expect(stand.gesamtAktiv).toBe(laufend.length);
          expect(stand.gesamtAktiv).toBeLessThanOrEqual(planer.GESAMT);
          for (const klasse of JOBARTEN) {
            expect(stand.laufend[klasse]).toBeLessThanOrEqual(planer.GRENZEN[klasse]);
          }
        };

        for (const s of schritte) {
          if ('plane' in s) ergebnisse.push(planer.plane(s.plane, null, job(s.plane, s.art)));
          else if ('spielt' in s) {
            // Set before the planner is told, since it may start waiting jobs during that call,
            // and they read this variable.
            spielt = s.spielt;
            // The remainder picks a running job: 7 with three running ends the one at index 1.
            // With none running, `|| 1` avoids a remainder by 0 and `?.()` has nothing to call.
            planer.wiedergabe(spielt);
          } else laufend.splice(s.beende % (laufend.length || 1), 1)[0]?.();
          // Jobs fail on purpose; without a handler their rejections would count as unhandled and
          // fail the test run.
          for (const ergebnis of ergebnisse) ergebnis.catch(() => {});
          await absetzen();
          pruefen();
        }

        spielt = false;
        planer.wiedergabe(false);
        // Ending a job can let a waiting one start and join the list, so this goes on until
        // nothing follows.
        while (laufend.length > 0) {
          laufend.shift()?.();
          await absetzen();
          pruefen();
        }
        expect(planer.stand()).toMatchObject({ gesamtAktiv: 0, wartend: 0 });
        // Also proves that each promise settles; a forgotten one would hang here until the test
        // times out.
        await Promise.allSettled(ergebnisse);
      },
    ),
    { numRuns: 150 },
  );
});

it('gives a free slot to what the user waits for on screen', async () => {
  const planer = erstellePlaner(2);
  const laufende = [auftrag(1), auftrag(2), auftrag(3)];
  for (const { fn } of laufende) planer.plane('neben', null, fn);
  const reihe: Jobart[] = [];
  for (const art of ['gross', 'neben', 'klein'] as const) {
    // These jobs finish at once, so the single slot freed below serves all three in turn and
    // `reihe` shows their order.
    planer.plane(art, null, () => void reihe.push(art));
  }
  expect(reihe).toEqual([]);
  laufende[0]!.beenden();
  await absetzen();
  expect(reihe).toEqual(['klein', 'neben', 'gross']);
});

it('never lets short films wait for long ones', () => {
  const planer = erstellePlaner(4);
  const lange = [auftrag(1), auftrag(2)];
  for (const { fn } of lange) planer.plane('lang', null, fn);
  const kurz = auftrag(3);
  planer.plane('gross', null, kurz.fn);
  // With 4 processors one `lang` and one `gross` may run: the second long job waits, though the
  // total of 3 still has room for the short one.
  expect([...lange, kurz].map(({ fn }) => fn.mock.calls.length)).toEqual([1, 0, 1]);
});

it('holds long work back while the editor plays and starts it the moment playback ends', () => {
  const planer = erstellePlaner(8);
  const kopie = auftrag('kopie');
  planer.wiedergabe(true);
  planer.plane('gross', null, kopie.fn);
  const bild = auftrag('bild');
  planer.plane('klein', null, bild.fn);
  expect([kopie.fn, bild.fn].map((fn) => fn.mock.calls.length)).toEqual([0, 1]);
  planer.wiedergabe(false);
  expect(kopie.fn).toHaveBeenCalledOnce();
});

describe('equal work', () => {
  it('runs once for all who ask while it is open, and again afterwards', async () => {
    const planer = erstellePlaner(4);
    const { fn, beenden } = auftrag('streifen');
    const alle = [planer.plane('neben', 'film', fn), planer.plane('klein', 'film', fn)];
    // Works only because `plane` has already started the job; before that, `beenden` would do
    // nothing.
    beenden();
    expect(await Promise.all(alle)).toEqual(['streifen', 'streifen']);
    expect(fn).toHaveBeenCalledOnce();
    // The key is free again after the run, so the result isn't kept for later callers.
    planer.plane('neben', 'film', fn);
    expect(fn).toHaveBeenCalledTimes(2);
  });

  it('ends when the last who asked for it has left, and begins anew once that run has tidied up', async () => {
    const planer = erstellePlaner(4);
    const [a, b] = [new AbortController(), new AbortController()];
    const { fn, beenden } = auftrag('kopie');
    const ersteBeide = [a, b].map(({ signal }) => planer.plane('gross', 'film', fn, { signal }));
    a.abort(new Error('a geht'));
    await expect(ersteBeide[0]).rejects.toThrow('a geht');
    // The job gets a signal of its own, which stays quiet as long as one caller remains.
    expect(fn.mock.lastCall).toMatchObject([{ signal: { aborted: false } }]);

    b.abort(new Error('b geht'));
    expect(fn.mock.lastCall).toMatchObject([{ signal: { aborted: true } }]);
    // The aborted job hasn't settled yet, as if still tidying up. The new one with the same key
    // must wait for that, or both could work on the same thing at once.
    const neu = vi.fn(() => 'neue Kopie');
    const wieder = planer.plane('gross', 'film', neu);
    await absetzen();
    expect(neu).not.toHaveBeenCalled();
    beenden();
    expect(await wieder).toBe('neue Kopie');
  });

  it('never begins when everybody has left while it waited', async () => {
    const planer = erstellePlaner(4);
    planer.wiedergabe(true);
    const abbruch = new AbortController();
    const fn = vi.fn();
    // The controller itself serves as the options, as it has a `signal`.
    const kopie = planer.plane('gross', 'film', fn, abbruch);
    abbruch.abort(new Error('genug'));
    await expect(kopie).rejects.toThrow('genug');
    expect(planer.stand().wartend).toBe(0);
    planer.wiedergabe(false);
    expect(fn).not.toHaveBeenCalled();
  });

  it('has freed its slot and key when its callers hear of a failure', async () => {
    const planer = erstellePlaner(4);
    const scheitern = () => Promise.reject(new Error('kaputt'));
    // Plans the same key right inside the failure handler. If the key were still taken, this call
    // could join the failed run and get "kaputt" again.
    const nochmal = planer.plane('gross', 'kopie', scheitern).catch(() => {
      expect(planer.stand().gesamtAktiv).toBe(0);
      return planer.plane('gross', 'kopie', () => 'gelungen');
    });
    expect(await nochmal).toBe('gelungen');
  });
});
