/*
 * Checks that planKette lays out lines, subtitles, scenes and zooms correctly on one common time
 * axis. The helper plan builds a small plan whose lines can be overridden by id, and kette runs it
 * through planKette with fixed settings. The tests then ask the chain what shows at a given
 * second, or compare two chains with each other.
 */
import { expect, test } from 'vitest';
import { adsPlan } from '../../../tests/adsplan.ts';
import { tabellenWert } from '../keyframes/stuetzpunkte.ts';
import type { PlanEintrag, Plankette, Schnittplan } from '../projekt/plantypen.ts';
import { ketteSzeneBei, ketteUntertitelBei, planKette } from './kette.ts';

const vorgabe = { zoomDauer: 0.9 };

/** A plan of three lines of three seconds, each with a subtitle that names it; the second is cut in its middle. */
function plan(felder: Record<string, Partial<PlanEintrag>> = {}): Schnittplan {
  const { schnittplan } = adsPlan();
  const [abschnitt] = schnittplan.abschnitte;
  const [muster] = abschnitt!.eintraege;
  // The overrides are spread last, so a test can replace even the emptied zooms.
  const eintraege = ['a', 'b', 'c'].map((id) => ({ ...muster!, id, zooms: [], ...felder[id] }));
  const untertitel = eintraege.map(({ id }, i) => ({ start: 3 * i + 0.5, ende: 3 * i + 2, text: id }));
  const szenen = [{ ...schnittplan.szenen[0]!, eintragId: 'b' }];
  return { ...schnittplan, abschnitte: [{ ...abschnitt!, eintraege }], szenen, untertitel };
}

/**
 * Every recording is said to last 2.5 s, which is what pushes the scene forward in the second
 * test.
 */
const kette = (felder?: Record<string, Partial<PlanEintrag>>) => planKette(plan(felder), vorgabe, () => 2.5);

test('words and scenes go with their line when another one is switched off', () => {
  expect([1, 4, 7].map((zeit) => ketteUntertitelBei(kette(), zeit))).toEqual(['a', 'b', 'c']);
  // Without a, line b moves from 3–6 to 0–3, and its subtitle from 3.5–5 to 0.5–2.
  const ohne = kette({ a: { an: false } });
  expect([1, 4].map((zeit) => ketteUntertitelBei(ohne, zeit))).toEqual(['b', 'c']);
  expect(ohne.gesamt).toBe(6);
  expect([
    ketteSzeneBei(kette(), 1),
    ketteSzeneBei(kette(), 4)?.start,
    ketteSzeneBei(ohne, 1)?.start,
  ]).toEqual([null, 3, 0]);
});

test('a scene near the end of its recording begins earlier, so that it lasts', () => {
  expect(kette().szenen).toMatchObject([{ von: 0.5, bis: 2.5, dauer: 2 }]);
});

test('a zoom goes on across a cut', () => {
  const zooms = [{ von: 0, bis: 3, ziel: 1.2, pauseDavor: 0, warum: '' }];
  // Half a second is cut out, but both versions play for 3 s, so they can be compared at the same
  // times.
  const stuecke = [
    { von: 0, bis: 1.5 },
    { von: 2, bis: 3.5 },
  ];
  const ganz = kette({ a: { zooms, stuecke: [{ von: 0, bis: 3 }] } });
  const geteilt = kette({ a: { zooms, stuecke } });
  // Each piece has its own keyframes counted from its own start, so the piece is looked up first
  // and its start subtracted.
  const zoomBei = ({ stuecke: teile }: Plankette, zeit: number) => {
    const { kf, start } = teile.findLast((teil) => teil.start <= zeit)!;
    return tabellenWert(kf!, zeit - start).v;
  };
  for (const zeit of [0, 0.4, 1.4, 1.6, 2.5, 2.99])
    expect(zoomBei(geteilt, zeit)).toBeCloseTo(zoomBei(ganz, zeit), 2);
  // At the cut the second piece must start at the full zoom, not climb to it again.
  expect(zoomBei(geteilt, 1.5)).toBe(1.2);
});
