/*
 * Pins down when an ad counts as a repeat, a near repeat, an opening test or an ad of its own.
 * `sicht` builds small ads out of short ids, `planLogAnhaengen` puts them in a log, and
 * `planVergleich` judges a further ad against that log. The last two tests leave the log aside and
 * check the rounding of spans and the report on changed recordings.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { materialVeraendert, quellAbdruck } from './materialstand.ts';
import { type Plansicht, planAbdruck, planLogAnhaengen } from './planlog.ts';
import { planVergleich } from './planvergleich.ts';

/** An ad of segments, each named by a letter and as long as its number says; the first one opens it. */
function sicht([hook, ...haupt]: [string | null, ...string[]]): Plansicht {
  // An ad without an opening passes null, which must not become a segment of its own.
  const segmentIds = [hook, ...haupt].filter((id) => id !== null);
  // 'a5' becomes the span from 0 to 5 of recording 'a'.
  const stellen = segmentIds.map((id) => ({ assetId: id[0]!, von: 0, bis: Number(id.slice(1)) }));
  return { ansatz: '', segmentIds, stellen, hookSegmentId: hook, ohneHookIds: haupt };
}

const log = planLogAnhaengen(
  planLogAnhaengen([], sicht(['h2', 'a5', 'b5']), 'ad-1'),
  sicht(['i3', 'c9']),
  'ad-2',
);

// 'j4', 'a5', 'b5' shares 10 of 14 seconds with ad-1, below 0.9, so only its equal main part makes
// it an opening test. Without an opening 10 of 12 are shared, still too few, and a null opening
// can't be tested against another.
test.each<[string, [string | null, ...string[]], string, string | undefined]>([
  ['the same ad', ['h2', 'a5', 'b5'], 'gleich', 'ad-1'],
  ['the same statements in another order', ['h2', 'b5', 'a5'], 'fastGleich', 'ad-1'],
  ['the same main part behind another opening', ['j4', 'a5', 'b5'], 'hookTest', 'ad-1'],
  ['an ad that only shares a statement', ['j4', 'a5'], 'eigenstaendig', undefined],
  ['an ad without an opening', [null, 'a5', 'b5'], 'eigenstaendig', undefined],
])('%s is known as such', (_, teile, art, zu) => {
  const ergebnis = planVergleich(sicht(teile), log);
  expect([ergebnis.art, ergebnis.zu?.planId]).toEqual([art, zu]);
});

test('the same times of a recording that was made anew are another ad', () => {
  const aufgenommen = (quellStand: string) => {
    const plan = sicht(['h2', 'a5', 'b5']);
    return { ...plan, stellen: plan.stellen.map((stelle) => ({ ...stelle, quellStand })) };
  };
  const altes = planLogAnhaengen([], aufgenommen('gestern'), 'ad-1');
  expect(planVergleich(aufgenommen('gestern'), altes).art).toBe('gleich');
  // A differing `quellStand` drops the entry before the prints are compared, so equal times don't
  // help.
  expect(planVergleich(aufgenommen('heute'), altes).art).toBe('eigenstaendig');
});

test('the same words are another ad when it shows a product shot that was not there before', () => {
  const ad = sicht(['h2', 'a5', 'b5']);
  // Only an entry with `brolls` can be ruled out by a new shot.
  const log = planLogAnhaengen([], { ...ad, brolls: ['alt'] }, 'ad-1');
  expect(planVergleich({ ...ad, gezeigt: ['alt'] }, log).art).toBe('gleich');
  expect(planVergleich({ ...ad, gezeigt: ['alt', 'neu'] }, log).art).toBe('eigenstaendig');
});

test('spans that differ by less than a tenth of a second are the same', () => {
  const stelle = (assetId: string, von: number, bis: number) => ({ assetId, von, bis });
  expect(planAbdruck([stelle('A', 0.04, 3.06), stelle('B', 10, 12.54)])).toBe('s=A:0.0-3.1|B:10.0-12.5');
});

test('recordings that are gone or were replaced are named, each once', () => {
  const assets = {
    A: medium('A', 'video'),
    B: medium('B', 'video', { inhaltAbdruck: '' }),
    C: medium('C', 'video'),
  };
  // B carries its current print and stays unlisted; D has no asset, so its id serves as name.
  const stelle = (assetId: string, quellStand: string) => ({ assetId, quellStand, von: 0, bis: 1 });
  const liste = materialVeraendert(
    [
      stelle('A', 'alt'),
      stelle('A', 'alt'),
      stelle('B', quellAbdruck(assets.B)),
      stelle('C', 'alt'),
      stelle('D', 'x'),
    ],
    assets,
  );
  expect(liste).toEqual([
    { assetId: 'A', name: 'A', fehlt: false },
    { assetId: 'C', name: 'C', fehlt: false },
    { assetId: 'D', name: 'D', fehlt: true },
  ]);
});
