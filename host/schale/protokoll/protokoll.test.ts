/*
 * Checks with a faked clock that a command without an answer rejects.
 */
import { PassThrough } from 'node:stream';
import { expect, it, onTestFinished, vi } from 'vitest';
import { protokollUeber } from './protokoll.ts';

it('a browser that never answers holds nobody up for ever', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const antwort = protokollUeber(new PassThrough(), new PassThrough()).senden('Browser.getVersion');
  // The rejection needs its handler before the clock moves, or it counts as unhandled.
  const erwartet = expect(antwort).rejects.toThrow('Der Browser antwortet nicht.');
  await vi.advanceTimersByTimeAsync(60_000);
  await erwartet;
});
