/*
 * Checks the shaping of segments by presets and the editing of handles and holds on single keys.
 * Both take a list and an index and return a list; an index without a key, or an unknown preset,
 * hands back the same list.
 */
import { expect, it } from 'vitest';
import { anfasserSetzen, anfasserWeg, haltUmschalten } from './anfasser.ts';
import { nachfedern, vorlageAufAbschnitt } from './tabelle.ts';

const liste = [
  { t: 0, v: 0, halt: true as const },
  { t: 1, v: 100 },
  { t: 2, v: 0 },
];

it('a preset shapes one segment and ends its hold', () => {
  expect(vorlageAufAbschnitt(liste, 0, 'weich')).toEqual([
    { t: 0, v: 0, raus: [0.42, 0] },
    { t: 1, v: 100, rein: [0.42, 0] },
    liste[2],
  ]);
  for (const [i, id] of [
    [2, 'weich'],
    [-1, 'weich'],
    [0, 'unbekannt'],
  ] as const) {
    // `toBe` asks for the same array, not merely an equal one.
    expect(vorlageAufAbschnitt(liste, i, id)).toBe(liste);
  }
});

it('the spring swings around its target between the two keys', () => {
  const neu = vorlageAufAbschnitt(liste, 0, 'nachfedern');
  const runden = (wert: number) => Math.round(wert * 1e6) / 1e6;
  // Rounding to six places removes floating-point noise from the computed times and values.
  expect(neu.map(({ t, v }) => [runden(t), runden(v)])).toEqual([
    [0, 0],
    [0.55, 100],
    [0.7, 128],
    [0.82, 88],
    [0.92, 105],
    [1, 100],
    [2, 0],
  ]);
  const kurz = [
    { t: 0, v: 0 },
    { t: 0.08, v: 1 },
  ];
  const flach = [
    { t: 0, v: 1 },
    { t: 1, v: 1 },
  ];
  // Two keys only 0.08 s apart, or two of equal value, get no swings and stay as they were.
  expect([nachfedern(kurz, 0), nachfedern(flach, 0)]).toEqual([kurz, flach]);
});

it('a mirrored handle keeps the curve smooth through its key', () => {
  // The old handle has length 0.5 and the new one 0.6, so the mirrored one becomes 0.6 * 0.5 / 0.6
  // = 0.5 long and lies flat.
  const [punkt] = anfasserSetzen([{ t: 0, v: 0, rein: [0.3, 0.4] }], 0, 'raus', 0.6, 0, true);
  expect(punkt).toMatchObject({ raus: [0.6, 0], rein: [expect.closeTo(0.5), 0] });
  // Handles are clamped: x from -0.2 to 0, y from 7 to 4.
  expect(anfasserSetzen(liste, 1, 'raus', -0.2, 7)[1]).toEqual({ t: 1, v: 100, raus: [0, 4] });
});

it('holds switch on and off, and a key can lose all its shape', () => {
  expect(haltUmschalten(liste, 0)[0]).toEqual({ t: 0, v: 0 });
  expect(haltUmschalten(liste, 1)[1]).toEqual({ t: 1, v: 100, halt: true });
  expect(anfasserWeg([{ t: 0, v: 0, rein: [1, 1], raus: [1, 1], halt: true }], 0)).toEqual([{ t: 0, v: 0 }]);
  expect(haltUmschalten(liste, 9)).toBe(liste);
});
