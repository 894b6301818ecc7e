import { execFileSync } from 'node:child_process';
import type { JSHandle } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { schritteCss, schritteFfmpeg } from '../../src/lib/effekte/filterschritte.ts';
import { clipSchritte, effektListe } from '../../src/lib/effekte/looks.ts';
import { schichtenFfmpeg, schichtwerte } from '../../src/lib/effekte/schichtwerte.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** Looks and colour sliders as the monitor draws them, beside the frames of the installed FFmpeg. */
const B = 320;
const H = 180;
const GRUND = { pixel: 1, deckend: true };

const ersterFrame = (...graph: string[]) =>
  execFileSync('ffmpeg', [
    '-v',
    'error',
    '-f',
    'lavfi',
    '-i',
    graph.join(),
    '-frames:v',
    '1',
    '-f',
    'rawvideo',
    '-',
  ]);
const bildAus = (...filter: string[]) =>
  ersterFrame(`testsrc2=s=${B}x${H},format=gbrap`, ...filter, 'format=gbrp,format=rgba');

let zeichnung: Zeichenseite;
let bild: JSHandle<OffscreenCanvas>;
beforeAll(async () => {
  zeichnung = await zeichenseite();
  bild = await inDieSeite(bildAus());
});

const inDieSeite = (pixel: Buffer) =>
  zeichnung.seite.evaluateHandle(
    ({ daten, breite }) => {
      const bytes = Uint8ClampedArray.from(atob(daten), (zeichen) => zeichen.charCodeAt(0));
      const flaeche = new OffscreenCanvas(breite, bytes.length / breite / 4);
      flaeche.getContext('2d')!.putImageData(new ImageData(bytes, breite), 0, 0);
      return flaeche;
    },
    { daten: pixel.toString('base64'), breite: B },
  );
afterAll(() => zeichnung?.beenden());

/** A picture over black as a canvas draws it through a filter. */
const gezeichnet = async (filter: string, quelle = bild) =>
  Buffer.from(
    await quelle.evaluate((quelle, filter) => {
      const leinwand = document.createElement('canvas');
      Object.assign(leinwand, { width: quelle.width, height: quelle.height });
      const stift = leinwand.getContext('2d', { alpha: false })!;
      stift.filter = filter;
      stift.drawImage(quelle, 0, 0);
      const { data } = stift.getImageData(0, 0, quelle.width, quelle.height);
      return Array.from(data, (wert) => String.fromCharCode(wert)).join('');
    }, filter),
    'latin1',
  );

const abweichung = (a: Uint8Array, b: Uint8Array) =>
  a.reduce((summe, wert, i) => summe + Math.abs(wert - b[i]!), 0) / a.length;

type Look = Pick<Clip, 'farbe' | 'effekte' | 'effektStaerke'>;

const looks = effektListe
  .filter(({ schritte }) => schritte)
  .flatMap(({ id, name }) =>
    [0.5, 1.5].map((s): [string, Look] => [`${name} ${s}`, { effekte: [id], effektStaerke: { [id]: s } }]),
  );
const regler: [string, Look][] = [
  { helligkeit: 0.3 },
  { helligkeit: -0.3, kontrast: 1.6 },
  { saettigung: 3 },
  { waerme: 60 },
  { waerme: -60 },
  { tiefen: 0.6, lichter: -0.4 },
  { tiefen: -0.5, tint: 70 },
  { weich: 0.5 },
  { schaerfe: 1 },
].map((farbe) => [JSON.stringify(farbe), { farbe }]);

test.each([...looks, ...regler])('%s', async (_, look) => {
  const schritte = clipSchritte(look);
  const monitor = await gezeichnet(schritteCss(schritte, GRUND) || 'none');
  const film = bildAus(...schritteFfmpeg(schritte, GRUND));
  // Without a graphics card the browser only comes near the bell curve of a blur, and leaves narrow ones out.
  const unscharf = schritte.some(([art]) => art === 'blur' || art === 'sharpen');
  expect(abweichung(monitor, film)).toBeLessThan(unscharf ? 1.5 : 0.4);
});

test('a cut-out picture is blurred with its outline', async () => {
  const schritte = clipSchritte({ effekte: ['weich'], effektStaerke: { weich: 1.5 } });
  const grund = { pixel: 1, deckend: false };
  const ring = "geq=r='r(X,Y)':g='g(X,Y)':b='b(X,Y)':a='255*between(hypot(X-160,Y-90),20,70)'";
  const quelle = await inDieSeite(ersterFrame(`testsrc2=s=${B}x${H},format=gbrap,${ring},format=rgba`));
  const film = bildAus(ring, ...schritteFfmpeg(schritte, grund), 'premultiply=inplace=1');
  expect(abweichung(await gezeichnet(schritteCss(schritte, grund), quelle), film)).toBeLessThan(1.5);
});

/** The picture under the layers of a look, as RGBA bytes. */
async function mitSchichten(look: Look, flaeche: JSHandle<OffscreenCanvas>) {
  const maler = await zeichnung.modul<typeof import('../../src/zeichnen/clip/ueberlagerungen.ts')>(
    'zeichnen/clip/ueberlagerungen.ts',
  );
  const bytes = await maler.evaluate(
    ({ ueberlagerungenZeichnen }, { quelle, werte }) => {
      const { width: b, height: h } = quelle;
      const stift = new OffscreenCanvas(b, h).getContext('2d')!;
      stift.drawImage(quelle, 0, 0);
      stift.translate(b / 2, h / 2);
      ueberlagerungenZeichnen(stift, werte, { b, h });
      return Array.from(stift.getImageData(0, 0, b, h).data, (wert) => String.fromCharCode(wert)).join('');
    },
    { quelle: flaeche, werte: schichtwerte(look) },
  );
  return Buffer.from(bytes, 'latin1');
}

const alsFilter = (look: Look) => {
  let nummer = 0;
  return schichtenFfmpeg(schichtwerte(look), 1, () => `s${nummer++}`);
};

test.each<[string, Look]>([
  ['vignette', { farbe: { vignette: 0.8 } }],
  ['scan lines', { effekte: ['vhs'] }],
  ['vignette and scan lines', { effekte: ['vignette', 'vhs'], effektStaerke: { vhs: 1.5 } }],
])('%s', async (_, look) => {
  const monitor = await mitSchichten(look, bild);
  expect(abweichung(monitor, bildAus())).toBeGreaterThan(2);
  expect(abweichung(monitor, bildAus(...alsFilter(look)))).toBeLessThan(0.5);
});

test('film grain is as strong, though each frame has its own', async () => {
  const look = { effekte: ['koernung'], effektStaerke: { koernung: 1.5 } };
  const grau = await zeichnung.seite.evaluateHandle(() => {
    const stift = new OffscreenCanvas(320, 180).getContext('2d')!;
    stift.fillStyle = 'rgb(128 128 128)';
    stift.fillRect(0, 0, 320, 180);
    return stift.canvas;
  });
  const film = ersterFrame(
    `color=gray:s=${B}x${H},format=gbrap`,
    ...alsFilter(look),
    'format=gbrp,format=rgba',
  );
  const [imMonitor, imFilm] = [await mitSchichten(look, grau), film].map((bytes) =>
    abweichung(
      bytes.filter((_, i) => i % 4 === 0),
      Buffer.alloc(B * H, 128),
    ),
  );
  expect(imMonitor).toBeGreaterThan(4);
  expect(imMonitor! / imFilm!).toBeGreaterThan(0.8);
  expect(imMonitor! / imFilm!).toBeLessThan(1.25);
});
