/*
 * Gives `nieZugleich` cues as start, end and text and compares the whole result, so that cut
 * times, joined words and their order are all fixed.
 */
import { expect, it } from 'vitest';
import { nieZugleich } from './gleichzeitig.ts';

type Cue = [start: number, ende: number, text: string];

// Rests under 0.4 s go to a neighbour if their lines also stand elsewhere: in the second case 3 to
// 3.05, 3.05 to 3.1 and 4.8 to 5 all end up in the cue from 3 to 5. "Ja" from 2 to 2.2 stands
// nowhere else and keeps its own time.
it.each<[string, Cue[], Cue[]]>([
  [
    'a sound while somebody speaks',
    [
      [1, 5, 'Wo warst du?'],
      [3, 6, '[Tür knallt]'],
    ],
    [
      [1, 3, 'Wo warst du?'],
      [3, 5, 'Wo warst du?\n[Tür knallt]'],
      [5, 6, '[Tür knallt]'],
    ],
  ],
  [
    'times that are a little off',
    [
      [1, 3.05, 'Eins'],
      [3, 5, 'Zwei'],
      [3.1, 4.8, 'Drei'],
    ],
    [
      [1, 3, 'Eins'],
      [3, 5, 'Zwei\nDrei'],
    ],
  ],
  [
    'a short word in a long sentence',
    [
      [1, 5, 'Ein langer Satz'],
      [2, 2.2, 'Ja'],
    ],
    [
      [1, 2, 'Ein langer Satz'],
      [2, 2.2, 'Ein langer Satz\nJa'],
      [2.2, 5, 'Ein langer Satz'],
    ],
  ],
  [
    'two people who talk at once',
    [
      [0, 3, 'Eins'],
      [0.2, 2, 'Zwei'],
      [2.5, 5, 'Drei'],
    ],
    [
      [0, 2, 'Eins\nZwei'],
      [2, 2.5, 'Eins'],
      [2.5, 3, 'Eins\nDrei'],
      [3, 5, 'Drei'],
    ],
  ],
  [
    'single short words',
    [
      [0.1, 0.15, 'b'],
      [0, 0.1, 'a'],
    ],
    [
      [0, 0.1, 'a'],
      [0.1, 0.15, 'b'],
    ],
  ],
  [
    'the same words twice',
    [
      [1, 2, 'Hallo'],
      [1, 2, 'Hallo'],
    ],
    [[1, 2, 'Hallo']],
  ],
])('no two cues stand at a time, and none is lost: %s', (_was, cues, soll) => {
  const zeilen = cues.map(([start, ende, text]) => ({ start, ende, text }));
  expect(nieZugleich(zeilen).map(({ start, ende, text }) => [start, ende, text])).toEqual(soll);
});
