import { expect, test } from 'vitest';
import { fensterPosition, fensterVoll, mitteSetzen } from './fenster.ts';

test('a nudge of a tracked window moves it from where it is, not from where tracking began', () => {
  const verlauf = [
    { t: 0, x: 0.2, y: 0.3 },
    { t: 4, x: 0.8, y: 0.7 },
  ];
  const fenster = fensterVoll({ an: true, x: 0.2, y: 0.3, verlauf });
  const { x } = fensterPosition(fenster, 3);
  const gerueckt = fensterVoll({ ...fenster, ...mitteSetzen(fenster, 3, { x: x + 0.005 }) });
  expect(fensterPosition(gerueckt, 3)).toEqual({ x: x + 0.005, y: fensterPosition(fenster, 3).y });
  expect(fensterPosition(gerueckt, 4)).toEqual({ x: 0.8, y: 0.7 });
  // Pinning the place at the playhead leaves the window there.
  const gehalten = fensterVoll({ ...fenster, ...mitteSetzen(fenster, 1) });
  for (const t of [0, 1, 2.5, 4])
    expect(fensterPosition(gehalten, t).x).toBeCloseTo(fensterPosition(fenster, t).x);
});
