/*
 * Checks how terms are found in sentences and learned from texts, and how `szenenPlan` hands the
 * picture to b-rolls. The helpers build sentences that follow each other without gaps, and
 * recordings whose one score, at position 0, belongs to the term "stift". They leave `analyse`
 * out, so the scores alone tell whether a recording was looked at. Where a test keeps the default
 * options, the speaker must fill 4 seconds before a scene may begin.
 */
import { describe, expect, test } from 'vitest';
import type { Brollquelle } from '../projekt/plantypen.ts';
import {
  BEGRIFFE,
  begriffeImSatz,
  begriffeSignatur,
  begriffKandidaten,
  bildbegriffeLernen,
  bildfrageLesen,
} from './bildbegriffe.ts';
import { szenenZusammenfassung } from './szenenlage.ts';
import { besteStelle, type Szenenoptionen, szenenPlan } from './szenenplan.ts';

const ids = (text: string) => begriffeImSatz(text).map(({ id }) => id);
// Part of a longer word isn't enough in every case: "Schreibtische" names "tisch" but not
// "schreiben", and "Handschuh" names nothing although it ends in "schuh".
test.each([
  ['Mit Kugelschreibern', ['stift']],
  ['Der Handschuh', []],
  ['Das ist praktisch, zum Beispiel beim Bezahlen.', []],
  ['Eine Brille für normalen Druck', []],
  ['Am Schreibtisch wird gemalt.', ['schreiben', 'tisch']],
  ['Zwei Schreibtische aus Holz', ['tisch']],
  ['Fantastisch am Küchentisch', ['tisch']],
])('»%s« names %j', (text, erwartet) => expect(ids(text)).toEqual(erwartet));

// "Rucksack" stands twice in the script and still weighs 2, the same as "Schirm", which stands
// there once. "Stift" is no candidate because a term for it exists.
describe('terms are learned', () => {
  test('from nouns that nobody knows yet', () => {
    expect(
      begriffKandidaten([
        { text: 'Der Rucksack ist leicht. Rucksack und Schirm', ausSkript: true },
        { text: 'Stift_Nahaufnahme_2.mp4', ohneSatzlogik: true },
      ]),
    ).toEqual([
      { wort: 'rucksack', gewicht: 2 },
      { wort: 'schirm', gewicht: 2 },
      { wort: 'nahaufnahme', gewicht: 1 },
    ]);
  });

  test.each([
    ['Answer: "a blue backpack on a chair".', 'a blue backpack on a chair'],
    ['Sorry, I cannot', null],
    ['backpack', null],
  ])('from an answer such as %j', (antwort, frage) => expect(bildfrageLesen(antwort)).toBe(frage));

  test('up to eight in a run, and none after the model has fallen silent', async () => {
    const text = 'Das sind Apfel Birne Kirsche Pflaume Melone Traube Banane Feige Dattel Mango';
    const frage = async () => 'a fruit on a table';
    const viele = await bildbegriffeLernen({ texte: [{ text }], frage });
    expect(viele.gelernt).toHaveLength(8);
    expect(begriffeSignatur(viele.begriffe)).not.toBe(begriffeSignatur(BEGRIFFE));
    // The first rejected question ends the asking, so one word is discarded and not all ten. The
    // error doesn't reach the caller, who gets the built-in terms back.
    const stumm = await bildbegriffeLernen({
      texte: [{ text }],
      frage: () => Promise.reject(new Error('weg')),
    });
    expect(stumm.verworfen).toHaveLength(1);
    expect(stumm.begriffe).toEqual(BEGRIFFE);
  });
});

/** A b-roll that shows a pen. */
const stift = (assetId: string, felder: Partial<Brollquelle> = {}): Brollquelle => ({
  assetId,
  name: assetId,
  dauer: 20,
  punkte: [0.6],
  ...felder,
});
/** Sentences one after another. */
const saetze = (...liste: [text: string, dauer: number][]) => {
  let zeit = 0;
  return liste.map(([text, dauer]) => {
    const von = zeit;
    zeit += dauer;
    return { text, von, bis: zeit };
  });
};
/**
 * One sentence names a term and the other names none, so the second can fill the speaker's time
 * without ever asking for a scene.
 */
const STIFT = 'Der Stift schreibt gut.';
const ANDERES = 'Das freut mich sehr.';
type Optionen = Szenenoptionen<{ von: number; bis: number; text: string }>;
const plan = (zeilen: ReturnType<typeof saetze>, brolls: Brollquelle[], optionen: Optionen = {}) =>
  szenenPlan<'plan', (typeof zeilen)[number]>(zeilen, brolls, optionen);

