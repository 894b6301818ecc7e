/*
 * Plays one, two and four layers of a generated film in the monitor and compares each run with as
 * many bare video elements in the same window. The film carries its frame numbers in the picture,
 * and functions installed in the page read them back from the pixels, so they must be there before
 * the first measurement. With one layer the jumps are timed too, and with two a clip is dragged. A
 * walk through a long film comes last and shows how the memory grows.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Locator, Page } from 'playwright-core';
import { medienClip } from '../src/lib/clip/bauen.ts';
import { neuesProjekt } from '../src/lib/projekt/neu.ts';
import type { Clip, Medium } from '../src/lib/projekt/typen.ts';
import { medium } from '../tests/schnittplatz.ts';
import { bildnummern, medienordner, NUMMERNBITS } from '../tests/testmedien.ts';
import { type Velmo, velmoStarten } from '../tests/treiber/velmo.ts';

const SEKUNDEN = 30;
const FPS = 30;
/** Each run plays so many milliseconds. */
const DAUER = 8000;
const SPRUENGE = 20;
/** A mouse tells so often where it is, in milliseconds. */
const MAUSTAKT = 8;
/** A long film: an hour in so many clips. */
const LANG = { clips: 2000, sekunden: 3600 };

declare global {
  interface Window {
    /** Number of the frame that a bare video element or the monitor shows. */
    bildnummer: (nackt: boolean) => number;
    /** Waits until everything has drawn its next frame. */
    naechstesBild: () => Promise<unknown>;
    /** Milliseconds that the last jump takes. */
    sprungdauer: Promise<number>;
  }
}

/**
 * Puts the helpers on the page's window, where later `evaluate` calls find them. It runs once for
 * the whole benchmark, so they last only as long as the page isn't loaded anew. The bit count goes
 * in as an argument, since a function sent to the page can't see the variables around it.
 */
function lesenLernen(seite: Page): Promise<void> {
  return seite.evaluate((bits) => {
    // A frame is shrunk to 16 × 9 pixels, which leaves one pixel of the top row for each bit of
    // its number. Reading back so few pixels, from a canvas told to expect it, keeps the
    // measurement itself cheap.
    const stift = Object.assign(document.createElement('canvas'), { width: 16, height: 9 }).getContext('2d', {
      willReadFrequently: true,
    })!;
    // The callback of `requestAnimationFrame` runs before the page is painted. The timeout inside
    // it lets the other callbacks of the same frame finish first.
    window.naechstesBild = () => new Promise((weiter) => requestAnimationFrame(() => setTimeout(weiter)));
    window.bildnummer = (nackt) => {
      const wo = nackt ? 'video[data-nackt]' : '[data-monitorbuehne] canvas';
      stift.drawImage(document.querySelector<HTMLVideoElement | HTMLCanvasElement>(wo)!, 0, 0, 16, 9);
      const { data } = stift.getImageData(0, 0, bits, 1);
      // Each pixel has four bytes, so `4 * bit` is its red value. If only the pixels 0 and 2 are
      // bright, the sum is 1 + 4, which is frame 5.
      return Array.from({ length: bits }, (_, bit) => (data[4 * bit]! > 128 ? 2 ** bit : 0)).reduce(
        (summe, wert) => summe + wert,
      );
    };
  }, NUMMERNBITS);
}

const prozent = (anteil: number) => `${Math.round(100 * anteil)} %`;

/** Share of the frames that don't reach the screen while the monitor plays, and how long one of them stands at most. */
async function monitorverlust(seite: Page): Promise<string> {
  // Compares the different numbers seen with the span they cover. If 10, 11, 13 and 14 were seen,
  // 4 of 5 frames arrived and 20 % were lost. This holds only while playback runs forward without
  // starting over.
  const { da, soll, steht } = await seite.evaluate(async (dauer) => {
    const gesehen = new Set<number>();
    const beginn = performance.now();
    let [neu, steht] = [beginn, 0];
    for (let jetzt = beginn; jetzt < beginn + dauer; jetzt = performance.now()) {
      await window.naechstesBild();
      const bild = window.bildnummer(false);
      // Comes before `neu` is set again, so that the wait which ends with this new frame is
      // counted as well.
      steht = Math.max(steht, performance.now() - neu);
      if (!gesehen.has(bild)) neu = performance.now();
      gesehen.add(bild);
    }
    return { da: gesehen.size, soll: Math.max(...gesehen) - Math.min(...gesehen) + 1, steht };
  }, DAUER);
  return `${prozent(1 - da / soll)} (Stillstand bis ${Math.round(steht)} ms)`;
}

