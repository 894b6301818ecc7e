import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** Pictures that are computed on the graphics card. */
let zeichnung: Zeichenseite;
beforeAll(async () => {
  zeichnung = await zeichenseite();
});
afterAll(() => zeichnung?.beenden());

test.each([1, 2, 3])(
  'after %i steps a picture is still upright and as opaque as before',
  async (schritte) => {
    const modul = await zeichnung.modul<typeof import('../../src/zeichnen/gl/bildrechner.ts')>(
      'zeichnen/gl/bildrechner.ts',
    );
    const zeilen = await modul.evaluate(({ bildrechner }, schritte) => {
      const bild = new OffscreenCanvas(4, 4);
      const stift = bild.getContext('2d')!;
      stift.fillStyle = '#fff';
      stift.fillRect(0, 0, 4, 2);
      stift.fillStyle = 'rgb(255 0 0 / 0.4)';
      stift.fillRect(0, 2, 4, 2);

      const rechner = bildrechner()!;
      const programm = `uniform sampler2D bild; in vec2 ort; out vec4 farbe;
      void main() { farbe = texture(bild, ort); }`;
      let textur = rechner.textur('probe', bild);
      for (let i = 1; i < schritte; i++)
        textur = rechner.schritt(`probe ${i % 2}`, programm, 4, 4, { bild: textur })!;
      stift.reset();
      const fertig = rechner.rechne(programm, 4, 4, { bild: textur })!;
      const gelesen = rechner.pixel(fertig)!;
      stift.drawImage(fertig, 0, 0);
      const gezeichnet = stift.getImageData(0, 0, 4, 4).data;
      return [gelesen, gezeichnet].map((pixel) =>
        [0, 1, 2, 3].map((y) => [...pixel.slice(16 * y, 16 * y + 4)]),
      );
    }, schritte);
    const soll = [...Array(2).fill([255, 255, 255, 255]), ...Array(2).fill([255, 0, 0, 102])];
    expect(zeilen).toEqual([soll, soll]);
  },
);

test('a graphics card that the browser withholds for a while is used again afterwards', async () => {
  const modul = await zeichnung.modul<typeof import('../../src/zeichnen/gl/bildrechner.ts')>(
    'zeichnen/gl/bildrechner.ts',
  );
  const da = await modul.evaluate(({ bildrechner }) => {
    const programm = 'out vec4 farbe; void main() { farbe = vec4(1.0); }';
    const gl = bildrechner()!.rechne(programm, 1, 1, {})!.getContext('webgl2')!;
    const { getContext } = OffscreenCanvas.prototype;
    const jetzt = performance.now();
    OffscreenCanvas.prototype.getContext = () => null;
    gl.getExtension('WEBGL_lose_context')!.loseContext();
    const ohne = bildrechner();
    OffscreenCanvas.prototype.getContext = getContext;
    const gleichDanach = bildrechner();
    performance.now = () => jetzt + 10_000;
    return [ohne, gleichDanach, bildrechner()].map(Boolean);
  });
  expect(da).toEqual([false, false, true]);
});
