/*
 * Tests the media requests end to end: real files made for the run, real FFmpeg, and calls by
 * channel name through a hub, as a window would make them. The files and the cache are shared by
 * the tests, so some of them compare the state before and after a request. Pictures come back as
 * data URLs and are decoded again before they are measured, because equal pixels matter here and
 * not equal bytes.
 */
import { execFileSync } from 'node:child_process';
import { copyFileSync, mkdirSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import type { Probeantwort } from '../../src/lib/medien/typen.ts';
import { medienordner, testbild, testton } from '../../tests/testmedien.ts';
import { hubBauen } from '../hub/hub.ts';
import { cacheDir } from '../medien/cache.ts';
import { kachelzeit } from '../medien/kachelbild.ts';
import type { Programm } from '../programm.ts';
import type { Fenster } from '../schale/schale.ts';
import { medienAnfragen } from './medien.ts';

const medien = medienordner();
const { machen, pfad } = medien;
afterAll(medien.aufraeumen);
// Three seconds of picture and sound are the basis for the lengths expected below. The broken file
// has the ending of a sound file but plain text inside, so only reading it can reveal the fault.
beforeAll(() => {
  machen('film.mp4', ...testbild('640x360', 3), ...testton(3));
  machen('ton.wav', ...testton(3));
  writeFileSync(pfad('kaputt.mp3'), 'kein Ton');
});

const ordner = {
  dokumente: pfad(''),
  videos: null,
  downloads: pfad(''),
  temp: pfad(''),
  daten: pfad('daten'),
};
const hub = hubBauen();
// The handlers are registered under their own names, and the tests reach them through the
// channels, so the mapping between the two is tested along with them.
hub.antworten(medienAnfragen({ schale: { ordner } } as Programm));
const fenster = { art: 'editor', senden: vi.fn() } as unknown as Fenster;
const fragen = (kanal: string, ...argumente: unknown[]) => hub.anfrage(fenster, kanal, argumente);

const PNG = /^data:image\/png;base64,/;
const JPEG = /^data:image\/jpeg;base64,/;

it('probes a file for the import with the picture of its tile', async () => {
  const film = {
    kind: 'video',
    path: pfad('film.mp4'),
    name: 'film.mp4',
    thumb: expect.stringMatching(JPEG),
  };
  expect(await fragen('media:probe', pfad('film.mp4'))).toMatchObject(film);
  expect(await fragen('media:probe', pfad('ton.wav'))).toMatchObject({ kind: 'audio', thumb: null });
  await expect(fragen('media:probe', pfad('kaputt.mp3'))).rejects.toThrow();
});

it('takes the picture of a tile a little way into a recording', () => {
  // A recording of one second gives its very start, ten seconds give 1.2 and sixty give 3. A still
  // picture stays at 0 whatever its duration says.
  const zeiten = [1, 10, 60].map((duration) => kachelzeit({ kind: 'video', duration }));
  expect(zeiten).toEqual([0, 1.2, 3]);
  expect(kachelzeit({ kind: 'image', duration: 5 })).toBe(0);
});

it('has the picture of a tile also when its file has moved or is gone', async () => {
  copyFileSync(pfad('film.mp4'), pfad('umzug.mp4'));
  const gelesen = (await fragen('media:probe', pfad('umzug.mp4'))) as Probeantwort;
  // Removed before the second request, so the picture can't be made from the file and has to come
  // from what the first request left behind.
  rmSync(pfad('umzug.mp4'));
  expect(await fragen('media:kachelbild', pfad('umzug.mp4'), gelesen)).toBe(gelesen.thumb);
  // The fingerprint comes from the window and must not lead to a place outside the store, so one
  // that looks like a path gets null.
  const fremd = { ...gelesen, inhaltAbdruck: '../../film' };
  expect(await fragen('media:kachelbild', pfad('umzug.mp4'), fremd)).toBeNull();
});

it('answers with nothing where a preview can’t be made', async () => {
  // An address is no local file. Requests for one result answer null and those for a list answer
  // an empty one, so a caller needs no error handling for a missing preview.
  const antworten = await Promise.all(
    ['thumbAt', 'filmstrip', 'filmstrip-bereich', 'waveform', 'proxy', 'pcm'].map((was) =>
      fragen(`media:${was}`, 'http://127.0.0.1/film.mp4', 0, 1),
    ),
  );
  expect(antworten).toEqual([null, [], [], [], null, null]);
});

describe('the check picture of the noise reduction', () => {
  const bild = (breite: unknown, ...filter: unknown[]) =>
    fragen('media:filterBild', pfad('film.mp4'), 1, breite, filter) as Promise<string | null>;
  // Turns a PNG into raw RGB, three bytes per pixel, for the comparison. Each call overwrites the
  // same bild.png, which works because writing and decoding are synchronous.
  const punkte = (daten: string | null) => {
    writeFileSync(pfad('bild.png'), Buffer.from(daten!.replace(PNG, ''), 'base64'));
    return execFileSync('ffmpeg', [
      '-v',
      'error',
      '-i',
      pfad('bild.png'),
      '-f',
      'rawvideo',
      '-pix_fmt',
      'rgb24',
      '-',
    ]);
  };

  /** Mean difference of two pictures, of 255. */
  const abweichung = (a: Buffer, b: Buffer) =>
    a.reduce((summe, wert, i) => summe + Math.abs(wert - b[i]!), 0) / b.length;

  it('leaves the reference untouched and runs once for equal requests', async () => {
    // With all strengths at zero the filter should change nothing. The picture is compared with a
    // frame taken by FFmpeg directly, and a mean difference below 3 of 255 leaves room for
    // conversion.
    const referenz = await bild(480, 'hqdn3d=0:0:0:0');
    const filter = ['-vf', 'scale=480:-2,format=yuv420p'];
    const unberuehrt = ['-ss', '1', '-i', pfad('film.mp4'), ...filter, '-f', 'rawvideo', '-pix_fmt', 'rgb24'];
    const erwartet = execFileSync('ffmpeg', ['-v', 'error', ...unberuehrt, '-frames:v', '1', '-']);
    expect(abweichung(punkte(referenz), erwartet)).toBeLessThan(3);
    expect(await bild(480, 'hqdn3d=8:8:8:8')).not.toBe(referenz);

    // What is averaged over time needs more than the one frame.
    expect(abweichung(punkte(await bild(480, 'hqdn3d=0:0:90:90')), punkte(referenz))).toBeGreaterThan(2);

    // The listing is taken after the reference exists. Asking for the same picture again must add
    // no file, which shows that the cached one was found.
    const dateien = readdirSync(cacheDir());
    await bild(480, 'hqdn3d=0:0:0:0');
    expect(readdirSync(cacheDir())).toEqual(dateien);
  });

  // The width is held between 64 and 1280: 5000 comes down to 1280, 10 goes up to 64, and a
  // missing width means 480.
  it.each([
    [5000, 1280],
    [10, 64],
    [undefined, 480],
  ])('is asked %s wide and comes %i wide', async (breite, erwartet) => {
    const png = Buffer.from((await bild(breite, 'unsharp=5:5:0.6'))!.replace(PNG, ''), 'base64');
    // In a PNG the width is a big-endian number at byte 16, after 8 bytes of signature, 4 of
    // length and 4 of chunk type.
    expect(png.readUInt32BE(16)).toBe(erwartet);
  });

  // Refusal means null, not an error. The fourth case matters because a comma chains filters in
  // FFmpeg: a permitted first name must not carry another filter in behind it.
  it.each([
    ['none', []],
    ['five', new Array(5).fill('hqdn3d=1')],
    ['another one', ['movie=/etc/hostname']],
    ['one that brings a second along', ['hqdn3d=1,movie=/etc/hostname']],
    ['no text', [{}]],
  ])('refuses a filter list with %s', async (_, filter) => {
    expect(await bild(480, ...filter)).toBeNull();
  });
});

it('hands over raw sound of the whole file, of a range and up to the end', async () => {
  // Samples are 32-bit floats at 16,000 a second, so three seconds are 48,000 samples or 192,000
  // bytes, and dividing by 4 and 16,000 leads back to 3.
  const sekunden = async (von: number, bis: number) =>
    ((await fragen('media:pcm', pfad('ton.wav'), von, bis)) as ArrayBuffer).byteLength / 4 / 16_000;
  expect(await sekunden(0, 0)).toBeCloseTo(3, 2);
  expect(await sekunden(1, 1.5)).toBeCloseTo(0.5, 2);
  // An end that isn't after the start means up to the end of the file: from 2 in three seconds of
  // sound leaves 1. The pair 0 and 0 gives the whole file by the same rule.
  expect(await sekunden(2, 1)).toBeCloseTo(1, 2);
  const proben = new Float32Array((await fragen('media:pcm', pfad('ton.wav'), 0, 0)) as ArrayBuffer);
  expect(Math.max(...proben.subarray(0, 16_000))).toBeCloseTo(0.125, 2);
});

it('lists the sound files of a music folder by name, unreadable ones without a length', async () => {
  const musik = pfad('musik');
  mkdirSync(musik);
  // The names test the order and the endings: "ä" must come before "b", which plain comparison by
  // character code would reverse, and ".WAV" counts like ".wav".
  for (const name of ['b.WAV', 'ä.wav']) copyFileSync(pfad('ton.wav'), join(musik, name));
  // Both files are empty. The one with a sound ending is listed with length 0, the text file is
  // left out.
  for (const name of ['c.mp3', 'notiz.txt']) writeFileSync(join(musik, name), '');
  expect(await fragen('music:list', musik)).toEqual([
    { pfad: join(musik, 'ä.wav'), name: 'ä.wav', dauer: 3 },
    { pfad: join(musik, 'b.WAV'), name: 'b.WAV', dauer: 3 },
    { pfad: join(musik, 'c.mp3'), name: 'c.mp3', dauer: 0 },
  ]);
  expect(await fragen('music:list', pfad('fehlt'))).toEqual([]);
});

it('tells the planner about playback', async () => {
  // The number 1 comes back as true, so the handler turns its argument into a boolean. The state
  // read next must show the value just set.
  expect(await fragen('planer:wiedergabe', 1)).toBe(true);
  expect(await fragen('planer:stand')).toMatchObject({ wiedergabe: true, grenzen: { gross: 0 } });
  expect(await fragen('planer:wiedergabe', false)).toBe(false);
});
