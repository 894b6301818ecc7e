/*
 * Draws stickers in a browser page and judges them by the alpha of their pixels alone. The
 * catalogue and the defaults are read in the test's own process and sent over as plain data, while
 * the drawing function runs in the page through a handle on its module. Results come back in the
 * order of the input, so an index leads to the sticker's name.
 */
import type { JSHandle } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { StickerStil } from '../../src/lib/projekt/stile.ts';
import { STICKER_STANDARD } from '../../src/lib/sticker/standard.ts';
import { STICKER } from '../../src/lib/sticker/tabelle.ts';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** Stickers as a real browser draws them. */
let zeichnung: Zeichenseite;
let modul: JSHandle<typeof import('../../src/zeichnen/sticker/sticker.ts')>;

beforeAll(async () => {
  zeichnung = await zeichenseite();
  modul = await zeichnung.modul('zeichnen/sticker/sticker.ts');
});
afterAll(() => zeichnung?.beenden());

/** Each sticker's highest opacity, how many pixels it covers, and whether any lie on the frame's edge. */
const gezeichnet = (sticker: StickerStil[]) =>
  modul.evaluate(({ zeichneSticker }, sticker) => {
    // One canvas serves all stickers, so it is cleared before each; otherwise the pixels of
    // earlier ones would count too.
    const stift = new OffscreenCanvas(640, 360).getContext('2d', { willReadFrequently: true })!;
    return sticker.map((einer) => {
      stift.clearRect(0, 0, 640, 360);
      zeichneSticker(stift, einer, 640, 360);
      const { data } = stift.getImageData(0, 0, 640, 360);
      // The data holds four bytes per pixel, red, green, blue and alpha, so the alpha of pixel `i`
      // is at 4 * i + 3.
      const alpha = Array.from({ length: 640 * 360 }, (_, i) => data[4 * i + 3]!);
      return {
        deckung: alpha.reduce((a, b) => Math.max(a, b), 0),
        flaeche: alpha.filter((a) => a > 0).length,
      };
    });
  }, sticker);

test('every sticker of the catalogue shows, and none is darker where its parts meet', async () => {
  // `deckkraft` stands last, so it overrides whatever the defaults or the catalogue set.
  const alle = STICKER.map(({ werte }) => ({ ...STICKER_STANDARD, ...werte, deckkraft: 0.5 }));
  const ergebnisse = await gezeichnet(alle);
  expect(ergebnisse).toHaveLength(66);
  ergebnisse.forEach(({ deckung, flaeche }, i) => {
    expect(flaeche, STICKER[i]!.name).toBeGreaterThan(100);
    // Half of 255 is 127.5, so 129 leaves a little room for rounding. Where two parts at half
    // opacity were laid over each other, alpha would reach about 191 (0.75 × 255).
    expect(deckung, STICKER[i]!.name).toBeLessThanOrEqual(129);
  });
});

test('a shape from a newer version, or one with an odd name, is a circle', async () => {
  const form = (zeichen: string): StickerStil => ({ ...STICKER_STANDARD, art: 'form', zeichen });
  // Plain objects inherit `constructor`, so a bare lookup by name would find something there,
  // unlike for "spirale". Both have to end with the circle's numbers.
  const [kreis, ...andere] = await gezeichnet([form('kreis'), form('spirale'), form('constructor')]);
  expect(andere).toEqual([kreis, kreis]);
});
