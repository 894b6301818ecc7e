/*
 * Runs chains of effects through the program's WebGL module in a real page and checks the colours
 * that come out. Most tests paint rectangles, send them through a chain and read single pixels.
 * One compares an excerpt with the same part of the whole picture, for each effect in the table.
 * The page is shared, and the last test takes the graphics context away from it, so it relies on
 * the module recovering.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { alsAnteil, umschliessend } from '../../src/lib/bild/zuschnitt.ts';
import { VFX } from '../../src/lib/effekte/vfx.ts';
import type { VfxSchritt } from '../../src/lib/effekte/vfxkette.ts';
import { vfxBlickfeld, vfxStandard } from '../../src/lib/effekte/vfxkette.ts';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** Effects that the graphics card computes. */
let zeichnung: Zeichenseite;
beforeAll(async () => {
  zeichnung = await zeichenseite();
});
afterAll(() => zeichnung?.beenden());

const SEITE = 64;
type Farbe = [r: number, g: number, b: number, a: number];

/** Rectangles of colours after a chain; gives the colour of places in shares of the picture. */
async function nachKette(
  liste: VfxSchritt[],
  rechtecke: [farbe: string, x: number, y: number, b: number, h: number][],
  orte: [x: number, y: number][],
): Promise<Farbe[]> {
  const modul =
    await zeichnung.modul<typeof import('../../src/zeichnen/gl/vfxwerk.ts')>('zeichnen/gl/vfxwerk.ts');
  return modul.evaluate(
    ({ vfxWerk }, { liste, rechtecke, orte, SEITE }) => {
      const stift = new OffscreenCanvas(SEITE, SEITE).getContext('2d')!;
      for (const [farbe, ...kasten] of rechtecke) {
        stift.fillStyle = farbe;
        // Shares become pixels: 0.5 of the side of 64 is 32.
        stift.fillRect(...(kasten.map((anteil) => anteil * SEITE) as [number, number, number, number]));
      }
      const bild = vfxWerk()!.rechne(stift.canvas, liste, SEITE, SEITE, 0)!;
      // Empties the canvas once the source has been used. Otherwise the input would show through
      // wherever the result is transparent.
      stift.reset();
      stift.drawImage(bild, 0, 0);
      return orte.map(([x, y]) => [...stift.getImageData(x * SEITE, y * SEITE, 1, 1).data] as Farbe);
    },
    { liste, rechtecke, orte, SEITE },
  );
}

/**
 * Starts from the effect's default values, so a test names only those that matter to it.
 */
const effekt = (art: string, werte = {}): VfxSchritt => ({ art, werte: { ...vfxStandard(art), ...werte } });
const WEISS: Farbe = [255, 255, 255, 255];
const SCHWARZ: Farbe = [0, 0, 0, 255];

// WebGL counts rows from below and a canvas from above. A missing or surplus flip can depend on
// whether the number of passes is odd or even, so both kinds are tried.
test.each([
  ['one pass', [effekt('schaerfen')]],
  ['two passes', [effekt('weich')]],
  ['three passes', [effekt('schaerfen'), effekt('weich')]],
  ['four passes', [effekt('weich'), effekt('weich')]],
])('white stays above black after %s', async (_, liste) => {
  const halb: Parameters<typeof nachKette>[1] = [
    ['#fff', 0, 0, 1, 0.5],
    ['#000', 0, 0.5, 1, 0.5],
  ];
  // Both places keep well away from the edge at half the height, where blurring mixes the colours.
  const orte: Parameters<typeof nachKette>[2] = [
    [0.5, 0.1],
    [0.5, 0.9],
  ];
  expect(await nachKette(liste, halb, orte)).toEqual([WEISS, SCHWARZ]);
});

test('a glow lies over what the effect before it made', async () => {
  // The first effect turns red into grey, and a glow with its threshold at 1 adds nothing to that.
  // If the glow were laid over the original picture, red would come back.
  const liste = [effekt('schwelle', { saettigung: 0 }), effekt('weich'), effekt('gluehen', { schwelle: 1 })];
  const [farbe] = await nachKette(liste, [['#f00', 0, 0, 1, 1]], [[0.5, 0.5]]);
  expect(farbe).toEqual([54, 54, 54, 255]);
});

test('a title throws a black shadow beside its letters and keeps its colour', async () => {
  // A distance of 0.2 at 135 degrees shifts the shadow by about 0.14 to the left and 0.14 down. It
  // then covers 0.26 to 0.46 across and 0.54 to 0.74 down, which includes the second place but not
  // the third.
  const schatten = effekt('schatten', { abstand: 0.2, winkel: 135, weich: 0, deckkraft: 0.5 });
  const [schrift, unten, oben] = await nachKette(
    [schatten],
    [['#fd6', 0.4, 0.4, 0.2, 0.2]],
    [
      [0.5, 0.5],
      [0.3, 0.7],
      [0.7, 0.3],
    ],
  );
  expect(schrift).toEqual([255, 221, 102, 255]);
  // Half of 255, rounded; the black itself stays undiluted.
  expect(unten).toEqual([0, 0, 0, 128]);
  expect(oben).toEqual([0, 0, 0, 0]);
});

