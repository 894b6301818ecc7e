/*
 * Checks the way from recordings to the input of a cut plan. Recordings are built by `aufnahme`,
 * cut into segments, joined into groups of alternative tries, matched with the lines of a script
 * and at last handed to `planEingabe`. Most cases compare ids, times or transcripts with literal
 * values, so a changed margin or threshold in the cutting shows up here as a changed number. The
 * German sentences are part of the cases: their wording decides what is joined, dropped or tied to
 * its predecessor.
 */
import { describe, expect, test } from 'vitest';
import { aufnahme } from '../../../tests/aufnahme.ts';
import { materialSegmente } from './material.ts';
import type { Segment } from './materialtypen.ts';
import { planEingabe, veraltetText } from './planeingabe.ts';
import { randLuft, segmenteFuerAufnahme } from './segmente.ts';
import { skriptBefund, skriptLesen, skriptZuordnen, takesZuordnen } from './skript.ts';

/**
 * Leaves only id, start and end of each segment, so that `toEqual` doesn't depend on the other
 * fields.
 */
const lagen = (segmente: Segment[]) => segmente.map(({ id, stelle }) => [id, stelle.von, stelle.bis]);

// Of the changes at 0.5, 8 and 19.6 in 20 seconds only the one at 8 cuts; the others would leave
// slivers of 0.5 and 0.4 seconds. A recording that is itself just 0.5 seconds long still gives one
// segment.
describe('a recording without speech', () => {
  test.each([
    ['is one segment', 20, [], [['a#0', 0, 20]]],
    [
      'is cut where its picture changes, but for its edges',
      20,
      [0.5, 8, 19.6],
      [
        ['a#0', 0, 8],
        ['a#1', 8, 20],
      ],
    ],
    ['is used however short it is', 0.5, [], [['a#0', 0, 0.5]]],
  ])('%s', (_, dauer, szenen, erwartet) => {
    expect(lagen(segmenteFuerAufnahme(aufnahme('a', [], { dauer, szenen })))).toEqual(erwartet);
  });

  // Both recordings have words, yet the result must span 0 to 12 as if there were none. Cutting to
  // the words would lose picture that can be used.
  test.each([
    ['an invented sentence doesn’t shorten a b-roll', 'Vielen Dank.', 'broll'],
    ['too short a word leaves the recording as it is', 'Hm.', 'hook'],
  ] as const)('%s', (_, satz, rolle) => {
    expect(lagen(segmenteFuerAufnahme(aufnahme('a', [satz], { dauer: 12, rolle })))).toEqual([
      ['a#0', 0, 12],
    ]);
  });
});

// The margin is 0.12 seconds where there is room: 0.3 becomes 0.18, and 2 becomes 2.12. Between
// the words lie only 0.1 seconds, so both sides stop at the middle, 1.05, and neighbouring
// statements never overlap.
test('a statement takes along a part of the silence around it', () => {
  const worte = [
    { von: 0.3, bis: 1 },
    { von: 1.1, bis: 2 },
  ];
  expect(randLuft(0.3, 1, worte, 4)).toEqual({ von: 0.18, bis: 1.05 });
  expect(randLuft(1.1, 2, worte, 4)).toEqual({ von: 1.05, bis: 2.12 });
});

// Each row has the pieces between pauses, then the transcripts expected. Short calls join a
// neighbour, a broken-off try gives way to its complete repetition, and talk around the take, such
// as "Okay." or "War das gut so?", vanishes.
describe('what a pause parts from its sentence', () => {
  test.each([
    [
      ['Stopp!', 'Kauf keinen Stift, bevor du ihn hältst.'],
      ['Stopp! Kauf keinen Stift, bevor du ihn hältst.'],
    ],
    [['Der', 'Stift radiert jede Tinte.'], ['Der Stift radiert jede Tinte.']],
    [
      ['Du kannst den Stift', 'in jede Tasche stecken.', 'Ganz ehrlich,', 'ich will keinen anderen.'],
      ['Du kannst den Stift in jede Tasche stecken.', 'Ganz ehrlich, ich will keinen anderen.'],
    ],
    [['Der Stift liegt gut in', 'Der Stift liegt gut in der Hand.'], ['Der Stift liegt gut in der Hand.']],
    [['Bestell gleich heute deinen Stift.', 'Jetzt!'], ['Bestell gleich heute deinen Stift. Jetzt!']],
    [
      ['Schnell.', 'Sauber.', 'Leise.', 'Das kann nur unser neuer Stift.'],
      ['Schnell. Sauber. Leise.', 'Das kann nur unser neuer Stift.'],
    ],
    [
      [
        'Okay.',
        'Ähm.',
        'Das ist unser neuer Stift.',
        'Sorry, noch mal.',
        'Er radiert jede Tinte.',
        'War das gut so?',
      ],
      ['Das ist unser neuer Stift.', 'Er radiert jede Tinte.'],
    ],
    [['Radiert der Stift sauber?', 'Ja!'], ['Radiert der Stift sauber? Ja!']],
  ])('belongs to what is next to it, unless it only gets the speaker going: %j', (saetze, erwartet) => {
    const segmente = segmenteFuerAufnahme(aufnahme('a', saetze));
    expect(segmente.map(({ transkript }) => transkript)).toEqual(erwartet);
    // What was joined or dropped must leave no dependency behind, or the first segment would wait
    // for one that doesn't exist.
    expect(segmente[0]!.brauchtSegmentIds).toEqual([]);
  });

  // Three sentences end as two segments. The one that begins with "Deshalb" must name `a#0`, since
  // it can't be understood alone.
  test('hides nothing that the next statement ties to', () => {
    const segmente = segmenteFuerAufnahme(
      aufnahme('a', ['Sparen ist für alle gut.', 'Ja.', 'Deshalb ist das Konto gut.']),
    );
    expect(segmente.map(({ brauchtSegmentIds }) => brauchtSegmentIds)).toEqual([[], ['a#0']]);
  });
});

