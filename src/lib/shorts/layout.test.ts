/*
 * Checks the way of a recording into a short and back. `shortsClips` makes clips for zones and
 * sections from one source clip, and the group functions must read layout, frame and zones from
 * those clips and join them to the source again. Beside this stand tests for the tiles, for
 * shortening and validating sections, and for finding the active zone from movement.
 */
import { describe, expect, test } from 'vitest';
import { ANIMATION_STANDARD } from '../animation/standard.ts';
import { textClip } from '../clip/bauen.ts';
import { quellSignatur } from '../clip/signatur.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { abschnitteAusBewegung, aufDauerKuerzen, standGrund, standGueltig } from './abschnitte.ts';
import {
  gruppeAufloesen,
  gruppeZusammen,
  layoutVonGruppe,
  rahmenArtVonGruppe,
  zonenVonGruppe,
} from './gruppe.ts';
import { LAYOUTS, layoutVon, schaerfeHinweis, standardZonen, zonenFuerLayout } from './layouts.ts';
import type { Layoutkennung } from './typen.ts';
import { shortsClips, type Zonenwunsch } from './zonenclips.ts';

/**
 * Starts at 10 in the film and shows seconds 0 to 100 of its source. As the two differ, a mix-up
 * of film time and source time shows in the results.
 */
const quelle = (felder: Partial<Clip> = {}): Clip => ({
  ...textClip({ trackId: 'v1', start: 10 }),
  ...{
    id: 'q',
    type: 'media',
    assetId: 'a',
    in: 0,
    out: 100,
    muted: false,
    volume: 0.8,
    fadeIn: 1,
    fadeOut: 2,
  },
  ...felder,
});
const wunsch = (layout: Layoutkennung, felder: Partial<Zonenwunsch> = {}): Zonenwunsch => ({
  layout,
  zonen: zonenFuerLayout(layout),
  abstand: 0.02,
  fuellen: true,
  rahmenArt: 'voll',
  ...felder,
});
/**
 * Times count from the beginning of the clip, not of the film: the section from 20 lands at 10 +
 * 20 = 30.
 */
const abschnitt = (von: number, bis: number, zone = 0) => ({ von, bis, zone });

test.each(LAYOUTS.map(({ id }) => id))('the tiles of »%s« share the frame and leave it nowhere', (id) => {
  for (const art of ['voll', 'mittig'] as const) {
    const kacheln = layoutVon(id).rahmen(0.02, art);
    kacheln.forEach((a, i) => {
      // The smallest distance to the four edges of the frame; the tolerance is for rounding.
      expect(Math.min(a.x, a.y, 1 - a.x - a.b, 1 - a.y - a.h)).toBeGreaterThan(-1e-9);
      // Compares each pair once. The strict comparisons demand a real gap, so tiles that merely
      // touch fail too.
      for (const b of kacheln.slice(i + 1))
        expect(a.x + a.b < b.x || b.x + b.b < a.x || a.y + a.h < b.y || b.y + b.h < a.y).toBe(true);
    });
  }
});

test('zones stand where people sit, and say when they are enlarged too much', () => {
  // The count is rounded and kept within 1 and 4.
  expect([0, 7, 2.6].map((n) => standardZonen(n).length)).toEqual([1, 4, 3]);
  const [links] = standardZonen(2);
  const kachel = { x: 0, y: 0, b: 1, h: 0.5 };
  expect(schaerfeHinweis(links!, kachel, [1920, 1080], [1080, 1920])).toMatchObject({
    pixelB: 845,
    gut: false,
  });
});