test('a part of a picture looks as it does in the whole one, however strong the effect', async () => {
  const modul =
    await zeichnung.modul<typeof import('../../src/zeichnen/gl/vfxwerk.ts')>('zeichnen/gl/vfxwerk.ts');
  // The first one leaves the other only the part that it asks for.
  const mass = { b: 320, h: 180 };
  // As shares of 320 × 180 this is 0.4, 0.3, 0.2 and 0.25.
  const gesucht = { x: 128, y: 54, b: 64, h: 45 };
  const faelle = VFX.map(({ id, regler }) => {
    const kette = [
      effekt('schaerfen'),
      effekt(id, Object.fromEntries(regler.map(({ key, max }) => [key, max]))),
    ];
    // Works backwards from the wanted part to what the chain has to see of the source. The next
    // line rounds this out to whole pixels.
    const blickfeld = vfxBlickfeld(kette, alsAnteil(gesucht, mass), mass.b / mass.h);
    return { id, kette, teile: { da: umschliessend([blickfeld], mass), gesucht } };
  });
  const abweichungen = await modul.evaluate(({ vfxWerk }, faelle) => {
    // The same size as `mass` outside; the function runs in the page and can't see that constant.
    const [b, h] = [320, 180];
    const stift = new OffscreenCanvas(b, h).getContext('2d', { willReadFrequently: true })!;
    for (let i = 0; i < 400; i++) {
      // Colours and places follow from the index alone, so the picture is the same in every run
      // and a deviation can be repeated.
      stift.fillStyle = `hsl(${i * 47} 80% ${20 + (i % 7) * 10}%)`;
      stift.fillRect((i * 71) % b, (i * 37) % h, 24, 18);
    }
    const bild = stift.getImageData(0, 0, b, h);
    const pixel = (bild: OffscreenCanvas, x: number, y: number, b: number, h: number) => {
      const ergebnis = new OffscreenCanvas(b, h).getContext('2d')!;
      ergebnis.drawImage(bild, -x, -y);
      return ergebnis.getImageData(0, 0, b, h).data;
    };
    return faelle.map(({ id, kette, teile }) => {
      const { da, gesucht } = teile;
      stift.putImageData(bild, 0, 0);
      const ganz = vfxWerk()!.rechne(stift.canvas, kette, b, h, 1)!;
      const soll = pixel(ganz, gesucht.x, gesucht.y, gesucht.b, gesucht.h);
      // What it has left on the card would fill the gaps.
      stift.clearRect(0, 0, b, h);
      vfxWerk()!.rechne(stift.canvas, kette, b, h, 1);
      const stueck = new OffscreenCanvas(da.b, da.h);
      // The negative offset moves the needed part to the corner of the small canvas; everything
      // outside it is lost, as it would be in use.
      stueck.getContext('2d')!.putImageData(bild, -da.x, -da.y);
      // Size and strength still refer to the whole frame, so the same values are passed as for the
      // full picture.
      const teil = vfxWerk()!.rechne(stueck, kette, b, h, 1, { b, h }, teile)!;
      // Read from the corner, since this result holds just the wanted part.
      const ist = pixel(teil, 0, 0, gesucht.b, gesucht.h);
      return [id, Math.max(...soll.map((wert, i) => Math.abs(wert - ist[i]!)))] as const;
    });
  }, faelle);
  // Not a single level of difference is allowed, and a failure names the effects concerned.
  expect(abweichungen.filter(([, weite]) => weite > 0)).toEqual([]);
});

test('when the system has taken the graphics card away, the next picture has its effects again', async () => {
  const modul =
    await zeichnung.modul<typeof import('../../src/zeichnen/gl/vfxwerk.ts')>('zeichnen/gl/vfxwerk.ts');
  await modul.evaluate(
    ({ vfxWerk }, kette) => {
      const bild = vfxWerk()!.rechne(new OffscreenCanvas(4, 4), kette, 4, 4, 0)!;
      // Asking for the context again gives the one already in use, and the extension then takes it
      // away as a system would.
      bild.getContext('webgl2')!.getExtension('WEBGL_lose_context')!.loseContext();
    },
    [effekt('weich')],
  );
  const [farbe] = await nachKette(
    [effekt('schwelle', { saettigung: 0 })],
    [['#f00', 0, 0, 1, 1]],
    [[0.5, 0.5]],
  );
  // Unchanged red would mean that the effect was left out, so the exact grey proves that the card
  // computes again.
  expect(farbe).toEqual([54, 54, 54, 255]);
});
