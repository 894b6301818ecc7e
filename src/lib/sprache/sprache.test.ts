/*
 * Follows speech from sound to cues: where a voice is, which sounds are mere hesitation, and how
 * words become lines. `ton` makes the samples for the tests that measure sound; the others write
 * their stretches and words by hand, so that each expected time follows from a few numbers.
 */
import { expect, it } from 'vitest';
import { fuellStellenBerechnen } from './fuellstellen.ts';
import { lautKandidaten } from './laute.ts';
import { anSpracheAnlegen, sprachBereiche } from './stimme.ts';
import { istNichtGesprochen, ohneWiederholung, zeilenVerbinden, zusammenfassen } from './zeilen.ts';

const RATE = 16_000;
/** Sound at these seconds: a tone, or noise that changes all the time. */
function ton(sekunden: number, laute: [von: number, bis: number, art: 'ton' | 'rauschen'][]): Float32Array {
  // A fixed seed gives the same noise at each run. The product stays far below 2^53, so the
  // remainder is exact.
  let zufall = 1;
  return Float32Array.from({ length: sekunden * RATE }, (_, i) => {
    zufall = (zufall * 16807) % 2147483647;
    const rauschen = (zufall / 2147483647) * 2 - 1;
    const laut = laute.find(([von, bis]) => i >= von * RATE && i < bis * RATE);
    if (!laut) return rauschen * 0.001;
    // A tone of 180 Hz crosses zero at about 2% of its samples, far below the 18% that a held
    // sound may have; noise crosses at about half of them.
    return laut[2] === 'ton' ? 0.3 * Math.sin((2 * Math.PI * 180 * i) / RATE) : rauschen * 0.3;
  });
}
const zeile = (von: number, bis: number, text: string) => ({ von, bis, text });

it('finds where somebody speaks, over short breaths', () => {
  const bereiche = sprachBereiche(
    ton(4, [
      [0.5, 1, 'ton'],
      [1.2, 1.5, 'ton'],
      [3, 3.5, 'ton'],
    ]),
    RATE,
  );
  // The gap of 0.2 s is ten frames, within the twelve that a voice may pause for; the one of 1.5 s
  // parts the stretches.
  expect(bereiche.flat().map((s) => Math.round(s * 10) / 10)).toEqual([0.5, 1.5, 3, 3.5]);
});

it('a cue goes to the voice when that is near', () => {
  expect(anSpracheAnlegen(1, 2, [], 28)).toEqual([1, 2]);
  // The voice is reached with 0.05 s to spare before it and 0.12 s after it.
  const [von, bis] = anSpracheAnlegen(1, 2, [[1.2, 2.3]], 28);
  expect([von, bis]).toEqual([expect.closeTo(1.15), expect.closeTo(2.42)]);
  expect(anSpracheAnlegen(3, 4, [[1, 4]], 28)[0]).toBeCloseTo(2.95);
  // It was heard as if it lasted until the next one begins.
  const lange = anSpracheAnlegen(
    2.4,
    8.1,
    [
      [1.5, 2.1],
      [2.7, 3.5],
      [8, 9],
    ],
    28,
  );
  // Only the middle stretch counts: the first ends before the cue, and the last reaches just 0.1 s
  // into it. The end may move by more than 1.2 s because it moves inwards, to a voice within the
  // cue.
  expect(lange).toEqual([expect.closeTo(2.65), expect.closeTo(3.62)]);
  // Whoever says it is far away, and the one at the microphone only clears his throat.
  expect(anSpracheAnlegen(2, 9, [[7, 7.6]], 28, 2)[0]).toBeCloseTo(1.95);
});

it('takes a held sound for a hesitation, and noise for none', () => {
  const [laut, ...weitere] = lautKandidaten(
    ton(3, [
      [0.5, 1.1, 'ton'],
      [2, 2.6, 'rauschen'],
    ]),
  );
  expect(weitere).toEqual([]);
  // A precision of 0 allows for half a second, as overlapping frames and smoothing blur the ends.
  expect(laut!.von).toBeCloseTo(0.5, 0);
  expect(laut!.bis).toBeCloseTo(1.1, 0);
});

