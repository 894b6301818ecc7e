/*
 * Compares each transition drawn in the browser with the frame that FFmpeg's xfade filter gives
 * for the same two test pictures. FFmpeg makes the sources once; they go into the page as base64,
 * and the drawn frames come back as strings of bytes. Both sides have to agree on size, byte order
 * and position of the narrow picture, since they are compared byte by byte. A last test uses a
 * page of its own, in which OffscreenCanvas gives no context.
 */
import { execFileSync } from 'node:child_process';
import type { JSHandle } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { UEBERGAENGE } from '../../src/lib/uebergaenge/tabelle.ts';
import { UEBER_GRAU, xfadeOptionen } from '../../src/lib/uebergaenge/xfade.ts';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** The transitions as the monitor draws them, beside the frames of the installed FFmpeg. */
const B = 320;
const H = 180;
/** The incoming picture doesn't fill the frame. */
const SCHMAL = 200;
/**
 * Progress of the transition. At 10 frames a second and a duration of 1 second these are frames 3
 * and 7.
 */
const ZEITEN = [0.3, 0.7];
/** Levels by which a channel may differ. */
const SICHTBAR = 8;

/**
 * One frame is enough. The way through gbrp drops any opacity, and gbrap adds a fully opaque one,
 * which the transparent padding of the narrow picture needs.
 */
const STEHT = 'trim=end_frame=1,format=gbrp,format=gbrap';
const A_BILD = `testsrc2=s=${B}x${H}:r=10,${STEHT}`;
const B_BILD = `smptehdbars=s=${SCHMAL}x${H}:r=10,${STEHT}`;

/**
 * Throws when FFmpeg fails. Ten raw frames take 2,304,000 bytes, more than Node accepts by
 * default, hence the larger buffer.
 */
const ffmpeg = (...argumente: string[]) =>
  execFileSync('ffmpeg', ['-v', 'error', ...argumente], { maxBuffer: 1 << 28 });
/**
 * The graph has to call its output [aus]. Raw video has no header, so a frame is found by its
 * offset alone.
 */
const rohbilder = (graph: string) => ffmpeg('-filter_complex', graph, '-map', '[aus]', '-f', 'rawvideo', '-');

const hilfe = ffmpeg('-h', 'filter=xfade').toString();
/**
 * Picks the named values with their numbers out of the help text, since the installed FFmpeg
 * decides which transitions it knows.
 */
const bekannte = new Set(Array.from(hilfe.matchAll(/^ {5}(\w+) +\d+ /gm), ([, name]) => name!));

let zeichnung: Zeichenseite;
type Uebergangsmodul = typeof import('../../src/zeichnen/uebergang/uebergang.ts');
let modul: JSHandle<Uebergangsmodul>;
let quellen: { daten: string; breite: number }[];
beforeAll(async () => {
  quellen = [A_BILD, B_BILD].map((quelle, i) => ({
    daten: rohbilder(`${quelle},format=rgba[aus]`).toString('base64'),
    breite: i ? SCHMAL : B,
  }));
  zeichnung = await zeichenseite();
  modul = await zeichnung.modul('zeichnen/uebergang/uebergang.ts');
});
afterAll(() => zeichnung?.beenden());

