/*
 * Runs the tool search against the real table, so rewording a tool there can break a row here.
 * Everyday words must lead to the expected tool id, and blank input must return the complete list
 * in table order.
 */
import { expect, test } from 'vitest';
import { alleWerkzeuge, werkzeugeSuchen } from './werkzeuge.ts';

test.each([
  ['äh', 'fuellwoerter'],
  ['verwackelt', 'stabilisieren'],
  ['greenscreen', 'freistellen'],
  ['hochformat', 'shorts'],
  ['YouTube', 'kapitel'],
  ['Werbung', 'regie'],
  ['hochkant', 'autoframing'],
  ['9:16', 'shorts'],
  ['Captions', 'untertitel'],
  ['zensieren', 'schimpf'],
  ['Motiv verfolgen', 'autoframing'],
  ['Hintergrund weg', 'freistellen'],
  ['Wörter schneidet', 'fuellwoerter'],
  ['mitschreiben', undefined],
])('whoever types "%s" finds the tool for it, and no group without one', (suche, id) => {
  const gruppen = werkzeugeSuchen(suche);
  expect(gruppen.every(({ werkzeuge }) => werkzeuge.length)).toBe(true);
  const gefunden = gruppen.flatMap(({ werkzeuge }) => werkzeuge.map((eines) => eines.id));
  // Other tools may match as well, since toContain asks for one id. Without an id the result must
  // be empty, which the every check above would let through.
  if (id) expect(gefunden).toContain(id);
  else expect(gefunden).toEqual([]);
});

test('blanks and nothing at all show every tool', () => {
  for (const suche of [undefined, null, '', '   '])
    expect(werkzeugeSuchen(suche).flatMap(({ werkzeuge }) => werkzeuge)).toEqual(alleWerkzeuge());
});
