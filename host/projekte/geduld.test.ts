/*
 * Checks on fake time that a slow write fails once, and that its measured duration then lengthens
 * the next limit.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mitGeduld } from './geduld.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a drive that needs long for every save is told of once, then it gets its time', async () => {
  // With 0 bytes the first limit is 8 s, so 14 s is too long.
  const speichern = () =>
    mitGeduld('/netz/Film.velmoproj', 0, () => new Promise((fertig) => setTimeout(fertig, 14_000, 'da')));
  const erstes = expect(speichern()).rejects.toThrow('Das Laufwerk antwortet nicht.');
  await vi.advanceTimersByTimeAsync(14_000);
  await erstes;
  // Twice 14 s is capped at 20 s, which is enough.
  for (const _ of [2, 3]) {
    const naechstes = speichern();
    await vi.advanceTimersByTimeAsync(14_000);
    expect(await naechstes).toBe('da');
  }
});
