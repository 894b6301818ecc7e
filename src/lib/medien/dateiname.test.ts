/*
 * Checks what is left of awkward texts as file names.
 */
import { expect, test } from 'vitest';
import { alsDateiname } from './dateiname.ts';

test.each([
  ['Müller & Co.', 'Müller & Co'],
  ['../../etc/passwd', 'etcpasswd'],
  ['con.mp4', '_con.mp4'],
  ['Cafe\u0301', 'Café'],
  [' . ', ''],
  ['😀'.repeat(60), '😀'.repeat(45)],
])('every system takes %j as %j', (text, name) => {
  // The emoji takes four bytes in UTF-8, so 180 bytes hold 45.
  expect(alsDateiname(text)).toBe(name);
});

test('a name full of blanks, as a stranger’s project may have it, takes no time', () => {
  const beginn = performance.now();
  // The byte limit cuts within the blanks, which the last trimming removes.
  expect(alsDateiname(`Film${' '.repeat(400_000)}Ende`)).toBe('Film');
  expect(performance.now() - beginn).toBeLessThan(2000);
});
