import { expect, test } from 'vitest';
import { medienClip } from '../../src/lib/clip/bauen.ts';
import { medium } from '../schnittplatz.ts';
import { medienFuerDatei, velmoFuerDatei } from '../treiber/fuerdatei.ts';
import { projektOeffnen } from '../treiber/projekt.ts';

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

/** A flash that the monitor has shown. */
interface Blitz {
  /** Where in the film it came. */
  film: number;
  /** Milliseconds from the reading of its picture until it could be seen. */
  verzug: number;
  /** Milliseconds between it and its beep, as far as they weren't at once. */
  abstand: number;
}

/** The flashes of some seconds. Their sound is read from all videos of the page. */
function blitzeSehen(sekunden: number): Promise<Blitz[]> {
  return velmo.seite.evaluate(async (dauer) => {
    const ton = new AudioContext();
    await ton.resume();
    const messer = Object.assign(ton.createAnalyser(), { fftSize: 16384 });
    const welle = new Float32Array(messer.fftSize);
    const gehoert = new Set<HTMLVideoElement>();
    const stift = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })!;
    const monitor = document.querySelector<HTMLCanvasElement>('[data-monitorbuehne] canvas')!;
    const blitze: { von: number; um: number; bis: number; film: number }[] = [];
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
    let davor = { um: performance.now(), hell: false };
    for (const ende = performance.now() + 1000 * dauer; performance.now() < ende; ) {
      await new Promise(requestAnimationFrame);
      stift.drawImage(monitor, 0, 0, 1, 1);
      const { zeiten, film } = window.__velmoBilder!;
      const bild = { um: zeiten.at(-1)!, hell: stift.getImageData(0, 0, 1, 1).data[0]! > 128 };
      // A busy machine draws seldom, and a while after it has read the picture: the flash came some time in between.
      if (bild.hell && !davor.hell) blitze.push({ von: davor.um, um: bild.um, bis: performance.now(), film });
      davor = bild;
    }
    clearInterval(wecker);
    await ton.close();
    return blitze.map(({ von, um, bis, film }) => ({
      film,
      verzug: bis - um,
      abstand: Math.min(...toene.map((piep) => Math.max(von - piep, piep - bis, 0))),
    }));
  }, sekunden);
}

test('the sound stays with the picture over cuts', async () => {
  const { seite } = velmo;
  const path = blitzfilm();
  const film = medium('film', 'video', { path, duration: 20, fps: 30, width: 320, height: 180 });
  const clips = [0.25, 9.25, 4.25, 12.25, 1.25].map((von, i) => ({
    ...medienClip({ film }, film, { trackId: 'v1', start: 2 * i }),
    id: `c${i}`,
    in: von,
    out: von + 2,
  }));
  await projektOeffnen(velmo, 'Blitz', { assets: { film }, clips });
  await seite.evaluate(() => window.__velmoStandbild!(0));
  const messung = blitzeSehen(11);
  await seite.keyboard.press('Space');
  const gesehen = await messung;
  // A busy machine is late with some flashes and misses others, but what is the program's own fault lasts.
  expect(gesehen.length).toBeGreaterThan(8);
  expect(Math.min(...gesehen.map(({ verzug }) => verzug))).toBeLessThan(100);
  const stoerend = clips.filter(({ start }) => {
    const seine = gesehen.filter(({ film }) => film >= start && film < start + 2);
    return seine.length > 0 && seine.every(({ abstand }) => abstand > 40);
  });
  expect(stoerend).toEqual([]);
});