describe('a scene', () => {
  // The speaker has 0 s before the first sentence, then 3 s, then 6 s, which lets the third become
  // a scene. Its 3 s stay within half of the 12 s. The scene sets the speaker's time back to 0, so
  // the fourth is refused again.
  test('comes once the speaker was seen for long enough, and where the sentence speaks of it', () => {
    const zeilen = plan(saetze([STIFT, 3], [ANDERES, 3], [STIFT, 3], [STIFT, 3]), [stift('a')]);
    expect(zeilen.map(({ assetId }) => assetId)).toEqual([null, null, 'a', null]);
    expect(zeilen[0]!.grund).toContain('erst 0,0 s am Stück');
    expect(zeilen[2]!.grund).toBe(
      'Der Satz nennt „stift", und „a" zeigt das (60 %). Zeigen schlägt erzählen.',
    );
  });

  test('gives the picture back to the speaker when its recording is over', () => {
    const zeilen = plan(saetze([ANDERES, 5], [STIFT, 5]), [stift('a', { dauer: 3 })]);
    expect(zeilen.slice(1).map(({ von, bis, assetId }) => [von, bis, assetId])).toEqual([
      [5, 8, 'a'],
      [8, 10, null],
    ]);
  });

  test('takes no more than its share of the picture', () => {
    const lang = (satz: number) =>
      saetze([ANDERES, 20 - satz - 5], [STIFT, 5], [ANDERES, 0.01], [STIFT, satz]);
    // Half of 20 s allows 10 s of scenes, and the first one takes 5. Another 5 s just reach the
    // limit and pass. A sentence of 9 s is counted as 6, which makes 11 and is refused. With
    // `sprecherErst` at 0 the speaker's time can't be the cause.
    const optionen = { gesamt: 20, sprecherErst: 0 };
    const gezeigt = (satz: number) => plan(lang(satz), [stift('a'), stift('b')], optionen).at(-1)!.assetId;
    expect(gezeigt(5)).not.toBeNull();
    expect(gezeigt(9)).toBeNull();
  });

  test('begins where the recording shows it best', () => {
    // The best spot lies at 4 s, and a scene of 3 s has it in its middle when it starts at 4 − 1.5
    // = 2.5. The latest possible start, 10 − 3 = 7, doesn't matter here.
    const stellen = [1, 4, 8].map((zeit) => ({ zeit, punkte: [zeit === 4 ? 0.9 : 0.3] }));
    expect(besteStelle(stift('a', { dauer: 10, stellen }), 0, 3)).toEqual({ von: 2.5, punkt: 0.9 });
  });

  test('is chosen by the user’s taste where it was learned', () => {
    // The ranker turns the order round: "a" gets −0.6 and "b" −0.5, so "b" wins despite its lower
    // score. Values below zero must be able to win for this.
    const [, zeile] = plan(saetze([ANDERES, 5], [STIFT, 2]), [stift('a'), stift('b', { punkte: [0.5] })], {
      ranker: ([punkt]) => -punkt!,
    });
    expect(zeile).toMatchObject({ assetId: 'b', grund: expect.stringMatching(/^Gelernt aus/) });
  });

  test('must show the whole sentence where that was asked', () => {
    // The sentence names no term, so the scene can come only from these scores. `tor` decides
    // whether a recording is allowed at all; `rang` would only order those that are.
    const punkte = (tor: number) => ({ satzPunkte: () => ({ a: { tor, rang: 0.5 } }) });
    const zeilen = saetze([ANDERES, 5], [ANDERES, 3]);
    expect(plan(zeilen, [stift('a')], punkte(0.75))[1]!.assetId).toBe('a');
    expect(plan(zeilen, [stift('a')], punkte(0.74))[1]!.grund).toMatch(/nur 74 % — nötig sind 75 %/);
  });

  test('that nobody looked at is no bad fit', () => {
    const brolls = [stift('a', { punkte: [] })];
    const zeilen = plan(saetze([ANDERES, 5], [STIFT, 3]), brolls);
    expect(zeilen[1]!.grund).toContain('aber die Anwendungsszene wurde nicht vom Bildmodell angesehen');
    expect(szenenZusammenfassung(zeilen, brolls)).toContain('das ist kein Urteil über das Material');
  });
});
