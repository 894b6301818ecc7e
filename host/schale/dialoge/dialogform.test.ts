/*
 * Checks which ending a typed file name gets.
 */
import { expect, it } from 'vitest';
import { mitEndung } from './dialogform.ts';

/**
 * Order matters: a proposal without a known ending takes the first one, mov. In "Film 2.5", ".5"
 * is no known ending.
 */
const filter = [
  { name: 'MOV (ProRes)', endungen: ['mov'] },
  { name: 'MP4 Video', endungen: ['mp4'] },
];

it.each([
  ['/a/Film', 'export.mp4', '/a/Film.mp4'],
  ['/a/Film 2.5', 'export.mp4', '/a/Film 2.5.mp4'],
  ['/a/Film.MOV', 'export.mp4', '/a/Film.MOV'],
  ['/a/Film', 'Ohne Endung', '/a/Film.mov'],
])('%s with the proposal %s becomes %s', (pfad, vorschlag, ergebnis) =>
  expect(mitEndung(pfad, { titel: '', vorschlag, filter })).toBe(ergebnis),
);
