/*
 * Measures the cost of colours and effects on two levels. `reglerzeiten` loads the drawing module
 * alone into a page and times one redraw after each new saturation; `bildrate` plays the cases of
 * FAELLE in the full editor and counts pictures. The redraws come first, while the editor has not
 * been started and takes no time from them. Both parts add their rows to one list, and the finally
 * blocks end what each part began.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { medienClip } from '../src/lib/clip/bauen.ts';
import { vfxGliedNeu } from '../src/lib/effekte/vfxkette.ts';
import { neuesProjekt } from '../src/lib/projekt/neu.ts';
import type { Clip } from '../src/lib/projekt/typen.ts';
import { medium } from '../tests/schnittplatz.ts';
import { medienordner } from '../tests/testmedien.ts';
import { type Velmo, velmoStarten } from '../tests/treiber/velmo.ts';
import { zeichenseite } from '../tests/treiber/zeichenseite.ts';

const SEKUNDEN = 20;
/** Each clip plays so many milliseconds. */
const DAUER = 6000;
const GRADE = { look: 'teal_orange', gamma: { m: 0.1 }, sat: 1.2 };
/**
 * `reglerzeiten` takes the entries at 1 and 2 by position and relies on their `grade`, so the
 * order matters.
 */
const FAELLE: [name: string, felder: Partial<Clip>][] = [
  ['ohne alles', {}],
  ['mit Grading', { grade: GRADE }],
  ['mit Fenster', { grade: { ...GRADE, fenster: { an: true } } }],
  [
    'mit Grading und zwei Effekten',
    { grade: GRADE, vfx: ['vignette', 'weich'].map((art) => vfxGliedNeu(art, art)) },
  ],
];

/** Frames that the monitor draws each second while a clip plays. */
async function bildrate(
  { seite, dialog, ordner }: Velmo,
  path: string,
  felder: Partial<Clip>,
): Promise<number> {
  const film = medium('film', 'video', { path, duration: SEKUNDEN, fps: 30, hasAudio: false });
  // `id` comes last, so the selector `data-clip=clip` below holds whatever the fields bring.
  const clip = { ...medienClip({ film }, film, { trackId: 'v1', start: 0 }), ...felder, id: 'clip' };
  const datei = join(ordner, 'farben.velmoproj');
  writeFileSync(datei, JSON.stringify({ ...neuesProjekt('Farben'), assets: { film }, clips: [clip] }));
  dialog.antworten('oeffnen', [datei]);
  await seite.keyboard.press('Control+o');
  await seite.locator('[data-clip=clip]').waitFor();
  // `attached` is enough, as the element need not be visible.
  await seite.locator('video[src*=px]').first().waitFor({ state: 'attached', timeout: 120_000 });
  await seite.evaluate(() => window.__velmoStandbild!(0));
  await seite.keyboard.press('Space');
  const bilder = await seite.evaluate(async (dauer) => {
    // Only the difference counts, as the counter may already hold earlier pictures.
    const vorher = window.__velmoBilder!.n;
    await new Promise((fertig) => setTimeout(fertig, dauer));
    return window.__velmoBilder!.n - vorher;
  }, DAUER);
  await seite.keyboard.press('Space');
  // 180 pictures in 6000 ms give 30 a second.
  return (1000 * bilder) / DAUER;
}

/** Milliseconds from a slider's new value until the picture of a monitor 1040 pixels wide is finished. */
async function reglerzeiten(): Promise<{ name: string; wert: string }[]> {
  const seite = await zeichenseite();
  try {
    const modul = await seite.modul<typeof import('../src/zeichnen/clip/film.ts')>('zeichnen/clip/film.ts');
    const werte = [];
    for (const [name, { grade }] of FAELLE.slice(1, 3)) {
      const ms = await modul.evaluate(
        ({ filmZeichnen }, { projekt, grade }) => {
          const stift = (b: number, h: number) =>
            Object.assign(document.createElement('canvas'), { width: b, height: h }).getContext('2d')!;
          const bild = stift(1920, 1080);
          bild.fillStyle = 'orange';
          bild.fillRect(0, 0, 1920, 700);
          const monitor = stift(1040, 585);
          // From here on the film's coordinates fit the canvas: 1920 × 1080 becomes 1040 × 585.
          monitor.scale(1040 / 1920, 1040 / 1920);
          const masse = { b: 1920, h: 1080 };
          const zeiten = Array.from({ length: 15 }, (_, i) => {
            const start = performance.now();
            // A new clip with another saturation each time, from 0 to 0.7, so no redraw repeats
            // the one before.
            const clips = [{ ...projekt.clips[0]!, grade: { ...grade, sat: i / 20 } }];
            filmZeichnen(monitor, { ...projekt, clips }, 0, {
              // Each request for a picture gets the same canvas, so no decoding of a video enters
              // the time.
              bild: () => ({ quelle: bild.canvas, masse }),
              arbeitsmass: 2160,
            });
            // Only what is read is finished.
            monitor.getImageData(0, 0, 1, 1);
            return performance.now() - start;
          });
          // Index 7 is the middle of 15 sorted times; a single slow first run does not decide it.
          return zeiten.sort((a, b) => a - b)[7]!;
        },
        { projekt: probeprojekt(), grade: grade! },
      );
      werte.push({ name: `Vom Regler bis zum Bild, ${name}`, wert: `${ms.toFixed(0)} ms` });
    }
    return werte;
  } finally {
    await seite.beenden();
  }
}

/**
 * The film needs no path here, since its picture comes from the callback in `reglerzeiten`, which
 * also gives the clip its grade.
 */
function probeprojekt() {
  const film = medium('film', 'video', { duration: SEKUNDEN });
  const clip = medienClip({ film }, film, { trackId: 'v1', start: 0 });
  return { ...neuesProjekt('Farben'), assets: { film }, clips: [clip] };
}

/** How many frames the monitor draws with colours and effects, and how soon it shows what a slider does. */
export async function messen(): Promise<{ name: string; wert: string }[]> {
  const werte = await reglerzeiten();
  const medien = medienordner();
  const velmo = await velmoStarten();
  try {
    const bild = ['-f', 'lavfi', '-i', `testsrc2=s=1920x1080:r=30:d=${SEKUNDEN}`];
    const path = medien.machen(
      'film.mp4',
      ...bild,
      ...['-c:v', 'libx264', '-preset', 'veryfast', '-pix_fmt', 'yuv420p'],
    );
    for (const [name, felder] of FAELLE) {
      const rate = await bildrate(velmo, path, felder);
      werte.push({ name: `Bilder je Sekunde, 1080p30 ${name}`, wert: rate.toFixed(1) });
    }
    return werte;
  } finally {
    await velmo.beenden();
    medien.aufraeumen();
  }
}
