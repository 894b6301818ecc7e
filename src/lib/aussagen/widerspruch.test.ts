/*
 * Checks how amounts, times, sound marks, contradictions and repeats are recognised in German
 * sentences. Most cases stand in tables of input and expected result, and the exact wording of the
 * reasons for a contradiction is tested too. The repeats run without a likeness in meaning, so
 * words alone decide there.
 */
import { describe, expect, test } from 'vitest';
import type { Gedanke } from './gedanken.ts';
import { mengenAngaben, zeitspanne } from './mengen.ts';
import { nurTonmarken, tonmarkePruefen } from './tonmarken.ts';
import { widersprechenSich } from './widerspruch.ts';
import { wiederholungenFinden } from './wiederholungen.ts';

// A dot groups thousands and a comma starts the decimals. „Tagesreisen" is no unit, and „drei"
// isn't read as a number unless the option zahlwoerter asks for it.
test.each([
  ['nur 9,99 € für 3 Monate, also 20 % günstiger', '9.99 preis, 3 monate, 20 prozent'],
  ['1.500 Euro statt EUR 1.750,50', '1500 preis, 1750.5 preis'],
  ['für 5 € 3 Tage lang, 20 Prozent', '5 preis, 3 tage, 20 prozent'],
  ['1,5 Stunden und 3 Tagesreisen', '1.5 stunden'],
  ['drei Tage', ''],
])('»%s« names %s', (text, mengen) => {
  expect(
    mengenAngaben(text)
      .map(({ zahl, einheit }) => `${zahl} ${einheit}`)
      .join(', '),
  ).toBe(mengen);
});

// 90 minutes are 5400 seconds and beat the hour with its 3600.
test('the longest time counts, also in words', () => {
  expect(zeitspanne('eine Stunde oder 90 Minuten')).toEqual({ sek: 5400, text: '90 Minuten' });
  expect(zeitspanne('fünfzehn Tage')).toBeNull();
});

const ANGABEN = (a: string, b: string) => `Zwei verschiedene Angaben derselben Art: „${a}" und „${b}".`;

// An amount counts only if each side has one that the other lacks: „30 statt 50 Euro" against „30
// Euro" leaves the second side nothing of its own, hence null.
test.each([
  ['Das kostet 30 Euro', 'Das kostet 50 Euro', ANGABEN('30 Euro', '50 Euro')],
  ['in 2 Stunden fertig', 'in 2 Tagen fertig', 'Zwei verschiedene Zeitangaben: „2 Stunden" und „2 Tagen".'],
  ['Es dauert 30 Tage', 'Es dauert einen Monat', null],
  ['Das geht nicht.', 'Das geht.', 'Einer der beiden verneint, der andere nicht.'],
  ['für 30 statt 50 Euro', 'für 30 statt 50 Euro', null],
  ['für 30 statt 50 Euro', 'für 30 Euro', null],
  ['nur 30 € statt 50 €', 'für 40 €', ANGABEN('30 €', '40 €')],
  ['Es lädt 3 Stunden und hält 2 Tage', 'Es lädt 3 Stunden', null],
])('»%s« and »%s«: %s', (a, b, grund) => {
  expect(widersprechenSich(a, b)).toBe(grund);
  // Swapping the sides also swaps the quoted amounts, so only whether there is a reason is
  // compared.
  expect(widersprechenSich(b, a) === null).toBe(grund === null);
});

// The whole sentence has to be the mark, with spaces ignored: „Hintergrund Geräusche" is one,
// „Musik ist mein Leben" isn't.
test.each([
  ['[Musik]', true],
  ['* Applaus *', true],
  ['(Lachen).', true],
  ['Hintergrund Geräusche.', true],
  ['Musik ist mein Leben.', false],
  ['Untertitel der Amara.org-Community', true],
  ['Abonniert meinen Kanal!', false],
])('»%s« is no speech: %s', (satz, marke) => {
  expect(tonmarkePruefen(satz) !== null).toBe(marke);
});

test('one spoken sentence makes a text speech', () => {
  expect(nurTonmarken('[Musik].\n(Lachen)')).toContain('Musik');
  expect(nurTonmarken('[Musik]\nHallo.')).toBeNull();
  // An empty text has no sentences and so no reason to give.
  expect(nurTonmarken('')).toBeNull();
});

describe('repeats', () => {
  // Passages last 10 and start 20 apart, which leaves a gap of 10, above the default minimum of 8.
  const reden = (...texte: string[]) =>
    texte.map(
      (text, i) => ({ text, von: i * 20, bis: i * 20 + 10, saetze: [], grund: '' }) satisfies Gedanke,
    );

  test('are grouped, and the fullest passage stands for them', () => {
    const { gruppen, gruppeVon } = wiederholungenFinden(
      reden(
        'Ein Dauerauftrag spart jeden Monat Geld.',
        'Katzen schlafen gern lange.',
        'Ein Dauerauftrag spart jeden Monat bares Geld.',
      ),
    );
    // The third passage stands for the group because „bares" gives it one more different word.
    expect(gruppen).toMatchObject([{ vertreter: 2, mitglieder: [0, 2] }]);
    expect(gruppeVon).toEqual([0, -1, 0]);
  });

  test('are no statements of which one denies the other, nor corrections said at once', () => {
    const gegenteil = reden(
      'Ein Dauerauftrag spart jeden Monat Geld.',
      'Ein Dauerauftrag spart keinen Monat Geld.',
    );
    expect(wiederholungenFinden(gegenteil).paare).toEqual([]);
    const [eins] = reden('Ein Dauerauftrag spart jeden Monat Geld.');
    // The copy starts at 15 and the first ends at 10: a gap of 5 is skipped by default, but passes
    // once the minimum is 5.
    const gleich = [eins!, { ...eins!, von: 15, bis: 25 }];
    expect(wiederholungenFinden(gleich).paare).toEqual([]);
    expect(wiederholungenFinden(gleich, { mindestAbstand: 5 }).paare).toHaveLength(1);
  });
});
