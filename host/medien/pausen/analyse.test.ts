/*
 * Runs the whole analysis with real media whose pauses and cuts are known beforehand. One film is
 * made first, and the camera file, the silent film and the bare sound are derived from it, so the
 * same expected times hold for them. The cases cover positions, ranges, progress, shared runs and
 * files that lack a stream.
 */
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import type { Fortschritt } from '../../../src/lib/arbeit.ts';
import type { Analyseoptionen } from '../../../src/lib/medien/typen.ts';
import { medienordner } from '../../../tests/testmedien.ts';
import { schnittAnalyse } from './analyse.ts';

const { machen, pfad, aufraeumen } = medienordner();
afterAll(aufraeumen);

/** Ten seconds: sound until 3 and from 5 to 8, cuts at 4 and 7. */
beforeAll(() => {
  const farben = [
    ['red', 4],
    ['blue', 3],
    ['white', 3],
  ];
  // The colours last 4, 3 and 3 seconds, which puts the cuts at 4 and 4 + 3 = 7. The sound is
  // silent from 3 to 5 and from 8 to the end at 10.
  const film = machen(
    'film.mp4',
    ...farben.flatMap(([farbe, d]) => ['-f', 'lavfi', '-i', `color=${farbe}:s=64x36:r=25:d=${d}`]),
    ...['-f', 'lavfi', '-i', "aevalsrc='0.3*sin(2*PI*300*t)*(lt(t,3)+between(t,5,8))':d=10:s=48000"],
    ...['-filter_complex', 'concat=n=3', '-g', '12'],
  );
  // A camera file: the time stamps of its container start far above 0.
  machen('kamera.mts', '-i', film, '-c', 'copy', '-output_ts_offset', '3000');
  machen('stumm.mp4', '-i', film, '-c', 'copy', '-an');
  machen('ton.wav', '-i', film, '-vn');
});

const analyse = (name: string, optionen: Analyseoptionen = {}, melden = (_: Fortschritt) => {}) =>
  schnittAnalyse(pfad(name), optionen, { melden });
/**
 * One digit of precision accepts a difference of less than 0.05 seconds.
 */
const nahe = (sekunden: number) => expect.closeTo(sekunden, 1);

describe('schnittAnalyse', () => {
  it.each(['film.mp4', 'kamera.mts'])('finds pauses and cuts at their place in %s', async (name) => {
    const funde = {
      stille: [
        { start: nahe(3), ende: nahe(5) },
        { start: nahe(8), ende: null },
      ],
      szenen: [nahe(4), nahe(7)],
    };
    expect(await analyse(name, { szenen: true })).toMatchObject({ ...funde, dauer: nahe(10) });
    // Both pauses reach over the edges of the range and still are whole.
    expect(await analyse(name, { szenen: true, von: 3.5, bis: 8.5 })).toMatchObject(funde);
  });

  it('reports progress along the analysed range', async () => {
    const stand: Fortschritt[] = [];
    await analyse('film.mp4', { szenen: true, von: 5, bis: 9 }, (neu) => stand.push(neu));
    const prozente = stand.map(({ prozent }) => prozent);
    // Equal neighbours are allowed, since the share is capped at both ends of the range.
    expect(prozente).toEqual(prozente.toSorted((a, b) => a - b));
    const ton = 'Ton wird durchgehört…';
    const bild = 'Bild wird durchgesehen…';
    expect(stand[0]).toEqual({ text: ton, prozent: 5 });
    // The range is 4 seconds long, so second 9 gives 5 + 4/4 * 45 = 50. The margin up to second 10
    // can't push it further.
    expect(stand).toContainEqual({ text: ton, prozent: 50 });
    expect(stand).toContainEqual({ text: bild, prozent: 55 });
    expect(stand).toContainEqual({ text: bild, prozent: 98 });
    expect(stand.at(-1)).toEqual({ text: 'Fertig.', prozent: 100 });
  });

  it('runs once for equal requests, and all of them hear how far it is', async () => {
    const zweiter = vi.fn();
    // `pausen` is true by default, so both requests get the same key, and `toBe` demands the same
    // result object.
    const [a, b] = await Promise.all([analyse('film.mp4'), analyse('film.mp4', { pausen: true }, zweiter)]);
    expect(b).toBe(a);
    expect(zweiter).toHaveBeenLastCalledWith({ text: 'Fertig.', prozent: 100 });
  });

  it('never reports a file that has no sound as one without pauses', async () => {
    await expect(analyse('stumm.mp4')).rejects.toThrow('keinen Ton');
    await expect(analyse('ton.wav', { pausen: false, szenen: true })).rejects.toThrow('kein Bild');
    // Without the search for pauses the missing sound doesn't matter, and both cuts are found.
    expect((await analyse('stumm.mp4', { pausen: false, szenen: true })).szenen).toHaveLength(2);
  });
});
