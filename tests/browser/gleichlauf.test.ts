import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import { medium } from '../schnittplatz.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

/** A film that flashes and beeps at every full second. */
function blitzfilm(): string {
  const bild = `color=s=320x180:r=30:d=20,drawbox=c=white:t=fill:enable='lt(mod(t,1),0.1)'`;
  const ton = `aevalsrc='0.8*sin(6283*t)*lt(mod(t,1),0.1)':s=48000:d=20`;
  return medien.machen(
    'blitz.mp4',
    '-f',
    'lavfi',
    '-i',
    bild,
    '-f',
    'lavfi',
    '-i',
    ton,
    '-pix_fmt',
    'yuv420p',
  );
}

/**
 * Middle distance in milliseconds from each flash to its beep, over some seconds. The picture is read from the
 * element that `wo` finds, the sound from all videos of the page.
 */
function abstand(wo: string, sekunden: number): Promise<number> {
  return velmo.seite.evaluate(
    async ([bildquelle, dauer]) => {
      const ton = new AudioContext();
      await ton.resume();
      const messer = Object.assign(ton.createAnalyser(), { fftSize: 256 });
      const welle = new Float32Array(256);
      const gehoert = new Set<HTMLVideoElement>();
      const stift = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })!;
      const quelle = document.querySelector<HTMLVideoElement | HTMLCanvasElement>(bildquelle)!;
      const an = { blitz: [] as number[], ton: [] as number[] };
      const vorher = { blitz: false, ton: false };
      const merken = (was: 'blitz' | 'ton', jetzt: boolean) => {
        if (jetzt && !vorher[was]) an[was].push(performance.now());
        vorher[was] = jetzt;
      };
      const hoeren = setInterval(() => {
        for (const video of document.querySelectorAll('video')) {
          if (gehoert.has(video) || video.readyState < 3) continue;
          gehoert.add(video);
          const strom = (video as unknown as { captureStream(): MediaStream }).captureStream();
          if (strom.getAudioTracks().length) ton.createMediaStreamSource(strom).connect(messer);
        }
        messer.getFloatTimeDomainData(welle);
        merken(
          'ton',
          welle.some((wert) => Math.abs(wert) > 0.2),
        );
      }, 4);
      for (const ende = performance.now() + 1000 * dauer; performance.now() < ende; ) {
        await new Promise(requestAnimationFrame);
        stift.drawImage(quelle, 0, 0, 1, 1);
        merken('blitz', stift.getImageData(0, 0, 1, 1).data[0]! > 128);
      }
      clearInterval(hoeren);
      await ton.close();
      const abstaende = an.blitz.map((blitz) =>
        an.ton.map((piep) => piep - blitz).reduce((a, b) => (Math.abs(b) < Math.abs(a) ? b : a), 1e6),
      );
      return abstaende.sort((a, b) => a - b)[abstaende.length >> 1]!;
    },
    [wo, sekunden] as const,
  );
}

test('the sound stays with the picture over cuts, as in a bare video element', async () => {
  const { seite, ordner, dialog } = velmo;
  const path = blitzfilm();
  await seite.evaluate(async (src) => {
    const video = Object.assign(document.createElement('video'), { src, id: 'nackt' });
    document.body.append(video);
    await video.play();
  }, `/datei${path}`);
  const nackt = await abstand('#nackt', 6);
  await seite.evaluate(() => document.getElementById('nackt')!.remove());

  const film = medium('film', 'video', { path, duration: 20, fps: 30, width: 320, height: 180 });
  const clips = [0.5, 9.5, 4.5, 12.5, 1.5].map((von, i) => ({
    ...medienClip({ film }, film, { trackId: 'v1', start: 2 * i }),
    id: `c${i}`,
    in: von,
    out: von + 2,
  }));
  const datei = join(ordner, 'Blitz.velmoproj');
  writeFileSync(datei, JSON.stringify({ ...neuesProjekt('Blitz'), assets: { film }, clips }));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  await seite.locator('[data-clip=c0]').waitFor();
  await seite.evaluate(() => window.__velmoStandbild!(0));
  await seite.keyboard.press('Space');
  expect(Math.abs((await abstand('[data-monitorbuehne] canvas', 9)) - nackt)).toBeLessThan(40);
});
