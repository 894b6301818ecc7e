import { type ChildProcess, spawnSync } from 'node:child_process';
import { readdirSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, expect, it, vi } from 'vitest';
import { medienordner, testbild, testton } from '../../tests/testmedien.ts';
import { proxy } from './arbeitskopie.ts';
import { cacheDir } from './cache.ts';
import { probe } from './probe.ts';

const prozesse = vi.hoisted((): ChildProcess[] => []);
vi.mock('node:child_process', async (original) => {
  const echt = await original<typeof import('node:child_process')>();
  const spawn = (...argumente: Parameters<typeof echt.spawn>) => {
    const prozess = echt.spawn(...argumente);
    prozesse.push(prozess);
    return prozess;
  };
  return { ...echt, spawn };
});

const medien = medienordner();
const { machen } = medien;
afterAll(medien.aufraeumen);

const kopie = (datei: string, art: 'video' | 'audio' = 'video') => proxy(datei, art, async () => 2 ** 33);

it.each([
  ['853x479', '852x478'],
  ['1280x720', '1280x720'],
  ['2160x3840', '1080x1920'],
  ['1081x1081', '1080x1080'],
])('turns a video of %s into a copy of %s', async (von, zu) => {
  const bild = ['-vf', `scale=${von.replace('x', ':')},setsar=1`, '-c:v', 'mjpeg'];
  const { width, height, fps } = await probe(
    await kopie(machen(`${von}.mov`, ...testbild('640x480', 0.08), ...bild)),
  );
  expect([`${width}x${height}`, fps]).toEqual([zu, 25]);
});

it.each([
  ['25', 25],
  ['30000/1001', 29.97],
  ['60', 60],
  ['100', 50],
])('keeps %s pictures a second as %d', async (rate, zu) => {
  const film = machen(`rate${zu}.mp4`, '-f', 'lavfi', '-i', `testsrc2=s=64x36:d=1:r=${rate}`);
  expect((await probe(await kopie(film))).fps).toBeCloseTo(zu, 2);
});

it('keeps the pictures of a recording that shows them when it likes', async () => {
  // Sixty a second at first, then one: on average far fewer.
  const ruckweise = ['-vf', "select='lt(t,1)+not(mod(n,60))'", '-fps_mode', 'vfr'];
  const film = machen('ruckweise.mp4', ...testbild('64x36', 8, 60), ...ruckweise);
  expect((await probe(await kopie(film))).fps).toBe(30);
});

it('leaves a single channel as loud as it is', async () => {
  const lautestes = (datei: string) =>
    Number(
      /max_volume: (.*) dB/.exec(
        spawnSync('ffmpeg', ['-i', datei, '-af', 'volumedetect', '-f', 'null', '-'], { encoding: 'utf8' })
          .stderr,
      )![1],
    );
  const ton = machen('mono.wav', ...testton(1), '-ac', '1');
  expect(lautestes(await kopie(ton, 'audio'))).toBeCloseTo(lautestes(ton), 0);
});

it('copies the shortest sound and leaves its cover out', async () => {
  const cover = [...testbild(), '-map', '0', '-map', '1', '-frames:v', '1', '-disposition:v', 'attached_pic'];
  const klick = await kopie(machen('klick.mp3', ...testton(0.2), ...cover), 'audio');
  expect(await probe(klick)).toMatchObject({ kind: 'audio', acodec: 'aac', sampleRate: 48_000 });
});

it('begins a copy once more that the system has ended, and never leaves half of one behind', async () => {
  const film = machen('lang.mp4', ...testbild('1280x720', 4), '-preset', 'ultrafast');
  const vorher = readdirSync(cacheDir());
  const neue = () => readdirSync(cacheDir()).filter((name) => !vorher.includes(name));

  const abgebrochen = expect(kopie(film)).rejects.toThrow(/^Der Arbeitsspeicher hat nicht gereicht\./);
  let getoetet: ChildProcess | undefined;
  for (let mal = 0; mal < 2; mal += 1) {
    await vi.waitFor(
      () => {
        expect(prozesse.at(-1)).not.toBe(getoetet);
        expect(neue()).toEqual([expect.stringMatching(/\.teil\.mp4$/)]);
        expect(statSync(join(cacheDir(), neue()[0]!)).size).toBeGreaterThan(0);
      },
      { timeout: 240_000, interval: 5 },
    );
    getoetet = prozesse.at(-1);
    getoetet!.kill('SIGKILL');
  }
  await abgebrochen;
  expect(neue()).toEqual([]);

  const ganz = await kopie(film);
  expect((await probe(ganz)).duration).toBeCloseTo(4, 1);
  expect(neue()).toHaveLength(1);

  // A copy that something else cut short is made anew as well; a whole one costs no run.
  writeFileSync(ganz, Buffer.alloc(19_999));
  expect((await probe(await kopie(film))).duration).toBeCloseTo(4, 1);
  const laeufe = prozesse.length;
  expect(await kopie(film)).toBe(ganz);
  expect(prozesse).toHaveLength(laeufe);
});
