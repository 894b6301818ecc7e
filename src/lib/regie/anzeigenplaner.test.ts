/*
 * Runs the planner on made-up segments, without recordings or a model, and checks what it chooses,
 * refuses and says. Small builders make segments of a given role, length and text, and one helper
 * fills in the rest of the input, so that each test names only what it is about. The first tests
 * look at openings and main parts alone; the others go through the whole planning, some feeding
 * the result of one run into the next as history or as standing ads. Lengths are picked so that
 * the possible combinations can be worked out by hand.
 */
import { describe, expect, test } from 'vitest';
import type { Materialrolle, Regieauftrag } from '../projekt/anzeigentypen.ts';
import { besteAnlaeufe } from './anlaeufe.ts';
import { anzeigenPlanen, OHNE_HAUPTTEIL, type Planeingabe } from './anzeigenplaner.ts';
import { einstiegBewerten } from './einstieg.ts';
import { hauptteilUeberlapp } from './hauptteil.ts';
import { materialSegmente } from './material.ts';
import type { Rollenaufnahme, Segment } from './materialtypen.ts';
import { segmentDauer } from './planeingabe.ts';
import { planLogAnhaengen } from './planlog.ts';
import { hauptteilZusammenstellungen } from './zusammenstellung.ts';

/** A spoken segment of some length. */
const segment = (
  id: string,
  rolle: Materialrolle,
  dauer: number,
  text: string,
  felder: Partial<Segment> = {},
): Segment => ({
  id,
  stelle: { assetId: id.split('#')[0]!, quellStand: 'x', von: 0, bis: dauer },
  rolle,
  name: id,
  transkript: text,
  woerter: text.split(' ').map((wort, i) => ({ text: wort, von: i / 4, bis: i / 4 + 0.2 })),
  aussage: text,
  aussageVon: 0,
  begriffe: [],
  angebot: [],
  belege: [],
  brauchtSegmentIds: [],
  stumm: false,
  bildText: '',
  maengel: [],
  herkunft: ['gerechnet'],
  unsicher: [],
  ...felder,
});

/**
 * Past ten the topics come again, but the number tells them apart: statement 0 speaks of Akku0,
 * statement 10 of Akku10.
 */
const THEMEN =
  'Akku Kamera Gehäuse Bildschirm Lautsprecher Ladegerät Garantie Tastatur Speicher Antenne'.split(' ');
/** Statements that each speak of something else. */
const aussagen = (anzahl: number, dauer: number) =>
  Array.from({ length: anzahl }, (_, i) =>
    segment(`m#${i}`, 'main', dauer, `${THEMEN[i % 10]}${i} ist wirklich ausgezeichnet geworden.`),
  );

/**
 * What a test passes in the third argument is spread last, so it also replaces the empty history
 * and the other defaults.
 */
const planen = (
  segmente: Segment[],
  auftrag: Partial<Regieauftrag> = {},
  felder: Partial<Planeingabe> = {},
) =>
  anzeigenPlanen({
    segmente,
    auftrag,
    historie: [],
    antworten: new Map(),
    mitModell: false,
    bildPunkte: {},
    bildAnalyse: {},
    ...felder,
  });
/**
 * With the closing below, this takes 5 s of an ad; the lengths expected further down count on it.
 */
const HOOK = segment('h#0', 'hook', 2, 'Kennst du das?');
const CTA = segment('c#0', 'cta', 3, 'Bestell gleich heute.');

test.each([
  ['Kennst du das?', 'hook', 0.66],
  ['Der Akku hält zwei Tage.', 'main', 0],
] as const)('»%s« as an opening is worth %s %d', (text, rolle, wert) => {
  expect(einstiegBewerten(segment('a#0', rolle, 2, text)).wert).toBe(wert);
});

