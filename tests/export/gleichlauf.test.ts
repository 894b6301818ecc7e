import { execFileSync } from 'node:child_process';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { neuerClip } from '../../src/lib/clip/bauen.ts';
import type { Clip, Medium } from '../../src/lib/projekt/typen.ts';
import { clipEnde } from '../../src/lib/tempo/dauer.ts';
import { quelleZuClipZeit } from '../../src/lib/tempo/zeiten.ts';
import { exportiert, medienAus } from '../exportprobe.ts';
import { medienordner } from '../testmedien.ts';

/** Sound and picture of a film belong together, and both to the timeline, however often it was cut. */
const CLIPS = 60;
const FPS = 30;
/** A frame shows what began since the one before it; time stamps of cameras tremble by a little more. */
const FRAME = 1.2 / FPS;

const medien = medienordner();
afterAll(() => medien.aufraeumen());

let assets: Record<string, Medium> = {};
beforeAll(async () => {
  /** With each whole second a flash and a beep, both a tenth of a second long. */
  const blitz = (name: string, fps: number, ...kodierung: string[]) =>
    medien.machen(
      name,
      ...[
        '-f',
        'lavfi',
        '-i',
        `color=s=64x36:r=${fps}:d=12,geq=lum='16+219*lt(mod(T+0.0001,1),0.1)':cb=128:cr=128`,
      ],
      ...['-f', 'lavfi', '-i', "aevalsrc='0.5*sin(2*PI*1000*t)*lt(mod(t,1),0.1)':s=44100:d=12"],
      ...['-pix_fmt', 'yuv420p', ...kodierung],
    );
  const dateien = {
    handy: blitz('handy.mp4', 30, '-g', '60'),
    kamera: blitz('kamera.ts', 25, '-g', '25'),
    schnell: blitz('schnell.mkv', 50, '-c:a', 'pcm_s16le'),
  };
  assets = await medienAus(dateien);
});

/** Even numbers from 0 to 1 that look like chance, the same in every run. */
const zufall = (i: number) => (i * 0.754877666) % 1;

/** Clips of any length with gaps between them; each shows one whole second of its file. */
function schnitt(): { clips: Clip[]; zeiten: number[] } {
  const clips: Clip[] = [];
  const zeiten: number[] = [];
  for (let i = 0; i < CLIPS; i++) {
    const sekunde = 1 + (i % 10);
    const davor = clips.at(-1);
    const clip = neuerClip({
      ...{ type: 'media', trackId: 'v1', label: '', color: '' },
      assetId: Object.keys(assets)[i % 3]!,
      start: (davor ? clipEnde(davor) : 0) + (i % 4 ? 0 : 0.3 * zufall(3 * i)),
      in: sekunde - 0.1 - 0.6 * zufall(i),
      out: sekunde + 0.15 + 0.6 * zufall(2 * i),
      speed: [1, 1, 1, 0.8, 1.25][i % 5]!,
    });
    clips.push(clip);
    zeiten.push(clip.start + quelleZuClipZeit(clip, sekunde));
  }
  return { clips, zeiten };
}

const lesen = (datei: string, ...wie: string[]) =>
  execFileSync('ffmpeg', ['-v', 'error', '-i', datei, ...wie, '-'], { maxBuffer: 2 ** 28 });

/** When the file shows each of its frames. */
function zeitenIn(datei: string): number[] {
  const felder = ['-select_streams', 'v', '-show_entries', 'packet=pts_time', '-of', 'csv=p=0'];
  const zeilen = execFileSync('ffprobe', ['-v', 'error', ...felder, datei])
    .toString()
    .trim()
    .split('\n');
  return zeilen.map(Number.parseFloat).sort((a, b) => a - b);
}

/** Where something begins that wasn't there before, in steps. */
const anfaenge = (da: readonly boolean[], ruhe: number) =>
  da.flatMap((ja, i) => (ja && !da.slice(Math.max(0, i - ruhe), i).includes(true) ? [i] : []));

test('after sixty cuts every flash comes with its beep, and both at their place', async () => {
  const { clips, zeiten } = schnitt();
  const path = await exportiert({
    ...{ assets, clips },
    output: { path: medien.pfad('film.mp4'), preset: 'medium', width: 64, height: 36, fps: FPS },
  });

  const bilder = lesen(path, '-vf', 'scale=1:1,format=gray', '-f', 'rawvideo');
  const bildzeiten = zeitenIn(path);
  expect(bildzeiten.findIndex((zeit, frame) => Math.abs(zeit - frame / FPS) > 0.0005)).toBe(-1);
  const blitze = anfaenge(
    Array.from(bilder, (grau) => grau > 100),
    3,
  ).map((frame) => bildzeiten[frame]!);
  const ton = lesen(path, '-ac', '1', '-ar', '8000', '-f', 's16le');
  const laut = Array.from({ length: ton.length / 16 }, (_, ms) =>
    Array.from({ length: 8 }, (_, i) => Math.abs(ton.readInt16LE(16 * ms + 2 * i))).some(
      (wert) => wert > 4000,
    ),
  );
  const pieptoene = anfaenge(laut, 60).map((ms) => ms / 1000);
  const abstand = (a: readonly number[], b: readonly number[]) =>
    Math.max(...a.map((zeit, i) => Math.abs(zeit - b[i]!)));
  expect([blitze.length, pieptoene.length]).toEqual([CLIPS, CLIPS]);
  expect(abstand(blitze, zeiten)).toBeLessThanOrEqual(FRAME);
  expect(abstand(pieptoene, blitze)).toBeLessThanOrEqual(FRAME);
});
