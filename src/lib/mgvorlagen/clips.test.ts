/*
 * Builds the bar and the name of the 'bb-klassisch' template with mgClips and checks where they
 * stand over time. The first test works out the bar's edges in pixels for four frame shapes. The
 * second follows only the bar's horizontal way, as its resting place plus the posX keyframes, and
 * compares it before and after trimming, dragging and lengthening.
 */
import { expect, test } from 'vitest';
import { griffFelder, griffwert } from '../bild/griffwerte.ts';
import { mitFeldern } from '../clip/patchen.ts';
import { trimmen } from '../clip/trimmen.ts';
import { wertAus } from '../keyframes/liste.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { mgClips } from './clips.ts';
import { mgVorlage } from './tabelle.ts';

test.each([
  ['landscape', 1920, 1080],
  ['portrait', 1080, 1920],
  ['square', 1080, 1080],
  ['4K', 3840, 2160],
])(
  'the bar of a lower third lies in a %s frame behind its text, and leaves it wholly',
  (_, width, height) => {
    const rahmen = { width, height };
    const einsatz = { start: 0, texte: {}, farbe: '#fff', rahmen };
    const [balken, name] = mgClips(mgVorlage('bb-klassisch')!, einsatz).map(({ clip }) => clip);
    const { x, laenge = 0 } = balken!.sticker!;
    // Place and way are shares of the width but the length is one of the height, so the half
    // length is taken from the height. At 1920 × 1080 the resting bar has its centre at 537.6 and
    // a half length of 432, which puts its edges at 105.6 and 969.6.
    const rand = (zeit: number, seite: 1 | -1) =>
      (x + wertAus(balken!.kf!.posX!, zeit)) * width + (seite * laenge * height) / 2;
    expect(rand(2, -1)).toBeGreaterThan(0);
    expect(rand(2, 1)).toBeLessThan(width);
    expect(rand(2, -1)).toBeLessThan(name!.text!.x! * width);
    expect(rand(4.9, 1)).toBeLessThan(0);
    expect(name!.text!.size).toBe((54 * Math.min(width, height)) / 1080);
  },
);

test('a lower third that gets another length, or is dragged aside, comes in and goes out as before', () => {
  const rahmen = { width: 1920, height: 1080 };
  const [balken] = mgClips(mgVorlage('bb-klassisch')!, { start: 0, texte: {}, farbe: '#fff', rahmen }).map(
    ({ clip }) => clip,
  );
  const ort = (clip: Clip, zeit: number) => clip.sticker!.x! + wertAus(clip.kf!.posX!, zeit);
  const weg = (clip: Clip) => {
    const ende = clipDauer(clip);
    // Three moments count from the start and three back from the end, because entry and exit each
    // keep their distance to their own edge of the clip.
    return [0, 0.3, 0.6, ende - 0.7, ende - 0.5, ende - 0.2].map((zeit) => ort(clip, zeit));
  };
  const ganz = weg(balken!);
  // The third case cuts the 5 seconds to 0.5, less than entry and exit take together, and then
  // draws the clip out again: the way must come back unsqueezed.
  for (const clip of [
    trimmen(balken!, undefined, 'right', 2),
    trimmen(balken!, undefined, 'right', -2),
    trimmen(trimmen(balken!, undefined, 'right', -4.5), undefined, 'right', 4),
    trimmen(balken!, undefined, 'left', 1),
  ])
    for (const [i, wert] of weg(clip).entries()) expect(wert).toBeCloseTo(ganz[i]!);

  const ziehen = (clip: Clip, x: number) =>
    mitFeldern(clip, griffFelder(clip, 2, { x: griffwert(clip, 'x', 2) + x }), rahmen);
  const gezogen = ziehen(balken!, 0.3);
  expect(ort(gezogen, 2)).toBeCloseTo(ganz[2]! + 0.3);
  // It still begins and ends wholly beside the frame, also when it got longer.
  for (const zeit of [0, 4.9]) expect(ort(gezogen, zeit)).toBeCloseTo(ort(balken!, zeit));
  const laenger = mitFeldern(gezogen, { sticker: { ...gezogen.sticker!, laenge: 1.2 } }, rahmen);
  // Half of the length 1.2 is 0.3375 of this width. From the old starting point of -0.24 the
  // longer bar would still reach 0.0975 into the frame, so its way has to begin further out.
  expect(ort(laenger, 0) + (0.6 * 1080) / 1920).toBeLessThan(0);
  expect(weg(ziehen(laenger, -0.3))).toEqual(
    weg(mitFeldern(balken!, { sticker: { ...balken!.sticker!, laenge: 1.2 } }, rahmen)).map((wert) =>
      expect.closeTo(wert),
    ),
  );
});
