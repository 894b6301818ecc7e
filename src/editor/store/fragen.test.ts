/*
 * Tests how questions are asked, replaced and answered, with `frageBeantworten` standing in for
 * the user.
 */
import { expect, test } from 'vitest';
import type { Frage } from '../../lib/fragen/frage.ts';
import { frageBeantworten, fragenAbonnieren, jaFragen, textFragen } from './fragen.ts';

test('a second question takes the place of the first, whose asker gets no answer', async () => {
  const gesehen: (Frage | null)[] = [];
  const abmelden = fragenAbonnieren((frage) => gesehen.push(frage));
  const erste = textFragen('Wie heißt der Ordner?', 'Musik', { platzhalter: 'Name' });
  const zweite = jaFragen('Löschen?', { gefahr: true });
  expect(await erste).toBeNull();
  expect(gesehen.at(-1)).toMatchObject({ art: 'ja', titel: 'Löschen?', gefahr: true });
  frageBeantworten(true);
  expect(await zweite).toBe(true);
  // The nulls belong to the order: the first comes on subscribing, the second when the open
  // question gives way, the last after the answer.
  expect(gesehen.map((frage) => frage?.titel ?? null)).toEqual([
    null,
    'Wie heißt der Ordner?',
    null,
    'Löschen?',
    null,
  ]);
  abmelden();
});

test.each([
  [true, true, null],
  [false, false, null],
  [null, false, null],
  ['Urlaub', false, 'Urlaub'],
])('the answer %j is %j to a yes/no question and %j to one for a text', async (antwort, ja, text) => {
  // Each row answers both kinds of question. Only `true` is a yes and only a string is a text, so
  // 'Urlaub' gives false here.
  const jaFrage = jaFragen('Sicher?');
  frageBeantworten(antwort);
  const textFrage = textFragen('Name?');
  frageBeantworten(antwort);
  expect([await jaFrage, await textFrage]).toEqual([ja, text]);
});
