/*
 * Lays a portrait picture of 900 × 1600 into a frame of 1920 × 1080 and compares the box it then
 * covers, and checks that a clip whose picture has left its place is found and cured. In both
 * tests the fields under test are spread over the old clip, since they are only a part of one.
 * What is measured afterwards is the merged clip.
 */
import { describe, expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { medienClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip } from '../projekt/typen.ts';
import { type Einlegeziel, eingelegt, GANZER_RAHMEN } from './einlegen.ts';
import { leereFelderFinden } from './leerefelder.ts';
import { bildumriss, huelle } from './umriss.ts';

const RAHMEN = { b: 1920, h: 1080 };
const hochkant = medium('hoch', 'video', { width: 900, height: 1600 });
const clip = (felder: Partial<Clip> = {}): Clip => ({
  ...medienClip({ hoch: hochkant }, hochkant, { trackId: 'v1', start: 0 }),
  id: 'c',
  ...{ scale: 1, posX: 0, posY: 0 },
  ...felder,
});
const box = (einer: Clip) => {
  const { x, y, b, h } = huelle(bildumriss(einer, 0, RAHMEN, { b: 900, h: 1600 }));
  // Adding 0 turns a rounded -0 into 0; `toEqual` tells the two apart.
  return [x, y, b, h].map((wert) => Math.round(wert) + 0);
};

describe('a picture is laid', () => {
  const links = { x: 0, y: 0, b: 0.5, h: 1 };
  // Unturned at scale 1 the picture is 607.5 × 1080. Turned by 90 degrees its hull is 1080 ×
  // 607.5, and 1.78 times that is exactly the frame, so it shows whole and still fills everything.
  const quer: Partial<Clip> = { rotation: 90, ankerX: 0.3, scale: 0.3, posX: 0.7 };
  test.each<[string, Partial<Clip>, Einlegeziel, number[]]>([
    [
      'whole into the frame',
      { posX: 0.4, scale: 3 },
      { flaeche: GANZER_RAHMEN, fuellen: false },
      [656, 0, 608, 1080],
    ],
    ['over the whole frame', {}, { flaeche: GANZER_RAHMEN, fuellen: true }, [0, -1167, 1920, 3413]],
    [
      'whole, although it is turned about a pivot',
      quer,
      { flaeche: GANZER_RAHMEN, fuellen: false },
      [0, 0, 1920, 1080],
    ],
    ['over the left half', {}, { flaeche: links, fuellen: true }, [0, -313, 960, 1707]],
    ['out of its cell', { platz: links }, { flaeche: GANZER_RAHMEN, fuellen: false }, [656, 0, 608, 1080]],
  ])('%s', (_, felder, ziel, erwartet) => {
    const alt = clip(felder);
    // The result names `platz` even where it is undefined, so this spread also takes a clip out of
    // the cell it had.
    const neu = { ...alt, ...eingelegt(alt, 0, RAHMEN, { b: 900, h: 1600 }, ziel) };
    expect(box(neu)).toEqual(erwartet);
    // What fills a half is cut there and never covers the other one.
    expect(neu.platz).toEqual(
      ziel.flaeche === GANZER_RAHMEN ? undefined : { ...links, fuellen: ziel.fuellen },
    );
  });
});

test('a clip whose picture lies beside its place is found and comes back, unless it is to move', () => {
  const finden = (...clips: Clip[]) =>
    leereFelderFinden({ ...neuesProjekt(), assets: { hoch: hochkant }, clips }, 1);
  const rechts = { x: 0.5, y: 0, b: 0.5, h: 1, fuellen: true };
  // In the first clip the picture's middle moves by 0.9 × 1920 to 2688, and its left edge to about
  // 2384, beyond the frame.
  const leere = [
    clip({ posX: 0.9 }),
    clip({ platz: rechts, posX: -1 }),
    clip({ platz: rechts, posY: 1, scale: 0.3, rotation: 30 }),
  ];
  for (const leer of leere) {
    const [feld] = finden(leer);
    expect(feld?.text).toContain('neben seiner Fläche');
    expect(finden({ ...leer, ...feld!.neu })).toEqual([]);
  }
  const kf = { posX: [{ t: 0, v: 2 }] };
  const animation = { ein: 'links', aus: 'keine', kombo: 'keine', dauerEin: 1, dauerAus: 1 };
  expect(
    finden(
      clip(),
      clip({ scale: 0.05 }),
      clip({ kf }),
      clip({ posX: 1, animation }),
      clip({ posX: 1, start: 5 }),
    ),
  ).toEqual([]);
});
