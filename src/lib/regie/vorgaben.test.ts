/*
 * Checks the presets and the planning steps that use them: fillers, pauses, zooms, picture
 * quality, picture positions and loudness. Most expected values follow from the numbers in the
 * presets, so changing a preset can break tests here. Inputs are built by small helpers instead of
 * real media.
 */
import { describe, expect, test } from 'vitest';
import { bausteineAngleichen } from './angleichung.ts';
import { bildGueteAus, bildGueteZusammen } from './bildguete.ts';
import { bildStellenPlanen } from './bildstellen.ts';
import { fuellwortRaus, pausenAuswahl, vorgabe, vorgabeInWorten } from './vorgaben.ts';
import { zoomKeyframes } from './zoomkurve.ts';
import { zoomStellen, zoomStumm, zoomsVerteilen } from './zoomplan.ts';

const [tutorial, produkt, social] = ['tutorial', 'produkt', 'social'].map(vorgabe);

// "also" is the one row where the presets differ: only social has fuellHart set and looks into the
// soft fillers as well.
test.each([
  ['Ähm', true, true],
  ['hmm', true, true],
  ['öhm,', true, true],
  ['EM', false, false],
  ['also', false, true],
  ['12', false, false],
])('the filler »%s« goes in a product video: %s, in a hard cut: %s', (wort, weich, hart) => {
  expect(fuellwortRaus(wort, produkt!)).toBe(weich);
  expect(fuellwortRaus(wort, social!)).toBe(hart);
});

test('the longest pauses of each minute stay', () => {
  const pausen = [1, 3, 2, 5, 4].map((laenge, i) => ({ von: i * 10, bis: i * 10 + laenge }));
  // The tutorial keeps 2 pauses a minute, so 90 seconds keep 3. These are the ones of 5, 4 and 3
  // seconds, returned in order of time and not of length.
  const { raus, bleiben } = pausenAuswahl(pausen, tutorial!, 90);
  expect(bleiben.map(({ von, bis }) => bis - von)).toEqual([3, 5, 4]);
  expect(raus).toHaveLength(2);
});

test('a preset is told in words', () => {
  // An unknown id falls back to the preselected preset.
  expect(vorgabe('unbekannt').name).toBe('Produktvideo');
  expect(vorgabeInWorten(social!)).toEqual([
    'Jede Sprechpause wird entfernt.',
    'Füllwörter raus, auch „also" und „eigentlich".',
    'Ein Ausschnitt ist im Schnitt rund 2,5 Sekunden lang.',
    'Rund 14 Zooms je Minute, +12 % — auf Produktaufnahmen enger.',
    'Blenden nur beim Wechsel der Quelle.',
    'Ohne Hook wird nicht gebaut.',
    'Musik auf -14 LUFS unter die Sprache, am Hook 4 dB lauter.',
    'Untertitel Wort für Wort hervorgehoben.',
  ]);
});

describe('zooms', () => {
  /** Sentences of two seconds, each after the given pause. */
  const saetze = (pausen: number[], laenge = 2) => {
    let zeit = 0;
    return pausen.map((pause, i) => {
      const von = zeit + pause;
      zeit = von + laenge;
      return { text: `Satz ${i}.`, von, bis: zeit };
    });
  };

  test('stand at the sentences after the longest pauses, apart from each other', () => {
    const stellen = zoomStellen(saetze([0, 3, 0.1, 2, 5, 1.3]), 40, produkt!, undefined, 3);
    // Rounded, because the pauses are differences of summed decimals. The order is that of time,
    // though 5 is the longest.
    expect(stellen.map(({ pauseDavor }) => Math.round(pauseDavor * 10) / 10)).toEqual([3, 2, 5]);
    expect(zoomStellen(saetze([0, 3, 3], 0.9), 60, produkt!)).toEqual([]);
  });

  test('become keyframes that meet where two zooms do', () => {
    const zoom = { ziel: 1.04, pauseDavor: 0, warum: '' };
    // This zoom of 0.3 seconds spends a third each on rising, holding and falling.
    expect(zoomKeyframes([{ ...zoom, von: 1, bis: 1.3 }], 4, tutorial!)).toEqual([
      { t: 1, v: 1 },
      { t: 1.1, v: 1.04 },
      { t: 1.2, v: 1.04 },
      { t: 1.3, v: 1 },
    ]);
    const zwei = [
      { ...zoom, von: 0, bis: 1 },
      { ...zoom, von: 1.01, bis: 2 },
    ];
    // Four keyframes each would make 8; the two zooms, only 0.01 seconds apart, share one where
    // they meet.
    expect(zoomKeyframes(zwei, 4, tutorial!)).toHaveLength(7);
  });

  test('move silent shots, and share one budget in a plan', () => {
    expect(zoomStumm(0.5, produkt!)).toEqual([]);
    const [stumm] = zoomStumm(4, produkt!);
    // The 13 % are zoomStaerke 1.07 plus zoomEng 0.06 of the product preset.
    expect(stumm).toMatchObject({ von: 0, bis: 4, warum: expect.stringContaining('13 %') });
    const zooms = zoomStellen(saetze([1, 2, 3, 4]), 25, produkt!, undefined, 4);
    const verteilt = zoomsVerteilen(
      [
        { dauer: 20, zooms },
        { dauer: 5, zooms: [stumm!] },
      ],
      produkt!,
    );
    // At 6 zooms a minute the 25 seconds of both parts come to 2.5. Three are kept, all at the
    // sentences, and the silent shot goes without.
    expect(verteilt.map(({ length }) => length)).toEqual([3, 0]);
  });
});

