/*
 * Checks mailadresse at both of its limits, 2,000 characters of address and 1,800 of text.
 */
import { expect, test } from 'vitest';
import { mailadresse } from './mailadresse.ts';

test('a report with long errors opens a mail on every system, and holds as much of them as fits', () => {
  const text = `Fehler: „Größe" 😀\n\tan satz.ts:52\n`.repeat(80);
  // The emoji takes places 17 and 18, so the slice ends on half of it, which must vanish.
  const adresse = mailadresse('Velmo – Fehler', `${text.slice(0, 17)}${text}`);
  expect(adresse.length).toBeGreaterThan(1980);
  expect(adresse.length).toBeLessThanOrEqual(2000);
  const { searchParams } = new URL(adresse);
  expect(searchParams.get('subject')).toBe('Velmo – Fehler');
  expect(searchParams.get('body')).toMatch(/^Fehler: „Größe" Fehler: „Größe" 😀\n\tan satz\.ts:52\n/);
  expect(mailadresse('', 'a'.repeat(5000))).toBe(`mailto:?subject=&body=${'a'.repeat(1800)}`);
});
