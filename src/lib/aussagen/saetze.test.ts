/*
 * Checks saetzeBilden from outside: speech goes in as strings, with the silences between them as
 * numbers in seconds, and the texts of the resulting sentences are compared. One table covers
 * pauses, hesitation, broken tries and remarks beside the point; a second test takes a list of
 * slip words through the same three situations. No pitch profile is passed, so marks, silences and
 * wording decide.
 */
import { expect, test } from 'vitest';
import { gesprochen } from '../../../tests/rede.ts';
import { saetzeBilden } from './saetze.ts';

/**
 * The complete sentence that the failed tries lead up to. Rows that put a small d before the rest
 * of it need it to begin with D.
 */
const GANZ = 'Das Holz trocknet zwei Jahre im Dorf.';

test.each<[wie: string, gesagt: (string | number)[], gemeint: string[]]>([
  ['marks end them', ['Das ist gut . Hält das?', 1, 'Ja.'], ['Das ist gut.', 'Hält das?', 'Ja.']],
  ['without marks silences do', ['das ist gut', 0.7, 'das hält'], ['das ist gut', 'das hält']],
  [
    'also where a recogniser stops writing any',
    ['Das ist gut.', 1, 'das holz', 1, 'das öl', 1, 'die kanten'],
    ['Das ist gut.', 'das holz', 'das öl', 'die kanten'],
  ],
  [
    'who looks for a noun goes on',
    ['Ich öle jedes Brett mit', 0.9, 'Leinöl, Wachs und', 0.8, 'Harz.', 1, 'Das hält.'],
    ['Ich öle jedes Brett mit Leinöl, Wachs und Harz.', 'Das hält.'],
  ],
  [
    'so does who hesitates on the way',
    ['Ich öle jedes Brett mit...', 0.9, 'ähm', 0.8, 'also', 0.8, 'Leinöl.'],
    ['Ich öle jedes Brett mit... also Leinöl.'],
  ],
  ['a try that broke off is none', ['Das Holz', 0.8, 'Das Holz trocknet zw', 0.8, GANZ], [GANZ]],
  [
    'nor does one go on with it in small letters',
    ['Das Holz trocknet', 0.8, `d${GANZ.slice(1)}`],
    [`d${GANZ.slice(1)}`],
  ],
  [
    'nor one that had a run-up',
    ['Also das Holz,', 0.9, 'ähm,', 0.9, `d${GANZ.slice(1)}`],
    [`d${GANZ.slice(1)}`],
  ],
  [
    'whoever takes a sentence back means all of it, however often he has paused',
    ['Das hält.', 1, 'Und dann kommt', 0.9, 'Leinöl drauf,', 0.9, 'ach Quatsch, nochmal.', 0.9, GANZ],
    ['Das hält.', GANZ],
  ],
  [
    'a sentence that is told to wait leaves no half',
    ['Das hält.', 1, 'Ich öle jedes Brett mit', 0.9, 'Moment.', 0.9, 'Leinöl aus der Region.', 1, GANZ],
    ['Das hält.', GANZ],
  ],
  ['nor does one that is said otherwise', ['Das ist unser', 1, 'Das hier ist neu.'], ['Das hier ist neu.']],
  [
    'who asks himself something in the middle begins anew',
    ['Das Holz ist', 0.9, 'Moment, wie heißt das?', 1, 'Das Holz ist aus', 0.9, 'Eiche.'],
    ['Das Holz ist aus Eiche.'],
  ],
  [
    'who goes on with „Also“ after a slip keeps it',
    ['Das Holz ist', 0.8, 'Ach Mist.', 0.8, `Also, d${GANZ.slice(1)}`],
    [`Also, d${GANZ.slice(1)}`],
  ],
  ['„nochmal“ takes back what has no end', ['Das ist falsch,', 0.9, 'nochmal.', 0.9, GANZ], [GANZ]],
  [
    '„Stopp. … Nochmal.“ is for nobody',
    ['Das hält.', 1, 'Stopp.', 1, 'Nochmal.', 1, GANZ],
    ['Das hält.', GANZ],
  ],
  ['who begins anew may say so', ['Das Holz trocknet', 0.8, `Okay, also nochmal, ${GANZ}`], [GANZ]],
  [
    'a sentence may begin as a slip is told',
    ['Falsch gelagertes', 0.8, 'Falsch gelagertes Holz reißt.'],
    ['Falsch gelagertes Holz reißt.'],
  ],
  ['a question keeps its answer', ['Ist das gut?', 1, 'Nein.', 1, GANZ], ['Ist das gut?', 'Nein.', GANZ]],
  ['who talks to the viewer is heard', ['Stopp!', 1, 'Kauf nichts.'], ['Stopp!', 'Kauf nichts.']],
  ['a talk may begin with a run-up', ['Moment.', 1, 'Läuft das?', 1, 'Okay.', 1, GANZ], [GANZ]],
])('sentences as they are meant: %s', (_, gesagt, gemeint) => {
  // Only texts are compared; the times and pauses of the sentences aren't covered here.
  expect(saetzeBilden(gesprochen(gesagt)).map(({ text }) => text)).toEqual(gemeint);
});

/**
 * Written as remarks of their own, with a capital and a closing mark; the last check below lowers
 * the first letter to hang them on.
 */
const NACH_VERSPRECHER = [
  'Moment.',
  'Moment mal.',
  'Nein.',
  'Nee, nochmal.',
  'Stopp.',
  'Warte kurz.',
  'Quatsch.',
  'Falsch.',
  'Ach Mist.',
  'Ups, sorry.',
  'Okay, von vorne.',
  'Äh, noch mal.',
  'Entschuldigung.',
  'Halt, nein.',
];

test.each(NACH_VERSPRECHER)('after a slip one says „%s", and begins anew', (wort) => {
  // Puts a second of silence and the whole sentence behind each case, so GANZ has to be the last
  // one left.
  const texte = (...gesagt: (string | number)[]) =>
    saetzeBilden(gesprochen([...gesagt, 1, GANZ])).map(({ text }) => text);
  // The finished sentence before the slip has to stay; only the broken try and the word go.
  expect(texte('Das Brett hält.', 1, 'Das Holz trocknet zwei', 0.9, wort)).toEqual(['Das Brett hält.', GANZ]);
  // A recogniser may close the sentence that broke off, or hang the word on.
  expect(texte('Das Holz trocknet zwei.', 0.9, wort)).toEqual([GANZ]);
  // No silence sets the word apart here, so the sentence has to go as a whole, not just its tail.
  expect(texte(`Das Holz trocknet zwei, ${wort[0]!.toLowerCase()}${wort.slice(1)}`)).toEqual([GANZ]);
});
