/*
 * Runs the stabiliser on generated shaky videos and checks how calm the result is, how progress is
 * reported and what remains on disk after success, a stop or a failure. The tests share one source
 * folder and one target folder and count what lies in them. A test that makes a result must
 * therefore delete it before a later one counts.
 */
import { readdirSync, rmSync, statSync } from 'node:fs';
import { basename } from 'node:path';
import { afterAll, expect, it, vi } from 'vitest';
import { medienordner } from '../../tests/testmedien.ts';
import { bewegungsKarte } from './bewegung/bewegung.ts';
import { stabilisieren, stabilisierenAbbrechen, vergroesserung } from './stabilisieren.ts';

const { machen, pfad, aufraeumen } = medienordner();
afterAll(aufraeumen);

/** A video from a filter graph, with a tone. */
const video = (name: string, graph: string, dauer = 2) =>
  machen(
    name,
    ...['-f', 'lavfi', '-i', graph, '-f', 'lavfi', '-i', 'sine', '-t', `${dauer}`],
    ...['-c:v', 'ffv1', '-c:a', 'pcm_s16le'],
  );

/** A still scene filmed by a trembling hand. */
const zittern = (breite: number, hoehe: number) =>
  [
    `testsrc2=s=${breite + 80}x${hoehe + 80}:r=25,trim=end_frame=1,loop=-1:1,setpts=N/25/TB,format=yuv444p`,
    `crop=${breite}:${hoehe}:'40+9*sin(13*t)+5*sin(31*t)':'40+7*sin(17*t)'`,
    'format=yuv420p',
  ].join(',');

const ziel = pfad('Stabilisiert');
/** What lies in the target folder and, as working folders do, beside the sources. */
const reste = () =>
  ['', 'velmo-cache', 'Stabilisiert']
    .flatMap((ordner) => readdirSync(pfad(ordner)))
    .filter((name) => !/\.mkv$|^(Stabilisiert|velmo-cache)$/.test(name));
/**
 * The mean of the motion map. It serves only for comparing a result with its source, not as a
 * measure with a meaning of its own.
 */
const unruhe = async (datei: string) => {
  const { karte } = await bewegungsKarte(datei, 0, 2, 64, 36, 12);
  return karte.reduce((summe, wert) => summe + wert, 0) / karte.length;
};

it('calms a shaky video of odd size into a new file, once for each strength', async () => {
  // The odd size matters because 4:2:0 video in an MP4 usually needs even sides. The dot inside
  // the name checks that only the last ending is cut off.
  const datei = video('hand.final.mkv', zittern(321, 181));
  const fortschritt: number[] = [];
  const nochmal = vi.fn();
  // Both calls start before either has ended. A missing strength must mean 0.5, so they get the
  // same file, and the second caller hears of the end as well.
  const [pfad, derselbe] = await Promise.all([
    stabilisieren(datei, undefined, ziel, (p) => fortschritt.push(p), 2),
    stabilisieren(datei, 0.5, ziel, nochmal, 2),
  ]);
  expect(derselbe).toBe(pfad);
  expect(nochmal).toHaveBeenLastCalledWith(100);
  expect(basename(pfad)).toMatch(/^hand\.final_stabil_[0-9a-f]{8}\.mp4$/);
  expect(reste()).toEqual([basename(pfad)]);
  expect(await unruhe(pfad)).toBeLessThan((await unruhe(datei)) / 4);
  // A sorted copy equals the list only if progress never went back; repeated values are allowed.
  expect(fortschritt).toEqual([...fortschritt].sort((a, b) => a - b));
  expect(fortschritt.at(-1)).toBe(100);

  const fertigSeit = statSync(pfad).mtimeMs;
  expect(await stabilisieren(datei, 0.5, ziel, () => {}, 2)).toBe(pfad);
  // An unchanged time stamp shows that the finished file was reused and not written again.
  expect(statSync(pfad).mtimeMs).toBe(fertigSeit);
  rmSync(pfad);
});

it('smooths less where the picture would have to grow much, and tells how much it has', async () => {
  // Adds a slow sweep of 30 pixels to either side beneath the tremble. Evening that out completely
  // would need a much larger picture than evening out the tremble alone.
  const schwenk = zittern(320, 180).replace('40+9*sin(13*t)', '40+30*sin(2*t)+9*sin(13*t)');
  const datei = video('schwenk.mkv', schwenk, 4);
  const pfad = await stabilisieren(datei, 1, ziel, () => {}, 4);
  // The amount is asked for by the path of the finished file, so it has to be known after the run
  // has ended.
  const groesser = await vergroesserung(pfad);
  expect(groesser).toBeGreaterThan(1);
  expect(groesser).toBeLessThanOrEqual(15);
  rmSync(pfad);
});

it.each([
  ['measuring', 1],
  ['encoding', 46],
])('leaves nothing behind when it is stopped while %s, and refuses a second one till then', async (_, ab) => {
  const datei = video('lang.mkv', zittern(320, 180));
  // The stop comes from inside the progress callback, at the first value that reaches `ab`. This
  // ties it to a phase of the work and not to the speed of the machine.
  const abgebrochen = stabilisieren(datei, 1, ziel, (p) => p >= ab && stabilisierenAbbrechen(), 2);
  // The first run is not awaited yet, so it is still going here. The strength differs on purpose:
  // an equal one would join that run, as in the first test.
  await expect(stabilisieren(datei, 0.3, ziel, () => {}, 2)).rejects.toThrow('schon ein Video');
  await expect(abgebrochen).rejects.toThrow(/^abgebrochen$/);
  expect(reste()).toEqual([]);
});

it('says that a wall without contrast gives nothing to follow', async () => {
  // The noise changes from frame to frame, so the pictures do differ, but nothing in them can be
  // followed from one to the next.
  const datei = video('wand.mkv', 'color=0x808080:s=320x180:r=25,noise=alls=6:allf=t');
  await expect(stabilisieren(datei, 0.5, ziel, () => {}, 2)).rejects.toThrow('zu wenig Kontrast');
  expect(reste()).toEqual([]);
});

it('takes a time lapse with one picture a second for a whole measurement', async () => {
  // `fps=1` leaves about ten frames for ten seconds. So few must still pass as a complete
  // measurement and not as one that broke off.
  const datei = video('raffer.mkv', `${zittern(320, 180)},fps=1`, 10);
  const pfad = await stabilisieren(datei, 0.5, ziel, () => {}, 10);
  expect(reste()).toEqual([basename(pfad)]);
});