describe('a recording laid out', () => {
  test('in two zones over two pieces is heard once', () => {
    const clips = shortsClips(
      quelle(),
      wunsch('gestapelt', { abschnitte: [abschnitt(0, 10), abschnitt(20, 30)] }),
      undefined,
      ['v1', 'v2'],
    );
    expect(
      clips.map(({ start, in: von, shortsZone, shortsStueck, trackId, muted }) => [
        start,
        von,
        shortsZone,
        shortsStueck,
        trackId,
        Boolean(muted),
      ]),
    ).toEqual([
      [10, 0, 0, 0, 'v1', false],
      [10, 0, 1, 0, 'v2', true],
      [30, 20, 0, 1, 'v1', false],
      [30, 20, 1, 1, 'v2', true],
    ]);
    // The first clip keeps the id of the source, so whatever refers to it still finds a clip.
    expect(clips[0]!.id).toBe('q');
    expect(clips[3]!.teiltMit).toBe(clips[2]!.id);
    // Both zones of the first piece fade in, as it holds the beginning of the recording. Nothing
    // fades out, since the last section ends at 30 and not at 100.
    expect(clips.map(({ fadeIn, fadeOut }) => [fadeIn, fadeOut])).toEqual([
      [1, 0],
      [1, 0],
      [0, 0],
      [0, 0],
    ]);
  });

  test('has in each piece the keyframes and the tempo of that moment', () => {
    const clip = quelle({
      kf: {
        volume: [
          { t: 0, v: 0 },
          { t: 100, v: 1 },
        ],
        scale: [{ t: 0, v: 2 }],
      },
      tempoKurve: [
        [0, 1],
        [1, 2],
      ],
    });
    // With a tempo that rises from 1 to 2, half of the playing time isn't half of the source. The
    // seam is therefore compared with the first piece's `out` and not with 50.
    const dauer = clipDauer(clip);
    const haelften = [abschnitt(0, dauer / 2), abschnitt(dauer / 2, dauer)];
    const [erstes, zweites] = shortsClips(clip, wunsch('solo', { abschnitte: haelften }));
    expect(zweites!.start).toBeCloseTo(clipEnde(erstes!), 2);
    expect(zweites!.in).toBeCloseTo(erstes!.out);
    expect(clipDauer(zweites!)).toBeCloseTo(dauer / 2, 1);
    expect(zweites!.kf).not.toHaveProperty('scale');
    // The volume climbs from 0 to 1 over the whole clip, so a second half that started the ramp
    // anew would fail here.
    expect(zweites!.kf!.volume!.find(({ t }) => t >= 0)!.v).toBeGreaterThan(0.3);
  });

  test('lasts no longer than it may, and is empty where nothing of it is left', () => {
    expect(clipDauer(shortsClips(quelle(), wunsch('solo', { maxDauer: 60 }))[0]!)).toBe(60);
    expect(shortsClips(quelle(), wunsch('solo', { abschnitte: [abschnitt(200, 210)] }))).toEqual([]);
  });

  test.each(LAYOUTS.map(({ id }) => id))('as »%s« is read back, and becomes what it was', (id) => {
    // Only »wechsel« needs sections, as it shows its zones one after another. They touch at 30 and
    // 60, so the pieces can be joined again; an empty list stands for the whole clip.
    const abschnitte =
      id === 'wechsel' ? [abschnitt(0, 30, 0), abschnitt(30, 60, 1), abschnitt(60, 100, 0)] : [];
    const animation = { ...ANIMATION_STANDARD, kombo: 'puls' };
    const clips = shortsClips(quelle({ animation }), wunsch(id, { abschnitte, rahmenArt: 'mittig' }));
    expect(layoutVonGruppe(clips)).toBe(id);
    // Some layouts may start at the top even when »mittig« is asked for, so the expectation is
    // taken from the layout's own first tile.
    expect(rahmenArtVonGruppe(clips)).toBe(
      layoutVon(id).rahmen(0, 'mittig')[0]!.y > 0.02 ? 'mittig' : 'voll',
    );
    expect(zonenVonGruppe(clips)).toHaveLength(layoutVon(id).zonen);
    const ganzer = gruppeZusammen(clips);
    expect(ganzer).toMatchObject({ id: 'q', start: 10, in: 0, out: 100, volume: 0.8, animation });
    expect(gruppeAufloesen(clips)).toHaveLength(1);
  });
});

// The sections last 30, 25 and 10 s. A limit of 60 leaves 5 s for the third, while the 0.1 s left
// by 55.1 is too little for a piece. The first section survives even a limit of 0.1, and 0 means
// no limit.
test.each([
  [60, [30, 25, 5]],
  [55.1, [30, 25]],
  [0.1, [30]],
  [0, [30, 25, 10]],
])('sections are cut to %d s together', (hoechstens, laengen) => {
  const abschnitte = [abschnitt(0, 30), abschnitt(30, 55), abschnitt(55, 65)];
  expect(aufDauerKuerzen(abschnitte, hoechstens).map(({ von, bis }) => bis - von)).toEqual(laengen);
});

test('sections of another cut of the source are refused', () => {
  const clip = quelle();
  const stand = { signatur: quellSignatur(clip), revision: 1, abschnitte: [abschnitt(0, 10)] };
  expect(standGueltig(stand, clip)).toBe(true);
  // Another `in` changes the signature, so the stored sections no longer fit the clip.
  expect(standGrund(stand, { ...clip, in: 5 })).toMatch(/^Die Analyse gehört zu einem anderen Stand/);
  expect(standGueltig(null, clip)).toBe(false);
});

describe('who is active', () => {
  // Two zones over 120 frames of 0.25 s, thus 30 s. The second zone has doubled values, so that
  // each must be measured by what is usual for itself.
  const redet = (wer: (sekunde: number) => number, ruhe = 0.02) =>
    [0, 1].map((zone) =>
      Array.from({ length: 120 }, (_, i) => (wer(i / 4) === zone ? 0.2 : ruhe) * (zone + 1)),
    );
  const optionen = { minDauer: 1.5, schwelle: 0.15 };

  test('is found by what moves more than usual', () => {
    const abschnitte = abschnitteAusBewegung(
      redet((s) => Number(s >= 10 && s < 20)),
      0.25,
      optionen,
    );
    expect(abschnitte.map(({ zone }) => zone)).toEqual([0, 1, 0]);
    expect(abschnitte[1]!.von).toBeCloseTo(10, 0);
    expect(abschnitte.at(-1)!.bis).toBe(30);
  });

  test('doesn’t change with a nod, nor without anybody else', () => {
    // One second is shorter than the `minDauer` of 1.5, so no change remains, and the result is an
    // empty list instead of a single section.
    const nicken = abschnitteAusBewegung(
      redet((s) => Number(s >= 10 && s < 11)),
      0.25,
      optionen,
    );
    expect(nicken).toEqual([]);
    expect(abschnitteAusBewegung([[], []], 0.25, optionen)).toEqual([]);
  });
});