test('a picture is sharp by its edges, and a recording by its sharpest picture', () => {
  const bild = (wert: (i: number) => number) =>
    bildGueteAus({ grau: Float32Array.from({ length: 64 }, (_, i) => wert(i)), b: 8, h: 8 });
  const grau = bild(() => 0.5);
  // i >> 3 is the row of the 8 by 8 picture; adding it shifts every other row by one and makes a
  // checkerboard, half black and half white.
  const schach = bild((i) => (i + (i >> 3)) % 2);
  expect(grau).toMatchObject({ schaerfe: 0, ausgebrannt: 0, helligkeit: 0.5 });
  expect(schach).toMatchObject({ schaerfe: 1, ausgebrannt: 0.5, abgesoffen: 0.5 });
  expect(bildGueteZusammen([null, grau, schach])!.schaerfe).toBe(1);
  expect(bildGueteZusammen([null])).toBeNull();
});

describe('pictures to look at', () => {
  // Without cuts, 30 seconds are split into four parts of 7.5 and each is looked at in its middle.
  // The cut at 20 makes scenes of 20 and 4 seconds, which get three pictures and one.
  test.each([
    ['are spread evenly without cuts', { dauer: 30 }, [3.75, 11.25, 18.75, 26.25], 'Keine Szenen gemessen'],
    [
      'go to long scenes first, and into every one',
      { dauer: 24, szenen: [20] },
      [0.5, 10, 19.5, 22],
      '2 Szene(n), 4 Bild(er) — jede Szene ist dabei.',
    ],
    ['come from the start of what has no length', {}, [0.05], 'Keine Länge bekannt'],
  ])('%s', (_, angaben, zeiten, grund) => {
    const plan = bildStellenPlanen(angaben);
    expect(plan.stellen.map(({ zeit }) => zeit)).toEqual(zeiten);
    expect(plan.grund).toContain(grund);
  });

  test('leave out the shortest of many scenes, and say so', () => {
    // Nine cuts make ten scenes: six of 5 seconds and four of 1 second. The four short ones are
    // left out, 4 seconds in all.
    const szenen = [5, 10, 15, 20, 25, 30, 31, 32, 33];
    const plan = bildStellenPlanen({ dauer: 34, szenen });
    expect(plan).toMatchObject({ szenen: 10, ausgelassen: 4, ausgelassenSek: 4 });
    expect(plan.stellen).toHaveLength(6);
  });
});

test('recordings of unequal loudness are told, and none would be lifted above its peak', () => {
  const messung = (name: string, lufs: number | null, spitze: number | null = null) =>
    ({ art: 'hook', assetId: name, name, lufs, spitze, rgb: null }) as const;
  const { zielLufs, angleich, meldungen } = bausteineAngleichen([
    messung('a', -20),
    messung('b', -23),
    messung('c', -30, -5),
    messung('d', null),
  ]);
  // The middle one of the three measured values; d has none and doesn't count. So a goes down by 3
  // and b needs no change. c would need 7 dB, but its peak of -5 allows only 4, which leaves it at
  // -1.
  expect(zielLufs).toBe(-23);
  expect(angleich.map(({ name, db }) => [name, db])).toEqual([
    ['a', -3],
    ['c', 4],
  ]);
  expect(meldungen).toHaveLength(3);
  expect(meldungen[1]).toContain('müsste um 7,0 dB lauter werden, verträgt aber nur 4,0 dB');
});
