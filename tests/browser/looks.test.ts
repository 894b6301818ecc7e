import { execFileSync } from 'node:child_process';
import type { JSHandle } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { schritteFfmpeg, schritteLeinwand } from '../../src/lib/effekte/filterschritte.ts';
import { clipSchritte, effektListe } from '../../src/lib/effekte/looks.ts';
import type { Clip } from '../../src/lib/projekt/typen.ts';
import { type Zeichenseite, zeichenseite } from '../treiber/zeichenseite.ts';

/** Looks and colour sliders as the monitor draws them, beside the frames of the installed FFmpeg. */
const B = 320;
const H = 180;

const bildAus = (...filter: string[]) => {
  const graph = [`testsrc2=s=${B}x${H}`, 'format=gbrap', ...filter, 'format=gbrp,format=rgba'].join();
  const argumente = ['-v', 'error', '-f', 'lavfi', '-i', graph, '-frames:v', '1', '-f', 'rawvideo', '-'];
  return execFileSync('ffmpeg', argumente);
};

let zeichnung: Zeichenseite;
let bild: JSHandle<OffscreenCanvas>;
beforeAll(async () => {
  zeichnung = await zeichenseite();
  bild = await zeichnung.seite.evaluateHandle(
    ({ daten, breite }) => {
      const bytes = Uint8ClampedArray.from(atob(daten), (zeichen) => zeichen.charCodeAt(0));
      const flaeche = new OffscreenCanvas(breite, bytes.length / breite / 4);
      flaeche.getContext('2d')!.putImageData(new ImageData(bytes, breite), 0, 0);
      return flaeche;
    },
    { daten: bildAus().toString('base64'), breite: B },
  );
});
afterAll(() => zeichnung?.beenden());

const gezeichnet = async (filter: string) => {
  const bytes = await bild.evaluate((quelle, filter) => {
    const leinwand = document.createElement('canvas');
    Object.assign(leinwand, { width: quelle.width, height: quelle.height });
    const stift = leinwand.getContext('2d')!;
    stift.filter = filter;
    stift.drawImage(quelle, 0, 0);
    const { data } = stift.getImageData(0, 0, quelle.width, quelle.height);
    return Array.from(data, (wert) => String.fromCharCode(wert)).join('');
  }, filter);
  return Buffer.from(bytes, 'latin1');
};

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
  const monitor = await gezeichnet(schritteLeinwand(schritte));
  const film = bildAus(...schritteFfmpeg(schritte));
  const abweichung = monitor.reduce((summe, wert, i) => summe + Math.abs(wert - film[i]!), 0) / film.length;
  // Without a graphics card the browser only comes near the bell curve of a blur, and leaves narrow ones out.
  const unscharf = schritte.some(([art]) => art === 'blur' || art === 'sharpen');
  expect(abweichung).toBeLessThan(unscharf ? 1.5 : 0.4);
});
