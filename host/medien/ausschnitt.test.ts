import { execFileSync } from 'node:child_process';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { medienordner, testton } from '../../tests/testmedien.ts';
import { ausschnitt } from './ausschnitt.ts';
import { mitSicherenEingaben } from './eingaben.ts';
import { szenenFinden } from './pausen/szenen.ts';

const medien = medienordner();
const { machen, pfad } = medien;
afterAll(medien.aufraeumen);

/** Key frames eleven seconds apart, as streams and screen recordings have them. */
const selten = ['-g', '110', '-sc_threshold', '0', '-bf', '2', '-crf', '1', '-preset', 'ultrafast'];

beforeAll(() => {
  // Each frame is a step brighter than the one before, and at 7.2 seconds comes a cut.
  const verlauf = "geq=lum='20+N+60*gte(T,7.2)':cb=128:cr=128";
  const bild = ['-f', 'lavfi', '-i', `color=s=64x36:r=10:d=15,${verlauf}`];
  const film = machen('film.mp4', ...bild, ...testton(15), ...selten);
  for (const name of ['film.ts', 'film.mts', 'film.mkv']) machen(name, '-i', film, '-c', 'copy');
  const danach = ['-itsoffset', '1', '-i', film, '-map', '0:a', '-map', '1:v', '-c:v', 'copy'];
  machen('ton-zuerst.ts', ...testton(16), ...danach);
  machen('film.mpg', '-i', film, '-c:v', 'mpeg2video', '-q:v', '1', '-r', '25');
});

const helligkeit = (bild: number) => 20 + bild + (bild >= 72 ? 60 : 0);

/** Brightness of every frame that a run reads. */
async function helligkeiten(name: string, von: number, bis: number): Promise<number[]> {
  const eingabe = await ausschnitt(pfad(name), { von, bis });
  const aus = ['-vf', 'fps=10,scale=1:1,format=yuv420p', '-f', 'rawvideo', '-'];
  const roh = execFileSync('ffmpeg', ['-v', 'fatal', ...eingabe, ...aus]);
  // A frame of one pixel has two more bytes for its colour.
  return [...roh].filter((_, i) => i % 3 === 0);
}

it.each(['film.mp4', 'film.mkv', 'film.ts', 'film.mts', 'film.mpg'])(
  '%s is read from the asked second on, however far its key frames lie apart',
  async (name) => {
    for (const von of [0, 1.5, 5, 10.9, 11.2, 13]) {
      const erwartet = Array.from({ length: 10 }, (_, i) => helligkeit(von * 10 + i));
      const gelesen = await helligkeiten(name, von, von + 1);
      expect(gelesen, `from ${von} s`).toEqual(erwartet.map((wert) => expect.closeTo(wert, -0.4)));
    }
    // The first picture of the range must be there, or nothing would tell the second one from it.
    expect(await szenenFinden(pfad(name), 0.1, undefined, { von: 7.5, bis: 9 })).toEqual([
      expect.closeTo(7.2, 1),
    ]);
  },
);

it('a picture that begins after the sound comes no earlier when only the picture is read', async () => {
  const gelesen = await helligkeiten('ton-zuerst.ts', 5, 6);
  expect(gelesen).toEqual(Array.from({ length: 10 }, (_, i) => expect.closeTo(helligkeit(40 + i), -0.4)));
});

it('forty files with long paths fit into a command line of Windows', async () => {
  const datei = pfad('film.ts');
  const eingabe = await ausschnitt(datei, { von: 1.234567, bis: 4.567891, nurTon: true });
  const zeichen = (await mitSicherenEingaben(eingabe)).join(' ').length - datei.length + 260;
  expect(40 * zeichen).toBeLessThan(32_767 / 1.5);
});
