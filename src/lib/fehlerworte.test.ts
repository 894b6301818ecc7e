/*
 * Checks both ways through `grundworte`: a short sentence loses only its full stop, and sixty
 * words of four letters end at 299.
 */
import { expect, test } from 'vitest';
import { grundworte } from './fehlerworte.ts';

test('a reason keeps what the user is told to do; only endless ones end early, after a whole word', () => {
  const satz = `Keine Verbindung zum Modellserver. „${'Modell'.repeat(20)}" kommt mit Internet von allein.`;
  expect(`(${grundworte(new Error(satz))}).`).toBe(`(${satz.slice(0, -1)}).`);
  expect(grundworte('wort '.repeat(100))).toMatch(/^(wort ){59}wort…$/);
});
