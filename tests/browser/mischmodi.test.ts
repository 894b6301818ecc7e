/*
 * Draws a grey ramp from left to right under one from top to bottom and blends them, once in the
 * browser's canvas and once in an FFmpeg filter graph. Each entry of MISCHMODI after the first
 * gives both the canvas operation and the filter, and the two results are compared pixel by pixel.
 */
import { execFileSync } from 'node:child_process';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { MISCHMODI, mischFilter, mischModus } from '../../src/lib/effekte/mischmodi.ts';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** Blend modes of the browser's canvas beside FFmpeg's, for every pair of levels. */
let zeichnung: Zeichenseite;
beforeAll(async () => {
  zeichnung = await zeichenseite();
});
afterAll(() => zeichnung?.beenden());

test.each(MISCHMODI.slice(1).map(({ id, name }) => [name, id]))('%s', async (_, id) => {
  const modus = mischModus(id);
  const monitor = await zeichnung.seite.evaluate((leinwand) => {
    // Below, the level grows from left to right; the clip's grows from top to bottom.
    const verlauf = (grau: (x: number, y: number) => number) => {
      const bild = new ImageData(256, 256);
      // Pixels run row by row: i = 515 is column 3, row 2. The fill stops before the fourth byte,
      // which the next loop sets to 255.
      for (let i = 0; i < 256 * 256; i++) bild.data.fill(grau(i % 256, i >> 8), 4 * i, 4 * i + 3);
      for (let i = 3; i < bild.data.length; i += 4) bild.data[i] = 255;
      const stift = new OffscreenCanvas(256, 256).getContext('2d')!;
      stift.putImageData(bild, 0, 0);
      return stift;
    };
    const stift = verlauf((x) => x);
    stift.globalCompositeOperation = leinwand;
    stift.drawImage(verlauf((_, y) => y).canvas, 0, 0);
    const { data } = stift.getImageData(0, 0, 256, 256);
    return Array.from({ length: 256 * 256 }, (_, i) => data[4 * i]!);
  }, modus.leinwand);

  const verlauf = (wert: string) => `color=black:s=256x256,format=gbrap,geq=r=${wert}:g=${wert}:b=${wert}`;
  const graph = `${verlauf('X')}[unten];${verlauf('Y')}[clip];[unten][clip]${mischFilter(modus)},format=gbrp,format=gray[aus]`;
  const argumente = ['-filter_complex', graph, '-map', '[aus]', '-frames:v', '1', '-f', 'rawvideo', '-'];
  const film = execFileSync('ffmpeg', ['-v', 'error', ...argumente]);
  // `film` holds one byte per pixel, so i is the same place in both lists. Two levels of
  // difference pass as rounding.
  const falsch = monitor.flatMap((wert, i) =>
    Math.abs(wert - film[i]!) > 2 ? [`${i % 256} under ${i >> 8}: ${wert}, ${film[i]}`] : [],
  );
  expect(falsch).toEqual([]);
});
