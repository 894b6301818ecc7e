/*
 * Runs the frame, strip, waveform and raw sound functions on small media made by ffmpeg and
 * measures what comes out. Brightness stands for time in the test films, so a picture taken at the
 * wrong second shows up as a wrong number. The picture helpers write a JPEG to disk and have
 * ffmpeg or ffprobe read it back. The sound tests look at where loudness begins and at how many
 * points come.
 */
import { execFileSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { medienordner, orientieren, testbild, testton } from '../../tests/testmedien.ts';
import { filmstrip, filmstripBereich } from './filmstreifen.ts';
import { rohton } from './rohton.ts';
import { thumbnail } from './vorschau.ts';
import { punkteZahl, waveform } from './wellenform.ts';

const medien = medienordner();
const { machen, pfad } = medien;
afterAll(medien.aufraeumen);

beforeAll(() => {
  // The picture's brightness tells its second: black at 0, white at 4.
  const verlauf = "color=s=160x90:r=25:d=4,geq=lum='16+T*54':cb=128:cr=128";
  // Its 100 frames stay below the interval of 250, so no second key frame falls due; the phone
  // film below gets one every 25 frames, at each full second.
  machen('film.mp4', '-f', 'lavfi', '-i', verlauf, '-g', '250');
  machen('handy.mp4', '-f', 'lavfi', '-i', verlauf, '-g', '25');
  orientieren(machen('foto.jpg', ...testbild('160x120')), 6);
});

/**
 * Each call overwrites the same file, so a picture has to be measured before the next is written.
 * A null becomes the text "null", whose three decoded bytes are no JPEG.
 */
const alsDatei = (bild: string | null) => {
  writeFileSync(pfad('bild.jpg'), Buffer.from(String(bild).replace('data:image/jpeg;base64,', ''), 'base64'));
  return pfad('bild.jpg');
};

/** Mean brightness of a JPEG data address; a second of the test film adds 63. */
function helligkeit(bild: string | null): number {
  // Grey raw video is one byte per pixel, so the sum divided by the length is the mean.
  const roh = ['-f', 'rawvideo', '-pix_fmt', 'gray', '-threads', '1', '-'];
  const grau = execFileSync('ffmpeg', ['-v', 'error', '-threads', '1', '-i', alsDatei(bild), ...roh]);
  return grau.reduce((summe, wert) => summe + wert, 0) / grau.length;
}

function groesse(bild: string | null): string {
  const felder = ['-show_entries', 'stream=width,height', '-of', 'csv=p=0'];
  return String(execFileSync('ffprobe', ['-v', 'error', ...felder, alsDatei(bild)])).trim();
}

it('takes the frame at the asked second, also between key frames, and none beyond the end', async () => {
  const [frueh, spaet] = [await thumbnail(pfad('film.mp4'), 1, 90), await thumbnail(pfad('film.mp4'), 3, 90)];
  // Precision -1 allows a difference of less than 5, far below the 63 of a whole second.
  expect(helligkeit(frueh)).toBeCloseTo(63, -1);
  expect(helligkeit(spaet)).toBeCloseTo(189, -1);
  await expect(thumbnail(pfad('film.mp4'), 9)).rejects.toThrow('kein Bild');
});

it('shows a photo upright at any second of its clip', async () => {
  // Orientation 6 turns 160x120 into 120x160, which at height 80 is 60 wide; unturned it would be
  // wider than high.
  expect(groesse(await thumbnail(pfad('foto.jpg'), 3, 80))).toBe('60,80');
});

it.each(['arib-std-b67', 'smpte2084'])(
  'shows %s material whose other colour tags are missing',
  async (transfer) => {
    const film = machen(`${transfer}.mp4`, ...testbild(), '-vf', `setparams=color_trc=${transfer}`);
    expect(helligkeit(await thumbnail(film, 0, 90))).toBeGreaterThan(20);
  },
);

it('spreads a filmstrip over the whole file and over a range, with a gap where the file has no frame', async () => {
  const ganz = await filmstrip(pfad('film.mp4'), 4, 3);
  expect(ganz.map((bild) => Math.round(helligkeit(bild) / 63))).toEqual([1, 2, 3]);

  const bereich = await filmstripBereich(pfad('film.mp4'), 2, 6, 4);
  // The film ends at 4, so the two pictures for 4 to 6 are null.
  expect(bereich.map((bild) => bild && Math.round(helligkeit(bild) / 63))).toEqual([2, 3, null, null]);
  // A range that runs backwards and a count below one still give one picture; the next line shows
  // 100 cut down to 60.
  expect(await filmstripBereich(pfad('film.mp4'), 2, 1, 0.4)).toHaveLength(1);
  expect(await filmstripBereich(pfad('film.mp4'), 8, 9, 100)).toEqual(new Array(60).fill(null));
});

it('spares a strip what is built on the whole pictures of a phone, and shows none too late', async () => {
  const sekunden = (await filmstrip(pfad('handy.mp4'), 4, 7)).map((bild) => helligkeit(bild) / 63);
  expect(sekunden.map(Math.round)).toEqual([0, 1, 1, 2, 2, 3, 3]);
});

it('draws a waveform that follows the sound', async () => {
  const laut = "aevalsrc='if(lt(t,1),0,0.5)*sin(2*PI*200*t)':d=2:s=8000";
  // 16,000 samples over 600 points make 26 samples a point, so the sound, from sample 8000 on,
  // begins at point 307, between the two slices below.
  const welle = await waveform(machen('ton.wav', '-f', 'lavfi', '-i', laut), 2);
  expect(welle.length).toBeGreaterThanOrEqual(600);
  expect(Math.max(...welle.slice(0, 290))).toBeLessThan(0.01);
  expect(Math.max(...welle.slice(310))).toBeCloseTo(0.5, 1);
  // 1800 points are asked; 480,000 samples at 266 each give 1804.5, rounded up.
  expect(await waveform(machen('lang.wav', ...testton(60)), 60)).toHaveLength(1805);
  await expect(waveform(pfad('film.mp4'), 4)).rejects.toThrow();
});

it('keeps waveform and raw sound in time when the sound begins after the picture', async () => {
  const spaet = machen('spaet.mp4', ...testbild('64x36', 2), '-itsoffset', '1', ...testton(1));
  // Second of the first value above 0.05. Without one the index is -1, which gives a time below
  // zero and fails the test.
  const beginn = (werte: ArrayLike<number>, jeSekunde: number) =>
    Array.from(werte).findIndex((wert) => Math.abs(wert) > 0.05) / jeSekunde;
  const welle = await waveform(spaet, 2);
  expect(beginn(welle, welle.length / 2)).toBeCloseTo(1, 1);
  expect(beginn(new Float32Array(await rohton(spaet, 0, 0)), 16_000)).toBeCloseTo(1, 1);
});

it('gives a waveform the points that its length needs', () => {
  // 60 seconds give 1800 at 30 a second; 20 just reach the lower bound, 400 the upper one, and NaN
  // counts as 0.
  expect([0, 20, 60, 400, 7200, Number.NaN].map(punkteZahl)).toEqual([600, 600, 1800, 12_000, 12_000, 600]);
});