it.each([
  ['behind a word that lasts over it', zeile(1, 2.2, 'also'), ['laut']],
  ['that is a filler word', zeile(1.6, 2.2, ' Ähm,'), ['wort']],
  ['within a long word', zeile(1, 2.2, 'wunderbar'), []],
  ['within a number', zeile(1, 2.2, '1998'), []],
  ['at the end of a sentence', zeile(1, 2.2, 'nein.'), []],
])('a sound %s', (_, wort, arten) => {
  const davor = ['Dann', 'geht', 'Anna', 'heim'].map((text, i) => zeile(0.25 * i, 0.25 * (i + 1), text));
  // The words before take 0.0625 s a letter, which sets the pace. "also" can last until 1 + 1.5 ×
  // 0.0625 × 4 = 1.375, so a sound at 1.6 is a hesitation. "wunderbar" reaches 1.84, "1998" counts
  // as 24 letters, and the full stop doubles the leeway of "nein." to reach 1.75. The filler word
  // overlaps the sound, which isn't listed twice.
  const stellen = fuellStellenBerechnen([...davor, wort], [{ von: 1.6, bis: 2.1 }]);
  expect(stellen.map(({ art }) => art)).toEqual(arten);
});

it('leaves the vowels of somebody alone who speaks slowly, also beside somebody quick', () => {
  const reihe = (ab: number, jeBuchstabe: number, text: string) =>
    text.split(' ').map((wort) => {
      const von = ab;
      ab += jeBuchstabe * wort.length;
      return zeile(von, ab, wort);
    });
  const schnell = reihe(
    0,
    0.05,
    'Heute zeige ich euch den neuen Ofen im Garten hinter dem Haus und wie er geht',
  );
  const langsam = reihe(10, 0.15, 'Am Ende kommt dreimal Leinöl darauf');
  const letztes = langsam.at(-1)!;
  // At 0.15 s a letter "darauf" may last 1.35 s, so this is its vowel. By the median pace of all
  // the words, 0.05, it would be over after 0.45 s and the sound taken for a hesitation.
  const vokal = { von: letztes.von + 0.5, bis: letztes.bis };
  expect(fuellStellenBerechnen([...schnell, ...langsam], [vokal])).toEqual([]);
  // Whoever is quick has said his word by then.
  const gedehnt = { ...schnell.at(-1)!, bis: schnell.at(-1)!.von + 0.9 };
  const aeh = { von: gedehnt.von + 0.5, bis: gedehnt.bis };
  // "geht" is over after 0.3 s at the pace around it. The median keeps its own stretched length
  // from slowing that pace.
  expect(fuellStellenBerechnen([...schnell.slice(0, -1), gedehnt], [aeh])).toMatchObject([aeh]);
});

it('words become sentences at a full stop and before a pause', () => {
  const worte = [zeile(0, 0.3, 'Ja'), zeile(0.3, 0.4, ','), zeile(0.5, 1, 'gut.'), zeile(1.1, 1.4, 'Und')];
  // The full stop parts lines that are 0.1 s apart; without one, 0.6 s of silence does.
  expect(zeilenVerbinden([...worte, zeile(2, 2.3, 'dann')]).map(({ text }) => text)).toEqual([
    'Ja, gut.',
    'Und',
    'dann',
  ]);
});

it('what nobody said becomes no cue', () => {
  const texte = ['[Musik]', 'Untertitel im Auftrag des ZDF', 'Untertitel sind wichtig.'];
  expect(texte.map(istNichtGesprochen)).toEqual([true, true, false]);
  const zeilen = [zeile(1, 2, 'Hallo!'), zeile(3.5, 4.5, 'hallo'), zeile(9, 10, 'Hallo')];
  // The second goes although its case and punctuation differ; the third, 4.5 s after that one
  // ends, stays.
  expect(ohneWiederholung(zeilen).map(({ von }) => von)).toEqual([1, 9]);
});

it('a long cue is split where a sentence ends, and its time by length', () => {
  const [erste, zweite] = zusammenfassen([
    zeile(0, 3, 'Das ist der erste Satz. Und hier kommt noch ein zweiter dazu.'),
  ]);
  expect(erste!.text).toBe('Das ist der erste Satz.');
  // The second cue begins exactly where the first ends, so the split leaves neither gap nor
  // overlap.
  expect(zweite).toMatchObject({ von: erste!.bis, bis: 3 });
  // Whoever looks for a word holds up its line.
  const satz = zeile(0, 6, 'Ich öle jedes meiner Bretter dreimal mit Leinöl aus der Region.');
  const stimme = [
    { von: 0, bis: 2 },
    { von: 4, bis: 6 },
  ];
  // The silence from 2 to 4 s belongs to neither cue.
  expect(zusammenfassen([satz], undefined, undefined, stimme)).toMatchObject([
    { von: 0, bis: 2 },
    { von: 4, bis: 6 },
  ]);
  // Somebody at another microphone said it; only the next sentence is loud in this one.
  expect(zusammenfassen([satz], undefined, undefined, [{ von: 5.8, bis: 9 }])).toMatchObject([
    { von: 0, bis: expect.closeTo(3, 0) },
    { von: expect.closeTo(3, 0), bis: 6 },
  ]);
});
