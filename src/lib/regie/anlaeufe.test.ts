/*
 * Checks which statements are left when recordings repeat, break off or contradict each other.
 * Plain sentences become recordings, these become segments, the segments are matched with a
 * script, and besteAnlaeufe chooses among them. Two tables cover the choice and order of
 * statements and the handling of differing numbers. The last two tests cover denials and openings,
 * where both statements must stay.
 */
import { expect, test } from 'vitest';
import { aufnahme } from '../../../tests/aufnahme.ts';
import { besteAnlaeufe } from './anlaeufe.ts';
import { materialSegmente } from './material.ts';
import { skriptLesen, skriptZuordnen } from './skript.ts';

/** What is left of some recordings, each a list of passages. */
function beste(aufnahmen: readonly (readonly string[])[], skript = '') {
  // Each recording gets its letter by position, which is where ids such as "b#0" come from. There
  // are three letters, so a case can hold at most three recordings.
  const { segmente } = materialSegmente(aufnahmen.map((saetze, i) => aufnahme('abc'[i]!, saetze)));
  // No measurements are passed, so the outcome rests on the wording, the script and the order.
  return besteAnlaeufe(skriptZuordnen(segmente, skriptLesen(skript)), {});
}

const GANZ = 'Dieser Becher hält deinen Kaffee den ganzen Tag heiß.';
/**
 * Joined by a blank these two give GANZ word for word. The cases with two breaths depend on that,
 * so change all three together.
 */
const [VORN, HINTEN] = ['Dieser Becher hält deinen Kaffee', 'den ganzen Tag heiß.'];
const ANDERES = 'Der Deckel schließt auch im Rucksack dicht.';
const DRITTES = 'Spülen kannst du ihn auch in der Maschine.';

// Each row holds a title, the recordings with their passages, the script, and the transcripts
// expected in this order.
test.each([
  ['a line in two breaths is one sentence', [[VORN, HINTEN, ANDERES]], GANZ, [`${VORN} ${HINTEN}`, ANDERES]],
  [
    'a line loses nothing where one of its sentences took two tries',
    [['Der Deckel hält dicht.', 'Spülen kannst du ihn...', 'Spülen kannst du ihn in der Maschine.']],
    'Der Deckel hält dicht. Spülen kannst du ihn in der Maschine.',
    ['Der Deckel hält dicht. Spülen kannst du ihn in der Maschine.'],
  ],
  ['a half never wins against the whole line', [[VORN], [GANZ]], GANZ, [GANZ]],
  ['what one take says in two breaths, another in one', [[VORN, HINTEN], [GANZ]], '', [`${VORN} ${HINTEN}`]],
  ['a sentence that broke off goes', [[VORN, GANZ, ANDERES]], '', [GANZ, ANDERES]],
  [
    'a sentence that is said again in its recording counts once',
    [[GANZ, ANDERES, GANZ]],
    '',
    [GANZ, ANDERES],
  ],
  [
    'the clean take counts, not the slip',
    [['Dieser Becher hält ähm hält hält deinen Kaffee den ganzen Tag heiß.'], [GANZ]],
    '',
    [GANZ],
  ],
  [
    'the whole sentence counts, not a cleaner one that lacks its end',
    [['Dieser Becher hält deinen Kaffee den ganzen Tag'], [`Ähm ${GANZ}`]],
    '',
    [`Ähm ${GANZ}`],
  ],
  [
    'a sentence that is said anew at the end stands where it was said first',
    [[GANZ, ANDERES.replace('schließt', 'ähm schließt'), DRITTES], [ANDERES]],
    '',
    [GANZ, ANDERES, DRITTES],
  ],
  [
    'sentences that are in the script come in its order, others where their take has them',
    [[ANDERES, DRITTES], [GANZ]],
    `${GANZ}\n${ANDERES}`,
    [GANZ, ANDERES, DRITTES],
  ],
  [
    'statements that only begin alike all stay',
    [['Der Stift radiert jede Tinte.', 'Der Stift liegt gut in kleinen Händen.'], ['Der Stift radiert.']],
    '',
    ['Der Stift radiert jede Tinte.', 'Der Stift liegt gut in kleinen Händen.'],
  ],
])('%s', (_, aufnahmen, skript, erwartet) => {
  // Compares the whole list, so a leftover try or a wrong order fails as well.
  expect(beste(aufnahmen, skript).map(({ transkript }) => transkript)).toEqual(erwartet);
});

/**
 * The wording around the number is fixed, so that two tries differ in nothing else.
 */
const heiss = (stunden: string) => `Dieser Becher hält deinen Kaffee ${stunden} Stunden heiß.`;

// The last two columns are the number that must win and a part of the reason given for it. Scripts
// use digits where the speaker uses words, so "1.016" has to match "tausendsechzehn". In that row
// the winner stands in the middle, so neither the first nor the last place could explain the
// result.
test.each([
  ['the later one', [[heiss('sieben')], [heiss('sechs')]], '', 'sechs', 'der spätere Versuch'],
  ['the later one in its recording', [[heiss('sieben'), heiss('sechs')]], '', 'sechs', 'der spätere Versuch'],
  [
    'the later one, with all it says beyond that',
    [[heiss('sieben')], [`${heiss('sechs')} Und das geht alles ganz ohne Strom.`]],
    '',
    'sechs',
    'der spätere Versuch',
  ],
  [
    'that of the script',
    [[heiss('sechs')], [heiss('sieben')]],
    heiss('6'),
    'sechs',
    'zu deinem Skript passt',
  ],
  [
    'that of the script, however long its word is',
    [[heiss('sechsundsiebzig')], [heiss('tausendsechzehn')], [heiss('dreihundert')]],
    heiss('1.016'),
    'tausendsechzehn',
    'zu deinem Skript passt',
  ],
])('of two tries that differ in a number counts %s, and it says so', (_, aufnahmen, skript, zahl, warum) => {
  // Exactly one statement may be left. Its text is checked with toContain because the winning take
  // may go on after the sentence, as in the third row.
  const [eine, ...andere] = beste(aufnahmen, skript);
  expect(andere).toEqual([]);
  expect(eine!.transkript).toContain(heiss(zahl));
  expect(eine!.andersGesagt).toContain(warum);
});

test('statements of which one denies the other know that they exclude each other', () => {
  const segmente = beste([
    ['Mit diesem Konto zahlst du im Monat Gebühren.'],
    ['Mit diesem Konto zahlst du im Monat keine Gebühren.'],
  ]);
  // Each names the other's id, and the two keep the order of their recordings.
  expect(segmente.map(({ gegner }) => gegner)).toEqual([['b#0'], ['a#0']]);
});

test('openings that mean the same all stay, each in its own words', () => {
  const hooks = ['Ist dein Kaffee schon wieder kalt?', 'Nach zehn Minuten lauwarme Brühe.'];
  // The role matters: a shared takeGruppe merges tries in the main part, but not openings.
  const aufnahmen = hooks.map((satz, i) => aufnahme('ab'[i]!, [satz], { rolle: 'hook' }));
  // The constant closeness makes any two openings pass for alike in meaning, though they share no
  // wording.
  const { segmente } = materialSegmente(aufnahmen, { naehe: () => 0.95 });
  // Secures the premise first: if takeGruppe told the two apart, their both staying would prove
  // nothing.
  expect(new Set(segmente.map(({ takeGruppe }) => takeGruppe)).size).toBe(1);
  expect(besteAnlaeufe(segmente, {})).toHaveLength(2);
});
