/*
 * Checks how a clip's grade becomes drawable stages, from grouping its steps and mixing keyframes
 * to reading log recordings, window masks and selective blur. Cubes are read back as flat arrays
 * with 33 grid points a side and three channels a point, red running fastest. They are compared
 * with cubes built directly from the steps or with the exact result of gradeFunktion.
 */
import { expect, test } from 'vitest';
import { quellFarbeAus } from '../medien/quellfarbe.ts';
import type { Farbkeyframe, Farbknoten, GradeWerte } from '../projekt/farbtypen.ts';
import { standBei } from './farbkeyframes.ts';
import { kfVerdichten } from './farbverlauf.ts';
import { fensterMaske, fensterVoll } from './fenster.ts';
import { gradeFunktion, gradeKette } from './kette.ts';
import { type Farbweg, farbwegBei, gradeWirkt, korrekturBei, liestKamera } from './korrektur.ts';
import { pfadAbVerschieben } from './pfad.ts';
import { farbenRechnen } from './prozessor.ts';
import { type Farbwuerfel, wuerfelFuer } from './wuerfel.ts';

const knoten = (werte: GradeWerte): Farbknoten => ({
  ...{ id: 'a', name: '', typ: 'farbe', version: 1, aus: false, staerke: 1, raum: 'bt709' },
  werte,
  herkunft: { art: 'manuell' },
});
/**
 * The first grade is the clip's own step and the others follow it as nodes, so a call with three
 * grades gives a list of three steps.
 */
const kf = (t: number, grade: GradeWerte | null, ...weitere: GradeWerte[]): Farbkeyframe => ({
  t,
  grade,
  gradeKnoten: weitere.map(knoten),
});
const FENSTER = { an: true, b: 0.4, h: 0.4 };

test('steps that look at single colours share a cube, one with a window stands alone', () => {
  const steps = [{ sat: 0 }, { gain: { m: 0.2 } }, { sat: 2, fenster: FENSTER }, { look: 'noir' }];
  const [grade, ...weitere] = steps;
  // The window ends the shared run, so four steps give three stages. The look can't join the first
  // two, as it has to act after the windowed step.
  const stufen = korrekturBei({ grade, gradeKnoten: weitere.map(knoten) }, 0);
  expect(stufen.map(({ innen }) => innen)).toEqual([
    wuerfelFuer(steps.slice(0, 2)),
    wuerfelFuer(steps[2]!),
    wuerfelFuer(steps[3]!),
  ]);
  expect(stufen.map(({ fenster }) => Boolean(fenster))).toEqual([false, true, false]);
});

test('a window and a selection act together as they are joined', () => {
  const qualifier = { an: true, farbton: 0, breite: 0.2 };
  const stufe = (maskeVerbund: string) =>
    korrekturBei({ grade: { sat: 0, qualifier, maskeVerbund, fenster: FENSTER } }, 0)[0]!;
  // Grid point 32 along red, with green and blue at 0, is pure red, and its red channel stays 1
  // only if the step leaves it alone. A missing cube gives null, so an expected false also proves
  // that there is one.
  const rot = (wuerfel: Farbwuerfel | null) => wuerfel && wuerfel[3 * 32] === 1;
  // Pure red stays red where the selection is inverted.
  expect([stufe('und').innen, stufe('abziehen').innen, stufe('oder').innen].map(rot)).toEqual([
    false,
    true,
    false,
  ]);
  // Where a colour must also lie inside the window, nothing outside changes and no cube is needed.
  // With 'oder' the selected red turns grey out there, too.
  expect([stufe('und').aussen, stufe('abziehen').aussen].every((wuerfel) => wuerfel === null)).toBe(true);
  expect(rot(stufe('oder').aussen)).toBe(false);
});