describe('main parts', () => {
  // With statements of 4 s these bounds allow five to seven of them in a list.
  const rahmen = { mindestens: 20, hoechstens: 30, dauerVon: segmentDauer };
  const POOL = { hauptteilArt: 'material-pool' } as const;

  test.each([14, 30, 50])('of %i statements spread over all of them', (anzahl) => {
    const haupt = aussagen(anzahl, 4);
    const { listen, begrenzt } = hauptteilZusammenstellungen(haupt, POOL, rahmen);
    // Fourteen statements can already be picked in 8437 ways, five to seven at a time, so even the
    // smallest case runs into the limit.
    expect(begrenzt).toBe(true);
    expect(listen.length).toBeGreaterThan(300);
    const genutzt = haupt.map((eine) => listen.filter((liste) => liste.includes(eine)).length);
    // Where the search is cut short, it must not stay with the first statements: the one used
    // least has to come up more than a third as often as the one used most.
    expect(Math.min(...genutzt)).toBeGreaterThan(Math.max(...genutzt) / 3);
    for (const liste of listen) {
      expect(liste.length * 4).toBeGreaterThanOrEqual(20);
      expect(liste.length * 4).toBeLessThanOrEqual(30);
      // A list may leave statements out, but keeps the order in which they were given.
      expect(liste.map((eine) => haupt.indexOf(eine))).toEqual(
        liste.map((eine) => haupt.indexOf(eine)).toSorted((a, b) => a - b),
      );
    }
  });

  test('never part a statement from what it rests on, and never hold two tries at one', () => {
    // Statement 10 rests on statement 9, and the first two are tries at the same thing.
    const haupt = aussagen(12, 5).map((eine, i) => ({
      ...eine,
      ...(i === 10 && { brauchtSegmentIds: ['m#9'] }),
      ...(i < 2 && { takeGruppe: 'tg:x' }),
    }));
    const { listen } = hauptteilZusammenstellungen(haupt, POOL, rahmen);
    for (const liste of listen) {
      const ids = liste.map(({ id }) => id);
      // The needed statement has to stand directly before, not just somewhere in the list.
      if (ids.includes('m#10')) expect(ids.indexOf('m#9')).toBe(ids.indexOf('m#10') - 1);
      expect(ids.includes('m#0') && ids.includes('m#1')).toBe(false);
    }
    // Without this, the loop would also pass if statement 10 were left out of every list.
    expect(listen.some((liste) => liste.includes(haupt[10]!))).toBe(true);
  });
});

