/*
 * Checks the rough cut by itself, then whole plans built on it, and last how lengths are put into
 * words. `gesprochen` turns text and silences into timed words, `take` wraps them into a recording
 * and `eingabe` into the input of a plan, so expected times can be worked out by counting words of
 * 0.4 s. Cuts are compared after rounding to hundredths, as adding up 0.4 leaves small errors.
 */
import { describe, expect, test } from 'vitest';
import type { Plantake, Schnittplaneingabe } from '../projekt/plantypen.ts';
import { planKette } from './kette.ts';
import { dauerWorte } from './planbericht.ts';
import { schnittplanErklaeren } from './planerklaerung.ts';
import { rohschnitt, stueckDauer } from './rohschnitt.ts';
import { eintragSchalten, schnittplanBauen } from './schnittplan.ts';
import { vorgabe } from './vorgaben.ts';

const PRODUKT = vorgabe('produkt');
const SOCIAL = vorgabe('social');
/** Words of 0.4 s one after another; a number between them is a silence. */
function gesprochen(...teile: (string | number)[]) {
  // The clock runs on over all parts: `gesprochen(2, 'Hallo du')` gives words at 2 to 2.4 and 2.4
  // to 2.8.
  let zeit = 0;
  return teile.flatMap((teil) => {
    if (typeof teil === 'number') {
      zeit += teil;
      return [];
    }
    return teil.split(' ').map((text) => {
      const von = zeit;
      zeit += 0.4;
      return { text, von, bis: zeit };
    });
  });
}
const rund = (stuecke: { von: number; bis: number }[]) =>
  stuecke.map(({ von, bis }) => [Number(von.toFixed(2)), Number(bis.toFixed(2))]);

describe('the rough cut', () => {
  test('takes silent edges, and leaves some air', () => {
    const { stuecke, entfernt } = rohschnitt(gesprochen(2, 'Hallo du'), [], 3.8, PRODUKT);
    // Speech lasts from 2 to 2.8, and 0.1 s of air stays on each side.
    expect(rund(stuecke)).toEqual([[1.9, 2.9]]);
    expect(entfernt.map(({ was }) => was)).toEqual(['Stille am Anfang', 'Stille am Ende']);
  });

  test('cuts a filler up to its neighbours', () => {
    const woerter = gesprochen('Hallo', 0.01, 'ähm', 0.01, 'du');
    // The filler lies at 0.41 to 0.81. Its cut would reach 0.02 s beyond on both sides, but stops
    // at the neighbours, 0.4 and 0.82, so that no word loses sound.
    expect(rund(rohschnitt(woerter, [], 1.22, PRODUKT).stuecke)).toEqual([
      [0, 0.4],
      [0.82, 1.22],
    ]);
  });

  test('cuts what was said again after the filler', () => {
    const woerter = gesprochen('Er liegt in der ähm äh in der Hand');
    const { stuecke, entfernt } = rohschnitt(woerter, [], 3.6, PRODUKT);
    // Both fillers look past each other and find "in der" repeated, so both cuts start at 0.8;
    // they end at 2 and 2.4 and overlap. What stays resumes at the second "in".
    expect(rund(stuecke)).toEqual([
      [0, 0.8],
      [2.4, 3.6],
    ]);
    expect(entfernt.find(({ art }) => art === 'fuellwort')?.was).toBe('„in der ähm"');
  });

  test.each([
    ['Er liegt in', 'Er liegt gut.', 'Er liegt in Er liegt gut.'],
    ['Er liegt gut...', 'Er liegt gut in der Hand.', 'Er liegt gut in der Hand.'],
    ['Nie wieder.', 'Nie wieder Flecken.', 'Nie wieder. Nie wieder Flecken.'],
  ])('takes what breaks off at a pause only if all of it comes again: %j, %j', (davor, danach, bleibt) => {
    // Without measured pauses, the gap of 1 s between the words stands in for one. In the first
    // row "in" does not come again, and in the last the full stop ends the sentence, so only the
    // middle row loses its first try.
    const woerter = gesprochen(davor, 1, danach);
    const { stuecke } = rohschnitt(woerter, [], 9, PRODUKT);
    // A word counts as heard if its middle is in a piece, since cuts may graze its edges.
    const gehoert = woerter.filter(({ von, bis }) =>
      stuecke.some((stueck) => stueck.von <= (von + bis) / 2 && stueck.bis >= (von + bis) / 2),
    );
    expect(gehoert.map(({ text }) => text).join(' ')).toBe(bleibt);
  });

  test('leaves no flash between a pause, a filler and another pause', () => {
    const woerter = gesprochen('Hallo', 0.5, 'ähm', 0.5, 'du');
    const pausen = [
      { von: 0.4, bis: 0.9 },
      { von: 1.3, bis: 1.8 },
    ];
    // The cuts are 0.45 to 0.85, 0.88 to 1.32 and 1.35 to 1.75. The 0.03 s left between them are
    // too short to become pieces of their own.
    expect(rund(rohschnitt(woerter, pausen, 2.2, SOCIAL).stuecke)).toEqual([
      [0, 0.45],
      [1.75, 2.2],
    ]);
  });

  test('keeps a short word that the search for pauses took for a click', () => {
    const woerter = [
      ...gesprochen('Hallo'),
      { text: 'ja,', von: 1, bis: 1.2 },
      { text: 'du', von: 1.8, bis: 2.2 },
    ];
    // The one measured pause spans "ja," and is parted at 1 and 1.2. Each half keeps 0.05 s of air
    // at its ends, which leaves 0.95 to 1.25 around the word.
    const { stuecke } = rohschnitt(woerter, [{ von: 0.4, bis: 1.8 }], 2.2, { ...SOCIAL, fuellHart: false });
    expect(rund(stuecke)).toEqual([
      [0, 0.45],
      [0.95, 1.25],
      [1.75, 2.2],
    ]);
  });
});