/** The same share for a bare video element. It counts its frames itself; to read them would cost it some. */
async function nacktverlust(seite: Page): Promise<string> {
  // Both counts are differences between two presented frames, so what was shown before doesn't
  // matter. With 8 seconds of media time 240 frames are due at 30 per second; if 228 were
  // presented, 5 % are lost. With several elements only the first, large one is measured.
  const { da, soll } = await seite.evaluate(
    async ([dauer, fps]) => {
      const video = document.querySelector<HTMLVideoElement>('video[data-nackt]')!;
      const gezeigt = () =>
        new Promise<VideoFrameCallbackMetadata>((da) =>
          video.requestVideoFrameCallback((_, angaben) => da(angaben)),
        );
      const vorher = await gezeigt();
      await new Promise((weiter) => setTimeout(weiter, dauer));
      const nachher = await gezeigt();
      return {
        da: nachher.presentedFrames - vorher.presentedFrames,
        soll: Math.round(fps * (nachher.mediaTime - vorher.mediaTime)),
      };
    },
    [DAUER, FPS] as const,
  );
  // Rounding can make the frames due fewer than those presented, which would give a negative loss.
  return prozent(Math.max(0, 1 - da / soll));
}

/** Lays bare video elements over the window, the first one large. */
async function nackteVideos(seite: Page, pfad: string, anzahl: number): Promise<void> {
  await seite.evaluate(
    async ([src, n]) => {
      for (let i = 0; i < n; i++) {
        const video = Object.assign(document.createElement('video'), { src, muted: true, preload: 'auto' });
        video.style.cssText = `position:fixed;z-index:999;left:${100 * i}px;bottom:0;width:${i ? 300 : 800}px`;
        // The mark by which the measurements find these elements and `weg` removes them.
        video.dataset.nackt = '';
        document.body.append(video);
        // The elements load one after the other, and the function returns only when each can play
        // through, so loading doesn't fall into the measurement.
        await new Promise((da) => video.addEventListener('canplaythrough', da));
      }
    },
    [`/datei${pfad}`, anzahl] as const,
  );
}

const weg = (seite: Page) =>
  seite.evaluate(() => {
    for (const video of document.querySelectorAll('video[data-nackt]')) video.remove();
  });

/**
 * Writes a project file and opens it the way a user does, with the answer for the file dialog laid
 * ready before the key is pressed. It needs at least one clip, since the first one tells when the
 * project is there.
 */
async function oeffnen(velmo: Velmo, name: string, film: Medium, clips: Clip[]): Promise<void> {
  const projekt = neuesProjekt(name);
  const [spur] = projekt.tracks;
  // The one track of a new project is copied to `v1` up to `v4`, the names that the clips of this
  // benchmark use as their `trackId`.
  const tracks = Array.from({ length: 4 }, (_, i) => ({ ...spur!, id: `v${i + 1}`, index: i }));
  const datei = join(velmo.ordner, `${name}.velmoproj`);
  writeFileSync(datei, JSON.stringify({ ...projekt, tracks, assets: { film }, clips }));
  velmo.dialog.antworten('oeffnen', [datei]);
  await velmo.seite.keyboard.press('Control+o');
  await velmo.seite.locator(`[data-clip=${clips[0]!.id}]`).waitFor();
  // Once its working copy is there, nothing else computes.
  await velmo.seite.locator('video[src*=px]').first().waitFor({ state: 'attached', timeout: 120_000 });
  await velmo.seite.evaluate(() => window.__velmoStandbild!(0));
}

