/*
 * Checks how the wait for a graphics card starts and ends without WebGL.
 */
import { expect, test, vi } from 'vitest';
import { nachKartenausfall } from './bildrechner.ts';

test('without WebGL one clock waits for it, however many pictures are shown, and none once they are gone', () => {
  vi.useFakeTimers();
  vi.stubGlobal(
    'OffscreenCanvas',
    class {
      getContext = () => null;
    },
  );
  const abmelden = [1, 2, 3].map(() => nachKartenausfall(() => {}));
  expect(vi.getTimerCount()).toBe(1);
  for (const eines of abmelden) eines();
  // Unsubscribing leaves the timer pending; when it fires, wachen finds no listener and stops.
  vi.runAllTimers();
  expect(vi.getTimerCount()).toBe(0);
});
