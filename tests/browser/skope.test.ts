/*
 * Feeds two scopes pictures of a single colour in a real page and checks where their white mark
 * falls. Drawing and measuring both happen inside the page, and only the mark's place comes back,
 * as shares of width and height from the top left, so the expected values don't depend on a
 * scope's size.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** The instruments that measure the monitor's picture. */
let zeichnung: Zeichenseite;
beforeAll(async () => {
  zeichnung = await zeichenseite();
});
afterAll(() => zeichnung?.beenden());

/** Where a scope shows white, in shares of its size, for a picture of one colour; null where it doesn't. */
async function anzeige(id: string, farbe: [number, number, number]): Promise<[x: number, y: number] | null> {
  const modul =
    await zeichnung.modul<typeof import('../../src/zeichnen/skope/arten.ts')>('zeichnen/skope/arten.ts');
  return modul.evaluate(
    ({ SKOP_ARTEN }, { id, farbe }) => {
      const art = SKOP_ARTEN.find((eine) => eine.id === id)!;
      const stift = document.createElement('canvas').getContext('2d')!;
      Object.assign(stift.canvas, { width: art.breite, height: art.hoehe });
      const probe = new ImageData(180, 100);
      for (let i = 0; i < probe.data.length; i += 4) probe.data.set([...farbe, 255], i);
      art.zeichnen(stift, probe);
      const { data } = stift.getImageData(0, 0, art.breite, art.hoehe);
      // A pixel counts as white only if red, green and blue all lie above 250, which leaves out
      // coloured parts of the drawing.
      const weisse = Array.from({ length: data.length / 4 }, (_, i) => i).filter((i) =>
        [0, 1, 2].every((kanal) => data[4 * i + kanal]! > 250),
      );
      if (weisse.length === 0) return null;
      // The mean place of all white pixels. The half added below moves from a pixel's edge to its
      // centre: in a width of 200, column 99 gives 99.5 / 200, about 0.5.
      const mittel = (wert: (i: number) => number) =>
        weisse.reduce((summe, i) => summe + wert(i), 0) / weisse.length;
      return [
        mittel((i) => (i % art.breite) + 0.5) / art.breite,
        mittel((i) => Math.floor(i / art.breite) + 0.5) / art.hoehe,
      ];
    },
    { id, farbe },
  );
}

test.each([
  ['white at the top of the waveform', 'welle', [255, 255, 255], [0.5, 0.02]],
  ['grey in its middle', 'welle', [128, 128, 128], [0.5, 0.5]],
  ['grey in the middle of the vectorscope', 'vektor', [90, 90, 90], [0.5, 0.5]],
  ['red up and left', 'vektor', [255, 0, 0], [0.39, 0.16]],
  ['blue to the right', 'vektor', [0, 0, 255], [0.84, 0.56]],
] as const)('%s', async (_, id, farbe, [x, y]) => {
  const ort = await anzeige(id, [...farbe]);
  // One decimal place means a difference under 0.05, so the mark may be off by a twentieth of the
  // scope.
  expect(ort![0]).toBeCloseTo(x, 1);
  expect(ort![1]).toBeCloseTo(y, 1);
});
