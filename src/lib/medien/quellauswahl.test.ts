import { expect, test } from 'vitest';
import { anfangSetzen, einfuegeText, endeSetzen } from './quellauswahl.ts';

test.each([
  ['before the out mark', anfangSetzen, { von: 0, bis: 8 }, 2.5, { von: 2.5, bis: 8 }],
  ['past the out mark', anfangSetzen, { von: 0, bis: 3 }, 5, { von: 2.9, bis: 3 }],
  ['in a file of one frame', anfangSetzen, { von: 0, bis: 0.04 }, 0.04, { von: 0, bis: 0.04 }],
  ['before the in mark', endeSetzen, { von: 4, bis: 8 }, 1, { von: 4, bis: 4.1 }],
])('a mark set %s leaves a part to insert', (_wo, setzen, auswahl, zeit, danach) => {
  expect(setzen(auswahl, zeit)).toEqual(danach);
});

test.each([
  ['video', { von: 0, bis: 8 }, 8, 'Ganzes Video einfügen'],
  ['video', { von: 0, bis: 0 }, 0.01, 'Ganzes Video einfügen'],
  ['audio', { von: 1, bis: 3.5 }, 8, 'Auswahl einfügen · 2.5 s'],
  ['image', { von: 0, bis: 5 }, 5, 'Bild einfügen'],
] as const)('for %s with %j of %d s the button reads “%s”', (art, auswahl, laenge, text) => {
  expect(einfuegeText(art, auswahl, laenge)).toBe(text);
});
