/*
 * Checks with a mocked sender that an aborted navigation is repeated, and that endless aborts end
 * in an error.
 */
import { expect, it, vi } from 'vitest';
import { aufrufen } from './aufruf.ts';

const ABGEBROCHEN = { frameId: 'F', errorText: 'net::ERR_ABORTED' };

it('a page whose loading the browser breaks off is called again', async () => {
  const seite = vi.fn().mockResolvedValueOnce(ABGEBROCHEN).mockResolvedValue({ frameId: 'F', loaderId: 'L' });
  expect(await aufrufen(seite, 'http://127.0.0.1/editor.html')).toBe('L');
  expect(seite).toHaveBeenCalledTimes(2);
});

it('a page that never loads is told', async () => {
  vi.useFakeTimers();
  // Must be attached before the timers run: awaited first, it would wait forever on pauses that
  // the fake clock holds.
  const gesagt = expect(aufrufen(vi.fn().mockResolvedValue(ABGEBROCHEN), '')).rejects.toThrow(
    'lädt die Seite',
  );
  await vi.runAllTimersAsync();
  await gesagt;
  vi.useRealTimers();
});