/**
 * Word times count from the start of the take, while `von` says where it lies in its file. The
 * take ends 0.1 s after its last word, or lasts 3.1 s without words.
 */
const take = (
  takeId: string,
  worte: ReturnType<typeof gesprochen>,
  felder: Partial<Plantake> = {},
): Plantake => ({
  assetId: takeId,
  takeId,
  name: takeId,
  von: 0,
  dauer: (worte.at(-1)?.bis ?? 3) + 0.1,
  rolle: 'kern',
  woerter: worte,
  pausen: [],
  volume: 1,
  ...felder,
});
const eingabe = (takes: Plantake[], felder: Partial<Schnittplaneingabe> = {}): Schnittplaneingabe => ({
  vorgabe: 'social',
  wunsch: null,
  wortschatz: [],
  takes,
  brolls: [],
  musik: null,
  bildGuete: {},
  ...felder,
});
const namen = (takes: Plantake[]) =>
  schnittplanBauen(eingabe(takes)).abschnitte.map(({ eintraege }) => eintraege.map(({ name }) => name));

describe('a plan', () => {
  test('says every statement that was chosen, also those that share half of their words', () => {
    expect(
      namen([
        take('a', gesprochen('Unser Stift radiert sauber Tinte.')),
        take('b', gesprochen('Unser Stift radiert Kugelschreiber restlos.')),
      ]),
    ).toEqual([['a', 'b']]);
  });

  test('keeps words, scenes and zooms together where pauses were cut', () => {
    const worte = gesprochen('Hallo zusammen ihr Lieben.', 5, 'Dieser Stift hier radiert richtig sauber.');
    const spaeter = take('a', worte, { von: 30 });
    const broll = { assetId: 'b', name: 'b', dauer: 20, punkte: [0.9] };
    const plan = schnittplanBauen(eingabe([spaeter], { brolls: [broll] }));
    const [eintrag] = plan.abschnitte[0]!.eintraege;
    // The take starts at 30 in its file, so its words at 0 to 1.6 and 6.6 to 9 lie at 30 to 31.6
    // and 36.6 to 39.
    expect(rund(eintrag!.stuecke)).toEqual([
      [30, 31.65],
      [36.55, 39.04],
    ]);
    const satz = plan.untertitel[1]!;
    expect(satz.text).toBe('Dieser Stift hier radiert richtig sauber.');
    // The first piece lasts 1.65 s and the second opens with 0.05 s of air, so the sentence starts
    // at 1.7 in the plan. Scene and zoom have to land on the same moment.
    expect(satz.start).toBeCloseTo(1.7);
    const szene = plan.szenen[0]!.plan.find(({ assetId }) => assetId);
    expect(szene?.von).toBeCloseTo(satz.start);
    expect(eintrag!.zooms[0]).toMatchObject({ pauseDavor: 5 });
    expect(eintrag!.zooms[0]!.von).toBeCloseTo(satz.start);
    const dauer = stueckDauer(eintrag!.stuecke);
    expect(planKette(plan, SOCIAL, () => 20).gesamt).toBeCloseTo(dauer);
  });

  test('writes a sentence with a capital whose first words were cut', () => {
    const worte = gesprochen('Der Stift ähm der Stift radiert. Ähm das ist gut.');
    const [satz, danach] = schnittplanBauen(eingabe([take('a', worte)])).untertitel;
    // "Der Stift ähm" and "Ähm" are cut, so both sentences now begin with a word that was written
    // small.
    expect([satz?.text, danach?.text]).toEqual(['Der Stift radiert.', 'Das ist gut.']);
  });

  test('counts the opening where it asks how long the speaker was in the picture', () => {
    const hook = take('h', gesprochen('Kennst du diesen Ärger mit Flecken?'), { rolle: 'hook' });
    const kern = [
      take('a', gesprochen('Dieser Stift hier radiert richtig sauber.')),
      take('b', gesprochen('Das freut mich jeden Tag aufs Neue.')),
    ];
    const brolls = [{ assetId: 'b', name: 'b', dauer: 20, punkte: [0.9] }];
    const szenen = (takes: Plantake[]) => schnittplanBauen(eingabe(takes, { brolls })).szenen.length;
    // The body alone is too short for a scene; the 2.4 s of the hook before it tip the balance.
    expect([szenen(kern), szenen([hook, ...kern])]).toEqual([0, 1]);
  });

  test('loses a scene that is switched off, and the time of a line', () => {
    const worte = gesprochen('Hallo zusammen ihr Lieben.', 0.1, 'Dieser Stift hier radiert richtig sauber.');
    const plan = schnittplanErklaeren(
      eingabe([take('a', worte)], { brolls: [{ assetId: 'b', name: 'b', dauer: 20, punkte: [0.9] }] }),
    );
    // The explained plan lists the b-roll in a section of its own, after the spoken line, so each
    // can be switched by its own id.
    const [zeile, beleg] = plan.abschnitte.map(({ eintraege }) => eintraege[0]!.id);
    const szenen = (p: typeof plan) => planKette(p, SOCIAL, () => 20).szenen.length;
    expect(szenen(plan)).toBe(1);
    expect(szenen(eintragSchalten(plan, beleg!, false))).toBe(0);
    expect(eintragSchalten(plan, zeile!, false).dauer).toBe(0);
  });

  test('tells what it did and how it meets the wished length', () => {
    const plan = schnittplanErklaeren(
      eingabe([take('a', gesprochen('Das ist gut.'))], {
        wunsch: { laenge: 30, format: '9:16', untertitel: false },
      }),
    );
    expect(plan.kopf).toBe('Social / Werbung · 1,2 s · 9:16 · 1 Ausschnitt aus 1 Datei');
    expect(plan.weiteres.map(({ name }) => name)).not.toContain('Untertitel');
    expect(plan.befund[0]).toContain('braucht einen Hook');
    // Three words and 0.04 s of air make 1.24 s, and 30 - 1.24 is 28.76.
    expect(plan.befund[1]).toContain('28,8 s zu kurz');
  });
});

// Seconds are rounded before the unit is chosen, otherwise 59.7 would become "60 Sekunden".
test.each([
  [59.7, '1 Minute'],
  [45.2, '45 Sekunden'],
  [125, '2:05 Minuten'],
])('%d s are %s', (sekunden, worte) => expect(dauerWorte(sekunden)).toBe(worte));
