/*
 * Checks that setting either mark keeps a stretch between the two, and that the button's text
 * tells a whole file from a part.
 */
import { expect, test } from 'vitest';
import { anfangSetzen, einfuegeText, endeSetzen } from './quellauswahl.ts';

// Past the out mark, 5 becomes 3 − 0.1 = 2.9. In the file of one frame 0.04 − 0.1 would be
// negative, so the mark stops at 0.
test.each([
  ['before the out mark', anfangSetzen, { von: 0, bis: 8 }, 2.5, { von: 2.5, bis: 8 }],
  ['past the out mark', anfangSetzen, { von: 0, bis: 3 }, 5, { von: 2.9, bis: 3 }],
  ['in a file of one frame', anfangSetzen, { von: 0, bis: 0.04 }, 0.04, { von: 0, bis: 0.04 }],
  ['before the in mark', endeSetzen, { von: 4, bis: 8 }, 1, { von: 4, bis: 4.1 }],
])('a mark set %s leaves a part to insert', (_wo, setzen, auswahl, zeit, danach) => {
  expect(setzen(auswahl, zeit)).toEqual(danach);
});

// A length of 0 counts as 0.01 s, so even empty marks hold the whole file.
test.each([
  ['video', 8, { von: 0, bis: 8 }, 'Ganzes Video einfügen'],
  ['video', 0, { von: 0, bis: 0 }, 'Ganzes Video einfügen'],
  ['audio', 8, { von: 1, bis: 3.5 }, 'Auswahl einfügen · 2.5 s'],
  ['image', 5, { von: 0, bis: 5 }, 'Bild einfügen'],
] as const)('for %s of %d s with %j the button reads “%s”', (kind, duration, auswahl, text) => {
  expect(einfuegeText({ kind, duration }, auswahl)).toBe(text);
});