test('softer skin leaves everything of another colour as sharp as it was', () => {
  const qualifier = { an: true, farbton: 0, breite: 0.2 };
  const [breite, hoehe] = [256, 8];
  // Stripes of skin and of a darker skin on the left, of blue and of black on the right.
  const farben = [
    [220, 110, 90],
    [140, 50, 40],
    [30, 60, 220],
    [0, 0, 0],
  ];
  // A stripe is two pixels wide: x = 10 gives (10 >> 1) % 2 = 1, the darker skin, and x = 136
  // gives the blue of the right half.
  const streifen = (i: number) => farben[2 * Number(i >= breite / 2) + ((i >> 1) % 2)]!;
  const bild = Uint8ClampedArray.from({ length: 4 * breite * hoehe }, (_, i) =>
    i % 4 === 3 ? 255 : streifen((i >> 2) % breite)[i % 4]!,
  );
  // The picture is changed in place, so the original stays behind for the comparison.
  const weich = bild.slice();
  const stufen = korrekturBei({ grade: { weich: 1, qualifier } }, 0);
  farbenRechnen(weich, breite, hoehe, { eingang: null, stufen, zeit: 0, chroma: null });
  const anders = (x: number) =>
    Math.abs(weich[4 * x]! - bild[4 * x]!) + Math.abs(weich[4 * x + 2]! - bild[4 * x + 2]!);
  expect(anders(10)).toBeGreaterThan(10);
  // 130 is black and only two pixels from the skin, the others are blue. Skin must not bleed over
  // the border either.
  expect(Math.max(...[130, 136, 141, 200].map(anders))).toBeLessThan(3);
});

test.each<[string, GradeWerte]>([
  ['brightness', { offset: { m: -0.3 } }],
  ['white', { gain: { m: -0.4 } }],
  ['highlights', { primaer: { lichter: -1 } }],
  ['the brightest zone', { hdr: { zonen: [{}, {}, {}, {}, {}, { m: -1 }] } }],
  ['brightness in a window', { offset: { m: -0.3 }, fenster: FENSTER }],
])('%s brings back what a log recording has beyond white', (_, grade) => {
  const slog3 = { ...quellFarbeAus(null), transfer: 'slog3' };
  const sonne = 21;
  // Adding 1 + 33 + 33 * 33 goes one grid point along all three axes, so this walks up the greys.
  // Without a grade the input cube reads the recording, otherwise the first stage does.
  const grau = ({ eingang, stufen }: Farbweg, stelle: number) =>
    (eingang ?? stufen[0]!.innen!)[3 * stelle * (1 + 33 + 33 * 33)]!;
  const [ohne, mit] = [{}, { grade }].map((clip) => farbwegBei(slog3, clip, 0));
  // Both grid points are cut off at white here. A gap between them with a grade shows that it
  // acted before the cut.
  expect([grau(ohne!, sonne - 1), grau(ohne!, sonne)]).toEqual([1, 1]);
  expect(grau(mit!, sonne) - grau(mit!, sonne - 1)).toBeGreaterThan(0.04);
  // What was below white is graded as in any other file.
  const stufe = korrekturBei({ grade }, 0)[0]!.innen!;
  // The value read from the recording, times 32, is its place in the cube of the grade alone. The
  // result has to lie between those of the two grid points around it.
  const wie709 = grau(ohne!, 12) * 32;
  const [unten, oben] = [Math.floor(wie709), Math.ceil(wie709)].map((i) =>
    grau({ eingang: stufe, stufen: [] }, i),
  );
  expect(grau(mit!, 12)).toBeGreaterThanOrEqual(unten! - 0.001);
  expect(grau(mit!, 12)).toBeLessThanOrEqual(oben! + 0.001);
});

test('a log recording is read somewhere, also where its only step is too weak to act', () => {
  const slog3 = { ...quellFarbeAus(null), transfer: 'slog3' };
  for (const weich of [0, 1e-6, 0.5]) {
    const clip = { grade: { weich } };
    // If the camera were left to a stage that doesn't act, farbwegBei would drop both the input
    // cube and that stage, and the log colours would stay unconverted.
    expect(liestKamera(slog3, clip)).toBe(gradeWirkt(clip));
  }
});

test('a step beside one that is switched off acts as far as it did', () => {
  const neben = knoten({ sat: 0, parallel: true, mischAnteil: 0.3 });
  // Were the first step simply dropped, the parallel one would open the group in gradeFunktion and
  // act in full instead of at 0.3.
  const rot = (aus: boolean) =>
    gradeFunktion(gradeKette({ grade: { gain: { m: 0 }, aus }, gradeKnoten: [neben] }))(1, 0, 0);
  expect(rot(true)).toEqual(rot(false));
});

