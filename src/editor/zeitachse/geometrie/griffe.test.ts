/*
 * Pins tile measures, handle hit areas, fade drags and the volume line to exact pixels and
 * seconds. One factory builds the clips, which go with a lane and a zoom through kachelMass or
 * clipGriffe; griffBei then looks a point up among the handles. The expected numbers rest on the
 * shared lane heights and the 4-second clip.
 */
import { describe, expect, test } from 'vitest';
import { medium } from '../../../../tests/schnittplatz.ts';
import { neuerClip } from '../../../lib/clip/bauen.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { blendeGezogen } from './blenden.ts';
import { clipGriffe, griffBei, keyframeZeiten } from './griffe.ts';
import { kachelMass } from './kachel.ts';
import { lautstaerkeBei, lautstaerkeText, linieBei } from './lautstaerke.ts';

const film = medium('film', 'video');
const clip = (felder: Partial<Clip> = {}): Clip => ({
  ...neuerClip({ type: 'media', assetId: 'film', trackId: 'v1', start: 2, out: 4, label: '', color: '' }),
  ...felder,
});
const VIDEO = { art: 'video', hoehe: 78 } as const;
const TON = { art: 'audio', hoehe: 56 } as const;

describe('a tile', () => {
  test('holds name, picture and sound, and gives the room of missing sound to the picture', () => {
    // The lane's 78 px lose 5 at each end, leaving 68; 38 % of that rounds to 26 for sound, and
    // the picture gets the other 42.
    expect(kachelMass(clip(), film, VIDEO, 50)).toEqual({
      links: 100,
      oben: 5,
      breite: 200,
      hoehe: 68,
      bild: 42,
      band: 26,
    });
    expect(kachelMass(clip({ muted: true }), film, VIDEO, 50).bild).toBe(68);
    expect(kachelMass(clip(), film, TON, 50)).toMatchObject({ bild: 0, band: 46 });
  });

  test('that covers another one leaves a strip of it free, on the lowest lane too', () => {
    // A strip is 16 px at most, so one layer starts at 5 + 16 = 21. In the 34 px lane it shrinks
    // to 7, and stage 9 counts as 2: 5 + 2 * 7 = 19.
    expect(kachelMass(clip(), film, { ...VIDEO, stufe: 1 }, 50)).toMatchObject({ oben: 21, hoehe: 52 });
    expect(kachelMass(clip(), film, { ...TON, hoehe: 34, stufe: 9 }, 50)).toMatchObject({
      oben: 19,
      hoehe: 10,
    });
  });

  test('leaves two thirds of itself to the hand that moves it, and all of it where it is narrow', () => {
    // Height 20 misses the fade handles and the volume line, so only edges can answer. At zoom 6
    // the tile is 24 px wide with edges of 4, which 0.17 (4.08 px) just clears.
    const kante = (zoom: number, anteil: number) => {
      const { breite } = kachelMass(clip(), film, VIDEO, zoom);
      return griffBei(clipGriffe(clip(), film, VIDEO, zoom), breite * anteil, 20);
    };
    for (const zoom of [1, 3, 6, 11, 50])
      expect([kante(zoom, 0.17), kante(zoom, 0.83)]).toEqual([null, null]);
    expect([1, 4, 6, 50].map((zoom) => kante(zoom, 0.01)?.art)).toEqual([
      undefined,
      undefined,
      'kante',
      'kante',
    ]);
  });

  test('offers a fade over its whole length a way back', () => {
    const voll = clip({ fadeIn: 4 });
    const griffe = clipGriffe(voll, film, TON, 50);
    const griff = griffe.find((einer) => einer.art === 'blende' && einer.feld === 'fadeIn')!;
    // The fade's end at 200 px is held back to 184, so its handle spans 178 to 190 and stops where
    // the right edge begins; edges come first in the list and would win an overlap.
    expect(griffBei(griffe, griff.x + 6, griff.y + 6)).toMatchObject({ feld: 'fadeIn' });
  });

  test('shows the keys of several properties at one time as one', () => {
    const punkte = (...zeiten: number[]) => zeiten.map((t) => ({ t, v: 1 }));
    // With 40 buckets per second, 1 and 1.01 share bucket 40, and the time read last replaces the
    // other.
    const bewegt = clip({ kf: { scale: punkte(1, 2), posX: punkte(1.01, 3), volume: punkte(-1) } });
    expect(keyframeZeiten(bewegt)).toEqual([1.01, 2, 3]);
  });
});

test('a fade stops where the other one begins, and at nothing', () => {
  const vorher = clip({ fadeIn: 1, fadeOut: 1.5 });
  expect(blendeGezogen(vorher, 'fadeIn', 0.456)).toBe(1.46);
  expect(blendeGezogen(vorher, 'fadeIn', 10)).toBe(2.5);
  // Dragging left lengthens a fade-out, here up to the 4 seconds less the fade-in of 1.
  expect(blendeGezogen(vorher, 'fadeOut', -10)).toBe(3);
  expect(blendeGezogen(vorher, 'fadeOut', 10)).toBe(0);
});

test('the volume line runs from silence to double, and says so', () => {
  expect([lautstaerkeBei(-5, 46), lautstaerkeBei(23, 46), lautstaerkeBei(80, 46)]).toEqual([2, 1, 0]);
  expect([linieBei(2, 46), linieBei(undefined, 46), linieBei(0, 46)]).toEqual([3, 23, 43]);
  expect([2, 0.5, 0].map(lautstaerkeText)).toEqual([
    'Lautstärke 200 % (6.0 dB)',
    'Lautstärke 50 % (-6.0 dB)',
    'Lautstärke 0 % (−∞ dB)',
  ]);
});