/** Milliseconds from each jump to the first look at the right frame. */
async function spruenge(seite: Page, nackt: boolean): Promise<number> {
  const leiste = (await seite.locator('[data-tipp="Ziehen zum Spulen"] > *').boundingBox())!;
  const zeiten: number[] = [];
  for (let i = 0; i < SPRUENGE; i++) {
    // Steps of 37 modulo 100 scatter the targets without repeating one in 20 jumps. For i = 1 the
    // share is 0.375 and the target is frame 337 of 900. The added 0.005 keeps the click off the
    // left edge, and the largest possible share, 0.995, still lies within the film.
    const anteil = ((i * 37) % 100) / 100 + 0.005;
    const ziel = Math.floor(anteil * SEKUNDEN * FPS);
    // Ready before the jump: its time begins in the page.
    await seite.evaluate(
      ([n, bild, fps]) => {
        // For the monitor the clock starts with the press of the mouse, caught in the capture
        // phase before the program's own handlers on inner elements. A bare element needs no click
        // and starts at once.
        const sprung = n
          ? Promise.resolve()
          : new Promise((da) => window.addEventListener('pointerdown', da, { once: true, capture: true }));
        // The promise is kept on the window and not returned. `evaluate` would wait for a returned
        // one, and so for a click that comes only afterwards.
        window.sprungdauer = sprung.then(async () => {
          const start = performance.now();
          const video = document.querySelector<HTMLVideoElement>('video[data-nackt]');
          // Aims at the middle of the frame, where rounding can't slip to a neighbour: frame 337
          // becomes 337.5 / 30 = 11.25 seconds. While the monitor is measured there is no bare
          // element, and this is skipped.
          if (video) video.currentTime = (bild + 0.5) / fps;
          // Up to three frames beside the target count as right, since one pixel of the bar can
          // stand for more than one frame.
          while (Math.abs(window.bildnummer(n) - bild) > 3) await window.naechstesBild();
          return performance.now() - start;
        });
      },
      [nackt, ziel, FPS] as const,
    );
    if (!nackt) await seite.mouse.click(leiste.x + anteil * leiste.width, leiste.y + 2);
    zeiten.push(await seite.evaluate(() => window.sprungdauer));
  }
  // The median, here the eleventh of 20 sorted times, so that single slow jumps don't decide the
  // result.
  return zeiten.sort((a, b) => a - b)[SPRUENGE >> 1]!;
}

/** Share of the screen's frames in which the monitor draws a clip's picture anew while the hand moves it about. */
async function ziehanteil(seite: Page, clipId: string): Promise<string> {
  const mitte = async (ort: Locator) => {
    const { x, y, width, height } = (await ort.boundingBox())!;
    return [x + width / 2, y + height / 2] as const;
  };
  const gezeichnet = () => seite.evaluate(() => window.__velmoBilder!.n);
  // The screen's own beat, averaged over 60 frames before the drag begins, so that the drag can't
  // distort it.
  const schirmtakt = await seite.evaluate(async () => {
    const beginn = performance.now();
    for (let i = 0; i < 60; i++) await new Promise(requestAnimationFrame);
    return (performance.now() - beginn) / 60;
  });
  // The clip is clicked in the timeline first; the outline by which it is then dragged is looked
  // up in the picture after that.
  await seite.mouse.click(...(await mitte(seite.locator(`[data-clip=${clipId}]`))));
  const [x, y] = await mitte(seite.getByLabel('Clip im Bild').locator('polygon').first());
  await seite.mouse.move(x, y);
  await seite.mouse.down();
  const vorher = await gezeichnet();
  const beginn = performance.now();
  const bewegungen: Promise<void>[] = [];
  for (let i = 0; performance.now() - beginn < DAUER; i++) {
    // The moves aren't awaited one by one, so the hand keeps its pace even when the page falls
    // behind. The two sines have different periods, which makes the path vary.
    bewegungen.push(seite.mouse.move(x + 50 * Math.sin(i / 20), y - 20 * Math.sin(i / 17)));
    await new Promise((weiter) => setTimeout(weiter, MAUSTAKT));
  }
  // All moves must have arrived before the count is read and the button released.
  await Promise.all(bewegungen);
  // New pictures divided by the screen's frames in the same time. On a screen with 60 frames a
  // second, 8 seconds hold 480 of them, and 360 new pictures give 75 %.
  const anteil = ((await gezeichnet()) - vorher) / ((performance.now() - beginn) / schirmtakt);
  await seite.mouse.up();
  return prozent(anteil);
}

/** Megabytes that the page holds after its rubbish is gone. */
async function speicher(seite: Page): Promise<number> {
  // The collection runs first, so that only what is still reachable counts. The figure is the
  // JavaScript heap, in millions of bytes.
  const sitzung = await seite.context().newCDPSession(seite);
  await sitzung.send('HeapProfiler.collectGarbage');
  const { usedSize } = await sitzung.send('Runtime.getHeapUsage');
  await sitzung.detach();
  return usedSize / 1e6;
}

