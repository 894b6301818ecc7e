/*
 * Runs nebeneinander with two workers on three entries, one that fails and one held open by hand.
 */
import { expect, test } from 'vitest';
import { nebeneinander } from './nebeneinander.ts';

test('a failure is told only once nothing runs any longer, and nothing new begins after it', async () => {
  const verlauf: string[] = [];
  let weiter = () => {};
  const warten = new Promise<void>((fertig) => {
    weiter = fertig;
  });
  const alles = nebeneinander(['kaputt', 'lang', 'nie'], 2, async (einer) => {
    verlauf.push(einer);
    if (einer === 'kaputt') throw new Error('kaputt');
    await warten;
    verlauf.push('lang fertig');
  });
  // Gives the worker of 'kaputt' a turn to note the failure while 'lang' still waits.
  await Promise.resolve();
  weiter();
  await expect(alles).rejects.toThrow('kaputt');
  expect(verlauf).toEqual(['kaputt', 'lang', 'lang fertig']);
});
