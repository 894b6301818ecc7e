/*
 * Feeds the judge with plain functions in place of a language model, so that a good answer, a
 * useless one, an error or silence comes on demand. A judge keeps its state from question to
 * question, so the order of calls inside a test matters: the counters and the note depend on the
 * verdicts awaited before.
 */
import { expect, it, vi } from 'vitest';
import { selbststandLesen, selbststandRichter } from './richter.ts';
import { type Rufen, sprachUrteilerBauen, type Urteilsoptionen } from './urteiler.ts';

// `undefined` stands for a null verdict, through `?.`. In the fourth case 60 dashes fill the part
// of the answer that is read, so the word behind them is cut off.
it.each([
  ['SELFCONTAINED.', true],
  [' needscontext, because it begins with "Und"', false],
  ['SELFCONTAINED or NEEDSCONTEXT', undefined],
  [`${'-'.repeat(60)} SELFCONTAINED`, undefined],
  ['', undefined],
])('%j is a verdict only when it names one of the words at once', (antwort, klar) =>
  expect(selbststandLesen(antwort)?.klar).toBe(klar),
);

/** A model that takes sentences with a tie to something before as dependent. */
const gutes: Rufen = (nachrichten) =>
  /"(Und|Weil) /.test(nachrichten.at(-1)!.content) ? 'NEEDSCONTEXT' : 'SELFCONTAINED';
const urteiler = (rufen: Rufen, optionen: Urteilsoptionen = {}) =>
  sprachUrteilerBauen(rufen, optionen, selbststandRichter);

it('a model that proves itself is believed', async () => {
  const gut = urteiler(gutes);
  expect(gut.hinweis()).toBe('');
  expect(await gut.urteil('Und dann?')).toEqual({ klar: false, grund: '' });
  // The four proof cases don't count as answered passages; they show up in `eichtreffer` alone.
  expect(gut.stand()).toMatchObject({ beantwortet: 1, verfallen: 0, geeicht: true, eichtreffer: 4 });
  expect(gut.hinweis()).toBe('Das Sprachmodell hat alle 1 Stellen beurteilt.');
});

it('one that always says the same is asked nothing after the proof', async () => {
  const rufen = vi.fn(() => 'SELFCONTAINED');
  const blind = urteiler(rufen);
  expect([await blind.urteil('a'), await blind.urteil('b')]).toEqual([null, null]);
  // Four calls are the proof alone. Only the two self-contained cases come out right, three are
  // needed, and the failed proof is kept, so "b" starts no second one.
  expect(rufen).toHaveBeenCalledTimes(4);
  expect(blind.hinweis()).toContain('„Eigenständigkeit" nicht bestanden (2 von 4 klaren Fällen richtig)');
});

it('a question that lasts too long is cancelled, and the analysis goes on without the judge', async () => {
  const absagen = vi.fn();
  const rufen = vi.fn((): unknown => new Promise(() => {}));
  // `jeStelle` also limits the first question as long as `jeErste` is absent; otherwise the test
  // would wait for the long limit that covers loading.
  const traege = urteiler(rufen, { jeStelle: 5, absagen });
  expect([await traege.urteil('a'), await traege.urteil('b')]).toEqual([null, null]);
  expect(absagen).toHaveBeenCalledOnce();
  expect(rufen).toHaveBeenCalledOnce();
  expect(traege.hinweis()).toContain('innerhalb der eingeräumten Zeit nicht bereit');
});

it('judges of one run share its time; what the model takes to load is not counted', async () => {
  const gemeinsam = { verbraucht: 0, ersteNoch: true };
  const erster = urteiler(gutes, { gemeinsam, eichen: false });
  await erster.urteil('a');
  expect(gemeinsam).toEqual({ verbraucht: 0, ersteNoch: false });
  // Exactly the default limit of a run, which already counts as used up: the second judge gives up
  // before its proof.
  gemeinsam.verbraucht = 90_000;
  expect(await urteiler(gutes, { gemeinsam }).urteil('a')).toBeNull();
  expect(await erster.urteil('b')).toBeNull();
  expect(erster.hinweis()).toContain('1 von 2 Stellen beurteilt — danach war das Zeitlimit erreicht');
});

it('an error is told once, and a late answer after the end is dropped', async () => {
  const kaputt = urteiler(() => {
    throw new Error('Kein Speicher.');
  });
  await kaputt.urteil('a');
  expect(kaputt.hinweis()).toBe('Das Sprachmodell kam nicht zum Zug: Kein Speicher.');

  let antworten = (_: string) => {};
  const rufen = vi.fn(
    (): unknown =>
      new Promise((fertig) => {
        antworten = fertig;
      }),
  );
  const gestoppt = urteiler(rufen, { eichen: false });
  const urteil = gestoppt.urteil('a');
  // The question goes out only after some awaits. Before that, `antworten` is still the empty
  // function, and the answer would be lost.
  await vi.waitFor(() => expect(rufen).toHaveBeenCalledOnce());
  gestoppt.aufhoeren();
  antworten('SELFCONTAINED');
  expect(await urteil).toBeNull();
});
