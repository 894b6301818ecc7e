import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import { zumSpeichern } from './speichern.ts';

test('previews stay out of the project file and in the open project', () => {
  const film = medium('a', 'video', { thumb: 'data:', peaks: [0.5], strip: ['data:'] });
  const projekt = { ...neuesProjekt(), assets: { a: film } };
  const { peaks, strip, ...schlank } = film;
  expect(zumSpeichern(projekt).assets.a).toStrictEqual(schlank);
  expect(projekt.assets.a).toBe(film);
});
