/*
 * Pins the switch from whole MB to GB with two decimals, and both sentences of a trim.
 */
import { expect, test } from 'vitest';
import { aufraeumText, bytesText } from './worte.ts';

test.each([
  [0, '0 MB'],
  [734_400_000, '734 MB'],
  [1e9, '1000 MB'],
  [1e9 + 1, '1.00 GB'],
])('%s bytes are "%s"', (bytes, text) => {
  expect(bytesText(bytes)).toBe(text);
});

test('a trim that removed gigabytes never says that there was nothing to remove', () => {
  // 9e9 less 7.2e9 is 1.8e9, above 1e9 and therefore in GB.
  expect(aufraeumText({ vorher: 9e9, nachher: 7.2e9, geloescht: 12 })).toBe(
    '12 Datei(en) weggeräumt, 1.80 GB frei.',
  );
  expect(aufraeumText({ vorher: 5, nachher: 5, geloescht: 0 })).toMatch(/nichts wegzuräumen/);
});
