/*
 * Fires the timers of neueWache by hand and adds up the waits it plans.
 */
import { expect, it, vi } from 'vitest';
import { neueWache } from './stillewache.ts';

it('a sign of life starts the wait anew, and a sleeping computer is no silent worker', () => {
  let faellig = () => {};
  const warten = vi.fn((tun: () => void, _ms: number) => {
    faellig = tun;
  });
  const stille = vi.fn();
  const wache = neueWache({ grenzeMs: 1000, planen: warten, loeschen: () => {} });
  wache.start('a', stille);
  // However long the computer slept, its timer fires once.
  faellig();
  wache.beruehren('a');
  warten.mockClear();
  while (stille.mock.calls.length === 0) faellig();
  expect(stille).toHaveBeenCalledWith('a', 1000);
  // The limit is split into ten parts of 100 ms; beruehren planned the first before mockClear,
  // which leaves nine to count.
  expect(warten.mock.calls.reduce((summe, [, ms]) => summe + ms, 0)).toBe(900);
  expect(wache.offene()).toEqual([]);
});
