import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../../src/lib/projekt/neu.ts';
import { medium } from '../schnittplatz.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';

const medien = medienFuerDatei();
const velmo = await velmoFuerDatei();

/** Seconds from one flash to the next. */
const TAKT = 0.5;

/** A film that flashes and beeps. */
function blitzfilm(): string {
  const an = `lt(mod(t,${TAKT}),0.1)`;
  const bild = `color=s=320x180:r=30:d=20,drawbox=c=white:t=fill:enable='${an}'`;
  const ton = `aevalsrc='0.8*sin(6283*t)*${an}':s=48000:d=20`;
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
 * Milliseconds from each flash to its beep over some seconds, and when in the film it came. The picture is read from the
 * element that `wo` finds, the sound from all videos of the page.
 */
function abstaende(wo: string, sekunden: number): Promise<{ film: number; ms: number }[]> {
  return velmo.seite.evaluate(
    async ([bildquelle, dauer]) => {
      const ton = new AudioContext();
      await ton.resume();
      const messer = Object.assign(ton.createAnalyser(), { fftSize: 16384 });
      const welle = new Float32Array(messer.fftSize);
      const gehoert = new Set<HTMLVideoElement>();
      const stift = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })!;
      const quelle = document.querySelector<HTMLVideoElement | HTMLCanvasElement>(bildquelle)!;
      const blitze: { von: number; bis: number; film: number }[] = [];
      const toene: number[] = [];
      const hoeren = () => {
        for (const video of document.querySelectorAll('video')) {
          if (gehoert.has(video)) continue;
          gehoert.add(video);
          // A captured stream would come through a queue, whose length changes by a tenth of a second.
          ton.createMediaElementSource(video).connect(messer);
        }
        messer.getFloatTimeDomainData(welle);
        const jetzt = performance.now();
        let still = 0;
        welle.forEach((wert, i) => {
          if (Math.abs(wert) < 0.2) still++;
          else {
            if (still > 2000) toene.push(jetzt - (1000 * (welle.length - i)) / ton.sampleRate);
            still = 0;
          }
        });
      };
      hoeren();
      const wecker = setInterval(hoeren, 100);
      let gelesen = { um: performance.now(), hell: false };
      for (const ende = performance.now() + 1000 * dauer; performance.now() < ende; ) {
        await new Promise(requestAnimationFrame);
        stift.drawImage(quelle, 0, 0, 1, 1);
        const jetzt = { um: performance.now(), hell: stift.getImageData(0, 0, 1, 1).data[0]! > 128 };
        // Nobody can tell when a flash began between two looks, and a busy page looks seldom.
        if (jetzt.hell && !gelesen.hell)
          blitze.push({ von: gelesen.um, bis: jetzt.um, film: window.__velmoBilder?.film ?? 0 });
        gelesen = jetzt;
      }
      clearInterval(wecker);
      await ton.close();
      return blitze.map(({ von, bis, film }) => ({
        film,
        ms: toene
          .map((piep) => piep - Math.min(bis, Math.max(von, piep)))
          .reduce((a, b) => (Math.abs(b) < Math.abs(a) ? b : a), 1e6),
      }));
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
  const bloss = (await abstaende('#nackt', 6)).map(({ ms }) => ms).sort((a, b) => a - b);
  const nackt = bloss[bloss.length >> 1]!;
  await seite.evaluate(() => document.getElementById('nackt')!.remove());

  const film = medium('film', 'video', { path, duration: 20, fps: 30, width: 320, height: 180 });
  const clips = [0.25, 9.25, 4.25, 12.25, 1.25].map((von, i) => ({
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
  const messung = abstaende('[data-monitorbuehne] canvas', 11);
  await seite.keyboard.press('Space');
  const gespielt = await messung;
  for (const { id, start } of clips) {
    // A busy machine draws some of the flashes late, but a sound that is off is off for its whole clip.
    const ihre = gespielt.filter(({ film }) => film >= start && film < start + 2);
    const versatz = Math.min(...ihre.map(({ ms }) => Math.abs(ms - nackt)));
    expect([id, versatz]).toEqual([id, expect.toSatisfy((ms: number) => ms < 40)]);
  }
});
