/*
 * Checks how the arguments of model work are read before anything is computed. Unusable required
 * values refuse the job with a sentence, while optional ones are left out or replaced.
 */
import { expect, it } from 'vitest';
import { rechenarbeitLesen } from './tabelle.ts';

const lesen = (art: string, args: unknown) => {
  const gelesen = rechenarbeitLesen(art, args);
  return gelesen.ok ? gelesen.arbeit.args : gelesen.fehler;
};
const STELLE = { datei: '/film.mp4', von: 0, bis: 5 };
const UNBRAUCHBAR = expect.stringContaining('fehlen Angaben, oder sie sind unbrauchbar');

// Every object inherits toString, so only a look at the table's own keys refuses it. The mask of 2
// by 1 pixels needs 8 bytes, four for each pixel, and gets 4.
it.each([
  ['a kind that nobody knows', 'toString', {}, 'Unbekannte Arbeit: toString'],
  ['a range without an end', 'wortanalyse', { ...STELLE, bis: Number.POSITIVE_INFINITY }, UNBRAUCHBAR],
  ['scores with a picture missing', 'bildinhalt', { bilder: ['data:', null], fragen: [] }, UNBRAUCHBAR],
  [
    'a mask for fewer pixels than its picture should have',
    'maske',
    { verfahren: 'person', pixel: new ArrayBuffer(4), breite: 2, hoehe: 1 },
    UNBRAUCHBAR,
  ],
])('%s is refused', (_, art, args, satz) => {
  expect(lesen(art, args)).toEqual(satz);
});

it('a wish beyond use gives way to the usual, and a model’s name never leads out of the model folder', () => {
  // The limit lies below the allowed 1 and disappears alone; the quality beside it stays.
  const opt = { guete: 'genau', maxZeichen: -1 };
  expect(lesen('sprache', { ...STELLE, opt })).toEqual({ ...STELLE, opt: { guete: 'genau' } });
  const frage = { nachrichten: [], modell: '../Wort-0.01B' };
  expect(lesen('kontexturteil', frage)).toEqual({ ...frage, modell: '' });
});