/** A transition at each time, drawn over black at the frame's own size, as RGBA bytes. */
async function gezeichnet(type: string): Promise<Buffer[]> {
  const bilder = await modul.evaluate(
    async ({ uebergangZeichnen }, { type, zeiten, quellen, rahmen }) => {
      const [a, b] = quellen.map(({ daten, breite }) => {
        const bytes = Uint8ClampedArray.from(atob(daten), (zeichen) => zeichen.charCodeAt(0));
        const bild = new OffscreenCanvas(breite, rahmen.h);
        bild.getContext('2d')!.putImageData(new ImageData(bytes, breite), 0, 0);
        // Centres the picture as the pad filter does: (320 − 200) / 2 leaves 60 pixels on each
        // side.
        return (stift: CanvasRenderingContext2D) => stift.drawImage(bild, (rahmen.b - breite) / 2, 0);
      });
      const stift = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
      Object.assign(stift.canvas, { width: rahmen.b, height: rahmen.h });
      return zeiten.map((zeit) => {
        // Covers what the previous time has drawn, so that each result stands on black.
        stift.fillRect(0, 0, rahmen.b, rahmen.h);
        uebergangZeichnen(stift, type, zeit, rahmen.b, rahmen.h, a!, b!);
        const { data } = stift.getImageData(0, 0, rahmen.b, rahmen.h);
        // Row by row, because spreading all 230,400 bytes of a frame into one call could exceed
        // the limit on arguments; a row has 1,280.
        return Array.from({ length: rahmen.h }, (_, y) =>
          String.fromCharCode(...data.subarray(4 * rahmen.b * y, 4 * rahmen.b * (y + 1))),
        ).join('');
      });
    },
    { type, zeiten: ZEITEN, rahmen: { b: B, h: H }, quellen },
  );
  // latin1 turns each character back into exactly one byte; UTF-8 would make two of every value
  // above 127.
  return bilder.map((bytes) => Buffer.from(bytes, 'latin1'));
}

/** One filter alone doesn't show the way through grey. */
const TYPEN = UEBERGAENGE.map(({ type }) => type).filter((type) => type !== UEBER_GRAU);

test.each(TYPEN)('%s', async (type) => {
  const optionen = xfadeOptionen(type, bekannte);
  const frames = rohbilder(
    `${A_BILD},loop=-1:1[a];${B_BILD},pad=${B}:${H}:(ow-iw)/2:0:black@0,loop=-1:1[b];` +
      `[a][b]xfade=${optionen}:duration=1,trim=end_frame=10,format=gbrp,format=rgba[aus]`,
  );
  const bilder = await gezeichnet(type);
  bilder.forEach((bild, i) => {
    // At 0.3 the offset is 4 × 320 × 180 × 3 = 691,200 bytes. The part reaches to the end of the
    // film, but only as many bytes as the drawn frame has are compared.
    const soll = frames.subarray(4 * B * H * 10 * ZEITEN[i]!);
    const sichtbar = bild.filter((wert, k) => Math.abs(wert - soll[k]!) > SICHTBAR).length;
    // At most 1,151 of the 230,400 bytes may differ visibly, which leaves room for edges that are
    // rounded differently.
    expect(sichtbar / bild.length, `bei ${ZEITEN[i]}`).toBeLessThan(0.005);
  });
});

test('without WebGL the new picture still comes in, from the right side where the kind has one', async () => {
  // A page of its own, since the changed prototype would spoil the shared one for other tests.
  const ohne = await zeichenseite();
  await ohne.seite.evaluate(() => {
    // Has to happen before the module draws. Ordinary canvas elements keep their contexts, so the
    // result can still be read.
    OffscreenCanvas.prototype.getContext = () => null;
  });
  const zeichnen = await ohne.modul<Uebergangsmodul>('zeichnen/uebergang/uebergang.ts');
  const farben = await zeichnen.evaluate(({ uebergangZeichnen }) => {
    const farbe = (name: string) => (stift: CanvasRenderingContext2D) => {
      stift.fillStyle = name;
      stift.fillRect(0, 0, 100, 100);
    };
    const stift = document.createElement('canvas').getContext('2d')!;
    const bei = (type: string, x: number) => {
      uebergangZeichnen(stift, type, 0.5, 100, 100, farbe('#f00'), farbe('#00f'));
      return Array.from(stift.getImageData(x, 50, 1, 1).data);
    };
    // Halfway through, smoothleft must still show the old red at the left and already the new blue
    // at the right. For radial, one place in the middle is enough.
    return [bei('smoothleft', 10), bei('smoothleft', 90), bei('radial', 50)];
  });
  await ohne.beenden();
  expect(farben.slice(0, 2)).toEqual([
    [255, 0, 0, 255],
    [0, 0, 255, 255],
  ]);
  // A precision of −1 allows a deviation of less than 5, so both pictures are mixed about evenly.
  expect(farben[2]![0]).toBeCloseTo(128, -1);
});
