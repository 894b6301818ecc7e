/*
 * Checks that everything which reads a file's sound hears the same track at the same time:
 * waveform, raw sound, working copy, pause search, sound profile and loudness. The test files get
 * their sound from formulas, so its level, pitch and timing are known beforehand. For the timing
 * test, samples are turned into onset times in seconds, which makes results of different rates
 * comparable.
 */
import { afterAll, expect, it } from 'vitest';
import { medienordner, testbild } from '../../tests/testmedien.ts';
import { proxy } from './arbeitskopie.ts';
import { stilleFinden } from './pausen/stille.ts';
import { rohton } from './rohton.ts';
import { lautheit } from './ton/lautheit.ts';
import { tonProfil } from './ton/tonprofil.ts';
import { waveform } from './wellenform.ts';

const medien = medienordner();
const { machen } = medien;
afterAll(medien.aufraeumen);

const kopie = (datei: string) => proxy(datei, 'video', async () => 2 ** 33);
/** A beep of half a second at every even second. */
const piepser = (dauer: number) => [
  ...['-f', 'lavfi', '-i', `aevalsrc='0.5*sin(2*PI*800*t)*lt(mod(t,2),0.5)':d=${dauer}:s=48000`],
];
const DAUER = 8;
const bild = testbild('64x36', DAUER, 25);

/** Seconds at which a sound sets in. */
function einsaetze(werte: ArrayLike<number>, jeSekunde: number): unknown[] {
  const laut = Array.from(werte, (wert) => Math.abs(wert) > 0.1);
  // A quarter of a second, 4,000 values at 16,000 a second. That is longer than the dips to zero
  // inside a beep and shorter than the 1.5 seconds of silence between two beeps, so a beep counts
  // once.
  const luecke = Math.round(jeSekunde / 4);
  const neu = (i: number) => laut[i] && !laut.slice(Math.max(0, i - luecke), i).includes(true);
  // A precision of 0.7 allows about 0.1 seconds either way: value 32,400 at 16,000 a second lies
  // at 2.025 and matches 2.
  return laut.flatMap((_, i) => (neu(i) ? [expect.closeTo(i / jeSekunde, 0.7)] : []));
}

it.each(['mp4', 'mkv', 'ts', 'mpg'])(
  '%s: waveform, raw sound and copy are in time with the picture',
  async (endung) => {
    const kurz = machen(`kurz.${endung}`, ...bild, ...piepser(3), '-bf', '0');
    // Here the sound outlasts the picture by five seconds. The beeps at 4 and 6 would be lost if a
    // reader stopped where the picture ends.
    const lang = machen(`lang.${endung}`, ...testbild('64x36', 3, 25), ...piepser(DAUER), '-bf', '0');
    // `-itsoffset` delays the input after it by one second, so beeps at 0, 2 and 4 must be found
    // at 1, 3 and 5.
    const spaet = machen(`spaet.${endung}`, ...bild, '-itsoffset', '1', ...piepser(5), '-bf', '0');
    for (const [datei, erwartet] of [
      [kurz, [0, 2]],
      [lang, [0, 2, 4, 6]],
      [spaet, [1, 3, 5]],
    ] as const) {
      const welle = await waveform(datei, DAUER);
      const roh = new Float32Array(await rohton(datei, 0, 0));
      const rohKopie = new Float32Array(await rohton(await kopie(datei), 0, 0));
      // All three go into one comparison, so a failure shows at once which of them is out of time.
      expect({
        welle: einsaetze(welle, welle.length / DAUER),
        roh: einsaetze(roh, 16_000),
        kopie: einsaetze(rohKopie, 16_000),
      }).toEqual({ welle: erwartet, roh: erwartet, kopie: erwartet });
    }
  },
);

it('counts as a pause what lies before the sound begins and after it ends', async () => {
  // Four seconds of tone delayed by one sound from 1 to 5 in a file of 8 seconds, which leaves a
  // pause at either end.
  const ton = ['-itsoffset', '1', '-f', 'lavfi', '-i', 'sine=d=4'];
  const datei = machen('pausen.mp4', ...bild, ...ton);
  const [vorher, danach] = await stilleFinden(datei);
  expect(vorher).toEqual({ start: 0, ende: expect.closeTo(1, 1) });
  expect(danach).toEqual({ start: expect.closeTo(5, 1), ende: null });
  // Times stay those of the file even when only a range is searched: the pause starts at 5, not at
  // 0.5 after `von`. `null` again means that it lasts to the end.
  expect(await stilleFinden(datei, undefined, undefined, undefined, { von: 4.5, bis: 6 })).toEqual([
    { start: expect.closeTo(5, 1), ende: null },
  ]);
});

it('hears all three microphones of a recorder, in whatever is made of its file', async () => {
  const dritter = "aevalsrc='0|0|0.5*sin(2*PI*300*t)':d=2:s=48000:c=3c";
  const datei = machen('drei.wav', '-f', 'lavfi', '-i', dritter);
  const spitze = (werte: ArrayLike<number>) => Math.max(...Array.from(werte, Math.abs));
  const roh = new Float32Array(await rohton(datei, 0, 0));
  const profil = await tonProfil(datei, 0, 0);
  const laut = [spitze(await waveform(datei, 2)), spitze(roh), profil.spitze[2]!];
  // The tone has a peak of 0.5 and sits in the third channel alone. About 0.35 is 0.5 × 0.707, so
  // a reader that drops this channel fails, and so does one that takes it at full level.
  expect(laut).toEqual(laut.map(() => expect.closeTo(0.35, 1)));
});

it('takes the first of two sound tracks for everything, whatever the second offers', async () => {
  const leise = ['-f', 'lavfi', '-i', "aevalsrc='0.1*sin(2*PI*200*t)':d=2:s=48000"];
  const laut = ['-f', 'lavfi', '-i', "aevalsrc='0.9*sin(2*PI*600*t)|0.9*sin(2*PI*600*t)':d=2:s=48000"];
  // Left to choose, ffmpeg favours sound with more channels and the default mark. Both speak for
  // the second track here, so only an explicit choice gets the first.
  const spuren = ['-map', '0', '-map', '1', '-map', '2', '-disposition:a:1', 'default'];
  const datei = machen('zwei.mkv', ...testbild('64x36', 2), ...leise, ...laut, ...spuren);
  const spitze = (werte: ArrayLike<number>) => Math.max(...Array.from(werte, Math.abs));
  const profil = await tonProfil(datei, 0, 0);
  const nahe = expect.closeTo(0.1, 1);
  // The quiet track peaks at 0.1 of full level, which is 20 × log10(0.1) = -20 dB, and has a pitch
  // of 200 Hz. Values near 0.9 or 600 would come from the second track.
  expect({
    welle: spitze(await waveform(datei, 2)),
    roh: spitze(new Float32Array(await rohton(datei, 0, 0))),
    kopie: spitze(new Float32Array(await rohton(await kopie(datei), 0, 0))),
    profil: profil.spitze[2],
    ton: profil.f0[2],
    lautheit: (await lautheit(datei))?.spitze,
  }).toEqual({
    welle: nahe,
    roh: nahe,
    kopie: nahe,
    profil: nahe,
    ton: expect.closeTo(200, 0),
    lautheit: expect.closeTo(-20, 0),
  });
});
