/*
 * Checks that moving a window by hand changes its tracked path at the playhead only, and that
 * pfadNachziehen then carries the rest of the path along.
 */
import { expect, test } from 'vitest';
import { fensterPosition, fensterVoll, mitteSetzen } from './fenster.ts';
import { pfadNachziehen } from './pfad.ts';

test('a nudge of a tracked window moves it from where it is, not from where tracking began', () => {
  const verlauf = [
    { t: 0, x: 0.2, y: 0.3 },
    { t: 4, x: 0.8, y: 0.7 },
  ];
  const fenster = fensterVoll({ an: true, x: 0.2, y: 0.3, verlauf });
  const { x } = fensterPosition(fenster, 3);
  // Only x is given, so mitteSetzen has to take y from the path at 3 and not from the window's own
  // y of 0.3.
  const gerueckt = fensterVoll({ ...fenster, ...mitteSetzen(fenster, 3, { x: x + 0.005 }) });
  expect(fensterPosition(gerueckt, 3)).toEqual({ x: x + 0.005, y: fensterPosition(fenster, 3).y });
  expect(fensterPosition(gerueckt, 4)).toEqual({ x: 0.8, y: 0.7 });
  // Pinning the place at the playhead leaves the window there.
  const gehalten = fensterVoll({ ...fenster, ...mitteSetzen(fenster, 1) });
  for (const t of [0, 1, 2.5, 4])
    expect(fensterPosition(gehalten, t).x).toBeCloseTo(fensterPosition(fenster, t).x);
});

test('the rest of a path goes along with a window that was moved, once and by as much as the hand has', () => {
  // A page that begins to scroll at this moment.
  const ort = (t: number) => 0.2 + Math.max(0, t - 1) * 0.5;
  const verlauf = Array.from({ length: 21 }, (_, i) => ({ t: i / 10, x: ort(i / 10), y: 0.5 }));
  expect(pfadNachziehen(verlauf, 1)).toBeNull();
  const fenster = fensterVoll({ an: true, verlauf });
  // Two moves at the same moment, from 0.2 to 0.25 and on to 0.3, must count as 0.1 together; at
  // 1.3 the path then lies at 0.35 + 0.1 = 0.45.
  const unterwegs = fensterVoll({ ...fenster, ...mitteSetzen(fenster, 1, { x: 0.25 }) });
  const gezogen = mitteSetzen(unterwegs, 1, { x: 0.3 }).verlauf!;
  const neu = pfadNachziehen(gezogen, 1)!;
  for (const t of [1, 1.3, 2])
    expect(fensterPosition(fensterVoll({ verlauf: neu }), t).x).toBeCloseTo(ort(t) + 0.1);
  expect(neu[5]).toEqual(verlauf[5]);
  // Once the rest has followed, a second call finds nothing to move, so the shift can't be added
  // twice.
  expect(pfadNachziehen(neu, 1)).toBeNull();
});