/** Walks along the cuts of a long film and gives the page's memory after the first hundred and after all. */
async function wandern(velmo: Velmo, film: Medium): Promise<string> {
  // 3600 seconds for 2000 clips make 1.8 seconds each, laid end to end.
  const laenge = LANG.sekunden / LANG.clips;
  const clips = Array.from({ length: LANG.clips }, (_, i) => {
    // The clips begin at 0, 7, 14 and 21 seconds in turn, so every cut jumps within the film. The
    // modulo leaves two seconds at its end, more than the 1.8 a clip needs.
    const von = (i * 7) % (SEKUNDEN - 2);
    const clip = medienClip({ film }, film, { trackId: 'v1', start: i * laenge });
    return { ...clip, id: `c${i}`, in: von, out: von + laenge };
  });
  await oeffnen(velmo, 'Lang', film, clips);
  const staende: number[] = [];
  for (let i = 1; i <= LANG.clips; i++) {
    await velmo.seite.keyboard.press('ArrowDown');
    if (i === 100 || i === LANG.clips) staende.push(await speicher(velmo.seite));
  }
  const videos = await velmo.seite.locator('video').count();
  return `${staende.map((mb) => `${mb.toFixed(0)} MB`).join(' → ')}, ${videos} Videos offen`;
}

/** How well the monitor plays and jumps beside bare video elements in the same window. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const medien = medienordner();
  const bild = `testsrc2=s=1920x1080:r=${FPS}:d=${SEKUNDEN},${bildnummern}`;
  // A key frame comes at least once a second, so a jump has to decode 30 frames at most.
  const kodierung = ['-c:v', 'libx264', '-preset', 'veryfast', '-pix_fmt', 'yuv420p', '-g', String(FPS)];
  const path = medien.machen('film.mp4', '-f', 'lavfi', '-i', bild, ...kodierung);
  const film = medium('film', 'video', { path, duration: SEKUNDEN, fps: FPS, hasAudio: false });
  const velmo = await velmoStarten();
  const { seite } = velmo;
  const werte: { name: string; wert: string }[] = [];
  try {
    await lesenLernen(seite);
    for (const lagen of [1, 2, 4]) {
      // The lowest layer fills the picture, since spreading the 0 from `i &&` adds nothing. The
      // others shrink to 0.3 and sit side by side at -0.1, 0.1 and 0.3, so that they don't hide
      // it.
      const clips = Array.from({ length: lagen }, (_, i) => ({
        ...medienClip({ film }, film, { trackId: `v${i + 1}`, start: 0 }),
        id: `lage${lagen}${i}`,
        ...(i && { scale: 0.3, posX: -0.3 + 0.2 * i, posY: 0.3 }),
      }));
      await oeffnen(velmo, `Lagen ${lagen}`, film, clips);
      await seite.keyboard.press('Space');
      const monitor = await monitorverlust(seite);
      await seite.keyboard.press('Space');
      if (lagen === 1) {
        // The monitor jumps before a bare element exists; the jump code would otherwise set that
        // one as well.
        const imMonitor = await spruenge(seite, false);
        await nackteVideos(seite, path, 1);
        const nackt = await spruenge(seite, true);
        await weg(seite);
        const faktor = (imMonitor / nackt).toFixed(2);
        werte.push({ name: 'Sprung zum richtigen Bild, Vielfaches eines Videoelements', wert: faktor });
      }
      if (lagen === 2)
        werte.push({
          name: 'Bildschirmtakte mit neuem Bild, wenn die Hand eines von zwei Videos zieht',
          wert: await ziehanteil(seite, clips[1]!.id),
        });
      // Added only after the monitor has stopped, so the two never play at the same time.
      await nackteVideos(seite, path, lagen);
      await seite.evaluate(() =>
        document.querySelectorAll<HTMLVideoElement>('video[data-nackt]').forEach((v) => void v.play()),
      );
      const nackt = await nacktverlust(seite);
      await weg(seite);
      werte.push({
        name: `Verlorene Bilder, ${lagen} × 1080p30, und bei bloßen Videoelementen`,
        wert: `${monitor}, ${nackt}`,
      });
    }
    werte.push({ name: `Speicher nach 100 und ${LANG.clips} Schnitten`, wert: await wandern(velmo, film) });
    return werte;
  } finally {
    // The program ends before the folder is removed, since it may still be using files in it.
    await velmo.beenden();
    medien.aufraeumen();
  }
}