describe('ads', () => {
  test('are scored by what they have', async () => {
    const haupt = [
      segment('m#0', 'main', 12, 'Akku ist gut.'),
      segment('n#0', 'main', 13, 'Kamera ist gut.'),
    ];
    // The bounds are 22 to 38 s. Hook and closing take 5 s, so the main part needs at least 17 s;
    // neither statement has that alone, and the only ad is 2 + 12 + 13 + 3 = 30 s.
    const { gewaehlt } = await planen([HOOK, ...haupt, CTA], { rollenwechsel: false });
    expect(gewaehlt[0]).toMatchObject({ punkte: 93, dauer: 30 });
    expect(gewaehlt[0]!.stuecke.map(({ rolle, start }) => [rolle, start])).toEqual([
      ['hook', 0],
      ['main', 2],
      ['main', 14],
      ['cta', 27],
    ]);
  });

  test.each([
    [10, 3],
    [30, 5],
    [50, 6],
  ])('of %i sentences share less than half of their main part', async (anzahl, mindestens) => {
    // An ad may last 13 to 19 s. Beside the 5 s of hook and closing that leaves room for two
    // statements (13 s) or three (17 s); a fourth would make 21 s.
    const { gewaehlt } = await planen([HOOK, ...aussagen(anzahl, 4), CTA], { zielDauer: 16, toleranz: 3 });
    expect(gewaehlt.length).toBeGreaterThanOrEqual(mindestens);
    const mengen = gewaehlt.map(
      ({ stuecke }) => new Set(stuecke.filter(({ rolle }) => rolle === 'main').map((s) => s.segmentId)),
    );
    mengen.forEach((menge, i) => {
      // Each main part is held against the earlier ones only, as in the choosing, where an ad is
      // weighed against those already taken.
      expect(hauptteilUeberlapp(menge, mengen.slice(0, i))).toBeLessThan(0.5);
    });
    for (const { dauer } of gewaehlt) expect(Math.abs(dauer - 16)).toBeLessThanOrEqual(3);
    // Names of approaches must differ, or the user couldn't tell the cards apart.
    expect(new Set(gewaehlt.map(({ ansatz }) => ansatz)).size).toBe(gewaehlt.length);
  });

  test('are not made twice', async () => {
    const segmente = [HOOK, ...aussagen(3, 8)];
    // With a hook of 2 s the main part needs 20 s, and only all three statements together reach
    // that. So there is one plan, and the second run can find nothing but the same one.
    const erstes = await planen(segmente, { anzahl: 1, rollenwechsel: false });
    const [ad] = erstes.gewaehlt;
    const teile = ad!.stuecke.map(({ segmentId }) => segmentId);
    // Built by hand in the form the planner logs: all parts in order, and once more without the
    // opening.
    const sicht = {
      ansatz: '',
      segmentIds: teile,
      stellen: ad!.stuecke.map(({ stelle }) => stelle),
      hookSegmentId: 'h#0',
      ohneHookIds: teile.slice(1),
    };
    const historie = planLogAnhaengen([], sicht, ad!.id);
    const zweites = await planen(segmente, { rollenwechsel: false }, { historie });
    expect(zweites.alsWiederholungRaus).toBe(1);
    // Repeats are appended after the invalid drafts, so the last entry is the repeat; it names the
    // ad by the id it was logged with.
    expect(zweites.verworfen.at(-1)!.grund).toContain('Diesen Plan gibt es schon (ad-1)');
    expect(zweites.gewaehlt.map(({ abdruck }) => abdruck)).not.toContain(ad!.abdruck);
  });

  test('come anew for a hook that was filmed anew, beside one of the same main part', async () => {
    const material = [segment('i#0', 'hook', 2, 'Nie wieder suchen!'), ...aussagen(1, 25)];
    const bestehende = (await planen(material)).gewaehlt;
    // The only main part is taken already, which rules it out in the first round of choosing. The
    // new hook gets its ad in the round after that, which allows a known main part for an unused
    // hook.
    const { gewaehlt } = await planen([HOOK, ...material], {}, { bestehende, kennungAb: 2 });
    expect(gewaehlt.map(({ id, stuecke }) => [id, stuecke[0]!.segmentId])).toEqual([['ad-2', 'h#0']]);
  });

  test('as a test of hooks keep their main part', async () => {
    const zweiter = segment('i#0', 'hook', 2, 'Nie wieder suchen!');
    const { gewaehlt, kopf } = await planen([HOOK, zweiter, ...aussagen(4, 8)], {
      variantenArt: 'hook-test',
    });
    expect(kopf).toMatch(/^2 Hook-Tests/);
    // The first piece is the opening, so cutting it off leaves main part and closing to compare.
    const [a, b] = gewaehlt.map(({ stuecke }) => stuecke.map(({ segmentId }) => segmentId));
    expect(a!.slice(1)).toEqual(b!.slice(1));
    expect(a![0]).not.toBe(b![0]);
  });

  test('as a test of hooks end alike, too', async () => {
    const zweiter = segment('i#0', 'hook', 2, 'Nie wieder suchen!');
    // With two closings to choose from, the second ad could drift to the other one; the 40 points
    // taken off for a different rest prevent that.
    const ctas = [CTA, segment('d#0', 'cta', 3, 'Schau gleich in den Shop.')];
    const auftrag = { variantenArt: 'hook-test', anzahl: 2 } as const;
    const { gewaehlt } = await planen([HOOK, zweiter, ...aussagen(4, 8), ...ctas], auftrag);
    const [a, b] = gewaehlt.map(({ stuecke }) => stuecke.slice(1).map(({ segmentId }) => segmentId));
    expect(a).toEqual(b);
  });

  test.each([
    ['verschiedene-ads', 1],
    ['verschiedene-ads', 6],
    ['hook-test', 6],
  ] as const)(
    'open with each hook that was filed, whatever else could open them (%s, %i statements)',
    async (variantenArt, anzahl) => {
      const hooks = ['Kennst du das?', 'Das war ein Fehler.', 'Zehn Minuten.'].map((text, i) =>
        segment(`h${i}#0`, 'hook', 2, text),
      );
      // One statement lasts 25 s, or three together do, so each case can fill an ad. The texts are
      // worded like openings to compete with the filed hooks.
      const haupt = Array.from({ length: anzahl }, (_, i) =>
        segment(
          `m#${i}`,
          'main',
          25 / Math.min(anzahl, 3),
          `Kennst du ${THEMEN[i]}? Du brauchst nie wieder zwei!`,
        ),
      );
      const { gewaehlt } = await planen([...hooks, ...haupt], { variantenArt });
      const einstiege = gewaehlt.map(({ stuecke }) => stuecke[0]!.segmentId);
      expect(new Set(einstiege)).toEqual(new Set(['h0#0', 'h1#0', 'h2#0']));
    },
  );

  // The price of 40 Euro contradicts the 30 in the main part. The 14 days don't contradict its 2
  // days and have to pass.
  test.each([
    ['Jetzt für 40 Euro.', 'Zwei verschiedene Angaben derselben Art: „30 Euro" und „40 Euro".'],
    ['Jetzt für 30 Euro.', ''],
    ['Teste es 14 Tage.', ''],
  ])('with the closing »%s« are refused for %j', async (text, grund) => {
    const haupt = segment('m#0', 'main', 25, 'Der Akku hält 2 Tage und kostet 30 statt 50 Euro.');
    const { gewaehlt, verworfen } = await planen([haupt, segment('c#0', 'cta', 3, text)]);
    expect(gewaehlt).toHaveLength(grund ? 0 : 1);
    if (grund) expect(verworfen[0]!.grund).toContain(grund);
  });

  test('say what could not be judged or done', async () => {
    const ohne = await planen([HOOK]);
    expect(ohne.kopf).toBe('Keine Anzeige möglich.');
    const eine = await planen(aussagen(1, 30), { anzahl: 3 });
    expect(eine.grenzen.at(-1)).toMatch(/^Gewünscht waren 3, geliefert 1\./);
    // A silent segment of the main part is dropped before planning, so only the spoken one gets
    // into the ad. Alone it leads to another message than no main part at all.
    const stumm = { ...segment('m#9', 'main', 8, ''), stumm: true };
    const { gewaehlt } = await planen([stumm, ...aussagen(1, 30)]);
    expect((await planen([stumm])).grenzen).toEqual([OHNE_HAUPTTEIL.ungehoert]);
    expect((await planen([HOOK])).grenzen).toEqual([OHNE_HAUPTTEIL.leer]);
    expect(gewaehlt[0]!.stuecke.map(({ segmentId }) => segmentId)).toEqual(['m#0']);
  });

  test('get the best of several tries, also in a fixed script', async () => {
    // Words start a second apart and last 0.9 s, so both takes are equally long and differ only in
    // the last word, broken off in the first.
    const aufnahme = (assetId: string, satz: string): Rollenaufnahme => ({
      assetId,
      name: assetId,
      dauer: 12,
      rolle: 'main',
      hatTon: true,
      quellStand: 'x',
      bildText: '',
      woerter: satz.split(' ').map((text, i) => ({ text, von: i, bis: i + 0.9 })),
      tonStand: 'ok',
      tonGrund: '',
    });
    const { segmente } = materialSegmente([
      aufnahme('a', 'Unser Akku hält ganze zwei Wochen dur-'),
      aufnahme('b', 'Unser Akku hält ganze zwei Wochen durch.'),
    ]);
    const beste = besteAnlaeufe(segmente, {});
    expect(beste.map(({ id }) => id)).toEqual(['b#0']);
    const { gewaehlt } = await planen(beste, { hauptteilArt: 'festes-skript', zielDauer: 8 });
    expect(gewaehlt).toHaveLength(1);
  });
});