// The group is named after one of its segments, here `b#0`, and both members carry that name. The
// third sentence differs only in its price, 50 instead of 30, so it stays outside and gets a note
// that quotes the similar statement.
test('tries at a statement in different recordings are a group, unless they contradict each other', () => {
  const satz = (preis: number) => [`Unser Konto kostet monatlich wirklich nur ${preis} Euro Gebühren.`];
  const { segmente } = materialSegmente([
    aufnahme('a', satz(30)),
    aufnahme('b', satz(30)),
    aufnahme('c', satz(50)),
  ]);
  expect(segmente.map(({ takeGruppe }) => takeGruppe)).toEqual(['tg:b#0', 'tg:b#0', undefined]);
  expect(segmente[2]!.widersprichtAnderen![0]).toMatch(/^Klingt wie „Unser Konto/);
  // The same sentence twice within one recording makes no group.
  const [allein] = materialSegmente([aufnahme('a', [...satz(30), ...satz(30)])]).segmente;
  expect(allein!.takeGruppe).toBeUndefined();
});

// The role has to be `hook`, because b-rolls are never questioned. A missing sound track leads to
// the proposal `broll`; a failed recognition proposes nothing and passes on its reason, "kaputt".
test.each([
  [{ hatTon: false, tonStand: 'ohneTonspur' }, 'broll', 'Als Anwendungsszene ist sie verwendbar'],
  [{ tonStand: 'erkennungFehler', tonGrund: 'kaputt' }, null, '(kaputt) Ob etwas gesagt wurde'],
] as const)('what never speaks is questioned by what is known: %j', (felder, vorschlag, text) => {
  const [verdacht] = materialSegmente([aufnahme('a', [], { rolle: 'hook', ...felder })]).verdacht;
  expect(verdacht!.vorschlag).toBe(vorschlag);
  expect(verdacht!.grund).toContain(text);
});

describe('a script', () => {
  // Mixes the spellings that a pasted script may have: a bare heading, one with "##" and a colon,
  // and the prefixes "H1", "1." and "CTA 1:". "OK." is no line of its own, so three lines remain,
  // numbered 1 to 3.
  const SKRIPT = `Hook
H1 Du sparst jeden Monat Geld.

## Hauptteil:
1. Der Dauerauftrag läuft von allein.
OK.
CTA 1: Jetzt starten und sparen!`;

  test('has numbered lines with their roles', () => {
    expect(skriptLesen(SKRIPT)).toEqual([
      { nr: 1, art: 'hook', text: 'Du sparst jeden Monat Geld.' },
      { nr: 2, art: 'mainpart', text: 'Der Dauerauftrag läuft von allein.' },
      { nr: 3, art: 'cta', text: 'Jetzt starten und sparen!' },
    ]);
  });

  // The line between the two labels gets `null` and doesn't inherit `hook` from the line above.
  test('may name only its opening and its closing', () => {
    const zeilen = skriptLesen('Hook: Kennst du das?\nDer Stift radiert alles.\nCTA: Jetzt bestellen!');
    expect(zeilen.map(({ art }) => art)).toEqual(['hook', null, 'cta']);
  });

  // A leading number is taken off only where the numbers count the lines, as 1 and 2 do. 30
  // followed by 1 is no count, so both belong to their sentences.
  test.each([
    ['30 Euro sparst du\n1 Million Kunden', ['30 Euro sparst du', '1 Million Kunden']],
    ['1 Erster Satz\n2 Zweiter Satz', ['Erster Satz', 'Zweiter Satz']],
  ])('keeps numbers that count no lines: %j', (text, zeilen) => {
    expect(skriptLesen(text).map((zeile) => zeile.text)).toEqual(zeilen);
  });

  test('gives its text to the takes that say it, and tells what is missing', () => {
    const zeilen = skriptLesen(SKRIPT);
    const takes = [
      { assetId: 'a', name: 'a', woerter: [{ text: 'Dauerauftrag läuft' }] },
      { assetId: 'b', name: 'b', woerter: [] },
    ];
    const zuordnungen = takesZuordnen(takes, zeilen);
    expect(zuordnungen.map(({ guete, quelle }) => [guete, quelle])).toEqual([
      [1, 'skript'],
      [0, 'keine'],
    ]);
    expect(skriptBefund(zuordnungen, zeilen)).toBe(
      '1 von 2 Aufnahmen sind einer Skriptzeile zugeordnet. Für die kommt der Text aus dem Skript statt aus der Erkennung. Für 2 Zeilen gibt es keine Aufnahme (Zeile 1, 3).',
    );
  });

  test('makes takes of one line alternatives, if they are from different recordings', () => {
    const zeilen = skriptLesen(SKRIPT);
    const satz = 'Der Dauerauftrag läuft ganz von allein.';
    const segmente = (namen: string[]) =>
      skriptZuordnen(
        namen.flatMap((name) => segmenteFuerAufnahme(aufnahme(name, [satz]))),
        zeilen,
      );
    // The group name ends in the number of the script line, 2, which is what the two recordings
    // share.
    expect(segmente(['a', 'b']).map(({ takeGruppe }) => takeGruppe)).toEqual(['sk:main#2', 'sk:main#2']);
    expect(segmente(['a'])[0]).toMatchObject({ skriptZeile: 2, herkunft: ['gerechnet', 'skript'] });
    // A single take has no alternative, so it keeps its line but gets no group.
    expect(segmente(['a'])[0]!.takeGruppe).toBeUndefined();
  });
});

