/*
 * Checks reading, finding, setting and removing keyframes in a sorted list. Setting works in two
 * ways: a key near an existing one replaces it and inherits its shape, while a key whose value
 * already lies on the curve splits the segment. The last test covers that split for each preset.
 */
import { expect, it } from 'vitest';
import type { Keyframe } from '../projekt/typen.ts';
import { kfAn, kfDanach, kfDavor, kfEntfernen, kfSetzen, kfWert, wertAus } from './liste.ts';
import { VORLAGEN, vorlageAufAbschnitt } from './tabelle.ts';

const geformt: Keyframe = { t: 1, v: 10, rein: [0.2, 0], raus: [0.42, 0], halt: true };

it('a value runs through its keyframes and stays outside them', () => {
  const liste: Keyframe[] = [
    { t: 1, v: 10 },
    { t: 2, v: 20, raus: [0.42, 0] },
    { t: 4, v: 40, rein: [0.42, 0] },
  ];
  // Time 1.5 is halfway on a straight segment and gives 15; time 3 is the middle of a symmetric
  // easing and gives 30.
  expect([0, 1, 1.5, 2, 3, 4, 9].map((t) => wertAus(liste, t))).toEqual([10, 10, 15, 20, 30, 40, 40]);
  // 2.5 s is a quarter of the way from 2 to 4, where the soft start has covered only about 13
  // percent of the 20.
  expect(wertAus(liste, 2.5)).toBeCloseTo(20 + 20 * 0.12916, 3);
  // The first two keys are 0.00005 s apart, below the 0.0001 s under which the later value is
  // returned without dividing by the gap.
  expect(
    wertAus(
      [
        { t: 1, v: 5 },
        { t: 1.00005, v: 9 },
        { t: 2, v: 0 },
      ],
      1.00002,
    ),
  ).toBe(9);
  expect(kfWert({ kf: { scale: [] } }, 'scale', 1, 0.7)).toBe(0.7);
});

it.each([
  {
    was: 'a key 0.03 s away takes the place and the curve of the old one',
    zeit: 1.03,
    erwartet: [{ ...geformt, t: 1.03, v: 5 }],
  },
  { was: 'a key 0.05 s away stands beside it', zeit: 0.95, erwartet: [{ t: 0.95, v: 5 }, geformt] },
  { was: 'times are whole milliseconds', zeit: 2.2344, erwartet: [geformt, { t: 2.234, v: 5 }] },
  { was: 'no key lies before the clip', zeit: -0.5, erwartet: [{ t: 0, v: 5 }, geformt] },
])('setting a key: $was', ({ zeit, erwartet }) => {
  expect(kfSetzen([geformt], zeit, 5)).toEqual(erwartet);
});

it('a key counts as lying at a time up to 0.04 s away', () => {
  const liste = [
    { t: 0, v: 1 },
    { t: 1, v: 2 },
    { t: 2, v: 3 },
  ];
  // The limit itself counts here, unlike for marks in the keyframe map, where exactly 0.04 s is
  // another place.
  expect(kfAn(liste, 0.04)?.v).toBe(1);
  expect(kfAn(liste, 0.05)).toBeNull();
  expect(kfEntfernen(liste, 0.04)).toHaveLength(2);
  expect([kfDavor(liste, 1)?.v, kfDanach(liste, 1)?.v]).toEqual([1, 3]);
  // At 25 frames a second that is the next frame, whichever way both were rounded.
  for (let bild = 0; bild < 100; bild++)
    expect(kfSetzen([{ t: bild / 25, v: 1 }], (bild + 1) / 25, 2)).toEqual([{ t: (bild + 1) / 25, v: 2 }]);
  // A key that counts as lying at the time is not its own neighbour, so near either end nothing is
  // left on that side.
  expect([kfDavor(liste, 0.02), kfDanach(liste, 1.98)]).toEqual([null, null]);
});

it.each(VORLAGEN.map(({ id }) => id))(
  'a key set on its way leaves a movement with the curve "%s" as it was',
  (id) => {
    const strecke = vorlageAufAbschnitt(
      [
        { t: 0, v: 1 },
        { t: 3, v: 2 },
      ],
      0,
      id,
    );
    const zeiten = Array.from({ length: 61 }, (_, i) => i / 20);
    const verlauf = (liste: readonly Keyframe[]) => zeiten.map((t) => wertAus(liste, t));
    let neu = strecke;
    // The value is read from the list as it stands, so it matches the curve and `kfSetzen` divides
    // the segment instead of bending it.
    for (const t of [1.1, 2, 0.4]) neu = kfSetzen(neu, t, wertAus(neu, t));
    // Three more keys prove that none of the chosen times fell on an existing key and replaced it.
    expect(neu).toHaveLength(strecke.length + 3);
    const vorher = verlauf(strecke);
    for (const [i, wert] of verlauf(neu).entries()) expect(wert).toBeCloseTo(vorher[i]!, 3);
  },
);