test('between keyframes the cube stays close to the grade itself', () => {
  const farbKf = [
    kf(2, { gamma: { m: -0.8 }, sat: 0.2 }),
    kf(6, { look: 'cyberpunk', sat: 1.6 }),
    kf(9, null),
  ];
  // Mixing two cubes isn't the same as mixing the values behind them, so the three keyframes need
  // closer ones in between.
  expect(kfVerdichten(farbKf).length).toBeGreaterThan(5);
  const farben = [
    [8, 16, 24],
    [24, 8, 4],
    [30, 30, 10],
  ] as const;
  // The times also cover those before the first keyframe at 2 and after the last at 9.
  for (let zeit = 0; zeit < 10; zeit += 0.17) {
    const [stufe] = korrekturBei({ farbKf }, zeit);
    const genau = gradeFunktion(gradeKette(standBei({ farbKf }, zeit)));
    for (const [r, g, b] of farben) {
      const stelle = 3 * (r + 33 * g + 33 * 33 * b);
      const [soll, ist] = [
        genau(r / 32, g / 32, b / 32),
        stufe!.innen?.slice(stelle, stelle + 3) ?? [r / 32, g / 32, b / 32],
      ];
      soll.forEach((wert, k) => {
        expect(Math.abs(wert - ist[k]!)).toBeLessThan(0.02);
      });
    }
  }
});

test('a clip whose keyframes have different steps has the same stages all along', () => {
  const farbKf = [kf(0, { sat: 0 }), kf(4, { sat: 1 }, { weich: 0.8, fenster: FENSTER }, { sat: 0.5 })];
  const stufen = [0, 1, 2, 4, 5].map((zeit) => korrekturBei({ farbKf }, zeit));
  expect(stufen.map(({ length }) => length)).toEqual([3, 3, 3, 3, 3]);
  // The blur eases in: a quarter of the way gives 3 * 0.25² - 2 * 0.25³ = 0.15625, times 0.8 is
  // 0.125, where a straight line would give 0.2.
  expect(stufen.map((liste) => liste[1]!.weich)).toEqual([0, 0.125, 0.4, 0.8, 0.8]);
});

test('a window is round on the screen, turns about its middle and follows its path', () => {
  const [b, h] = [160, 90];
  const maske = (felder: object, zeit = 0) => {
    const werte = fensterMaske(fensterVoll({ an: true, weich: 0, ...felder }), b, h, zeit);
    return (x: number, y: number) => Math.round(werte[Math.floor(y * h) * b + Math.floor(x * b)]!);
  };
  const breit = maske({ b: 0.5, h: 0.2 });
  expect([breit(0.7, 0.5), breit(0.5, 0.7)]).toEqual([1, 0]);
  const hoch = maske({ b: 0.5, h: 0.2, drehung: 90 });
  // Turning goes by pixels: half the width is 40, and 0.85 lies about 31 below the middle, 0.97
  // about 42.
  expect([hoch(0.7, 0.5), hoch(0.5, 0.85), hoch(0.5, 0.97)]).toEqual([0, 1, 0]);
  const verlauf = pfadAbVerschieben(
    [
      { t: 0, x: 0.2, y: 0.5 },
      { t: 2, x: 0.4, y: 0.5 },
    ],
    1,
    0.4,
    0,
  );
  // The path stood at 0.3 at time 1, so a point is added there and moved by 0.4, as is the one
  // after it.
  expect(verlauf.map(({ t, x }) => [t, expect.closeTo(x)])).toEqual([
    [0, 0.2],
    [1, 0.7],
    [2, 0.8],
  ]);
  // At 1.5 the window is halfway between 0.7 and 0.8. Inverted, it is 0 inside and 1 elsewhere.
  const gefolgt = maske({ b: 0.1, h: 0.1, invert: true, verlauf }, 1.5);
  expect([gefolgt(0.75, 0.5), gefolgt(0.5, 0.5)]).toEqual([0, 1]);
});