test('a plan is made from takes in the role that they play, in their own time', () => {
  const { segmente } = materialSegmente([
    aufnahme('a', ['Sparen ist für alle gut.']),
    aufnahme('b', [], { rolle: 'broll', dauer: 10, szenen: [4] }),
    // The speaker may be a scene, too, whose segment has the same name.
    aufnahme('a', ['Sparen ist für alle gut.'], { rolle: 'broll' }),
  ]);
  // Segments come in the order of the recordings: `a`, then `b` cut at 4 into two. The fourth, the
  // scene of `a`, has the id `a#0` again, so only the role tells it from the first.
  const [a, b0, b1] = segmente;
  const stueck = (segment: Segment, rolle: 'hook' | 'broll') =>
    ({ segmentId: segment.id, rolle, stelle: segment.stelle, start: 0, dauer: 0, text: '' }) as const;
  const eingabe = planEingabe({
    plan: { stuecke: [stueck(a!, 'hook'), stueck(b1!, 'broll'), stueck(b0!, 'broll')] },
    segmente,
    messung: { a: { woerter: a!.woerter, pausen: [{ von: 0, bis: 1 }], lufs: null } },
    vorgabe: 'produkt',
  });
  // The take begins at 0.88 in the recording. Word and pause times count from there: the pause
  // that ends at 1 ends at 1 - 0.88 = 0.12 in the take.
  expect(eingabe.takes).toMatchObject([{ rolle: 'hook', von: 0.88, lufs: null, volume: 1 }]);
  expect(eingabe.takes[0]!.woerter[0]!.von).toBeCloseTo(0.12);
  expect(eingabe.takes[0]!.pausen[0]!.bis).toBeCloseTo(0.12);
  // A peak that was not measured must be absent, while the loudness given as `null` stays `null`.
  expect(eingabe.takes[0]).not.toHaveProperty('spitze');
  // Two pieces of `b` give one entry with the full 10 seconds of the recording, not one entry per
  // piece.
  expect(eingabe.brolls).toMatchObject([{ assetId: 'b', dauer: 10 }]);
  // `messung` has nothing about `b`, and its score comes out as 0.5.
  expect(eingabe.bildGuete).toEqual({ b: 0.5 });
});

test('a word to which the recogniser gave no length is part of its take', () => {
  const [segment] = segmenteFuerAufnahme(aufnahme('a', ['Damit zahlst du nie mehr Gebühren.']));
  // Sets the end of "nie" to its start. A test for real overlap with the take would lose such a
  // word, and the text would then say the opposite.
  const woerter = segment!.woerter.map((wort) => (wort.text === 'nie' ? { ...wort, bis: wort.von } : wort));
  const { takes } = planEingabe({
    plan: {
      stuecke: [{ segmentId: 'a#0', rolle: 'main', stelle: segment!.stelle, start: 0, dauer: 0, text: '' }],
    },
    segmente: [segment!],
    messung: { a: { woerter } },
    vorgabe: 'produkt',
  });
  expect(takes[0]!.woerter.map(({ text }) => text)).toContain('nie');
});

test('recordings that changed since the planning are named', () => {
  // `fehlt` chooses the half of the message: `false` means changed, `true` means gone. So A and B
  // are counted as 2, and C is named apart.
  const eine = (name: string, fehlt: boolean) => ({ assetId: name, name, fehlt });
  expect(veraltetText([eine('A', false), eine('B', false), eine('C', true)])).toBe(
    '2 Aufnahmen sind nicht mehr dieselben wie bei der Planung (A, B); „C" ist nicht mehr im Projekt. Diese Variante wurde nicht gebaut — die geplanten Zeiten zeigen sonst auf etwas anderes. Bitte neu rechnen.',
  );
});
