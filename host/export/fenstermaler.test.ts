/*
 * Plays the page's side of `fenstermaler` by hand, with fake timers, through a crash, a new page
 * and a final hang.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { Malauftrag } from '../../src/lib/export/malauftrag.ts';
import { fenstermaler } from './fenstermaler.ts';

afterEach(() => void vi.useRealTimers());

test('a page that has crashed is awaited as long as its question stands, one that hangs is not', async () => {
  vi.useFakeTimers();
  let fehlt = true;
  const auftraege: number[][] = [];
  const { maler, neueSeite, weiter } = fenstermaler(
    (_nr, { zeiten }) => auftraege.push(zeiten),
    () => fehlt,
  );
  let nummer = 0;
  const bilder = { naechstes: async () => new Uint8Array([++nummer]), ablegen: async () => {} };
  const ende = maler({ zeiten: [0, 1, 2] } as Malauftrag, bilder, new AbortController().signal);
  const gescheitert = expect(ende).rejects.toThrow('antwortet nicht');
  for (const fertiges of [null, null, new Uint8Array()]) await weiter(1, fertiges);
  // An hour passes without a failure, because the page is reported as gone.
  await vi.advanceTimersByTimeAsync(3_600_000);

  neueSeite();
  // The new page gets only the times still to be drawn.
  expect(auftraege).toEqual([
    [0, 1, 2],
    [1, 2],
  ]);
  // Picture 2 is handed out again, while the old page's number 1 gets nothing more.
  expect(new Uint8Array((await weiter(2, null))!)).toEqual(new Uint8Array([2]));
  expect(await weiter(1, new Uint8Array())).toBeNull();
  fehlt = false;
  await vi.advanceTimersByTimeAsync(130_000);
  await gescheitert;
});
