/*
 * Exports small films through `tonSchreiben` and measures what can be heard in them. Three
 * synthetic recordings are made once and shared through `assets`; `schnitt` cuts clips from them,
 * and `pegel` writes the film as raw samples and reduces it to peaks per stretch of time. The
 * tests then compare when beeps begin, or how loud a stretch is, with what the cut asks for. Each
 * export writes to the same path, so calls of `pegel` have to follow one another.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { neuerClip } from '../../../src/lib/clip/bauen.ts';
import type { ExportNutzlast } from '../../../src/lib/export/nutzlast.ts';
import { neuesProjekt } from '../../../src/lib/projekt/neu.ts';
import type { Clip, Medium, Spur } from '../../../src/lib/projekt/typen.ts';
import { quelleZuClipZeit } from '../../../src/lib/tempo/zeiten.ts';
import { medium } from '../../../tests/schnittplatz.ts';
import { medienordner } from '../../../tests/testmedien.ts';
import { tonSchreiben } from './filmton.ts';

/**
 * Has to equal the sample rate in the settings of a new project: the export takes its rate from
 * there, while `pegel` uses this one to turn milliseconds into samples.
 */
const RATE = 48_000;
const medien = medienordner();
afterAll(() => medien.aufraeumen());

const assets: Record<string, Medium> = {};
beforeAll(() => {
  const quellen = {
    /** A steady tone with half of the full level. */
    ton: 'aevalsrc=0.5*sin(2*PI*440*t):s=44100:d=12',
    /** Soft "s" sounds in noise, as a camera records them from some metres away. */
    zischen:
      "anoisesrc=a=0.03:seed=1:r=48000:d=12,highpass=f=4000,lowpass=f=8000,volume='0.05+lt(mod(t,1),0.3)':eval=frame",
    /** A short beep with each whole second. */
    pieps: "aevalsrc='0.5*sin(2*PI*1000*t)*lt(mod(t,1),0.02)':s=48000:d=12",
  };
  for (const [id, quelle] of Object.entries(quellen)) {
    const path = medien.machen(`${id}.m4a`, '-f', 'lavfi', '-i', quelle, '-b:a', '192k');
    assets[id] = medium(id, 'audio', { path });
  }
});

const schnitt = (assetId: string, start: number, von: number, bis: number, mehr: Partial<Clip> = {}): Clip =>
  neuerClip({
    ...{ type: 'media', assetId, trackId: 'a1', label: '', color: '' },
    ...{ start, in: von, out: bis, ...mehr },
  });

/** Loudest sample of each stretch of so many milliseconds of the film. */
async function pegel(
  clips: Clip[],
  ms: number,
  spuren: Partial<Spur> = {},
  nurSpur?: string,
): Promise<number[]> {
  const projekt = neuesProjekt();
  const nutzlast: ExportNutzlast = {
    ...projekt,
    ...{ assets, clips, ordner: '', beilagen: {} },
    tracks: projekt.tracks.map((spur) => ({ ...spur, ...spuren })),
    output: { path: '', codec: 'audio', width: 320, height: 180, fps: 30, ...(nurSpur && { nurSpur }) },
  };
  const datei = medien.pfad('film.ton');
  const arbeit = { signal: new AbortController().signal, melden() {} };
  await tonSchreiben(nutzlast, datei, ['-f', 'f32le', '-ac', '2'], arbeit);
  const { buffer, byteOffset, length } = readFileSync(datei);
  // A 32-bit float takes four bytes. The array is a view of the memory that was read, so it needs
  // the offset of the file's bytes within it.
  const proben = new Float32Array(buffer, byteOffset, length / 4);
  // Left and right alternate, hence the 2: a stretch of 10 ms has 960 values, and its peak is the
  // louder channel's. An unfinished stretch at the end of the film is dropped.
  const fenster = (ms * RATE * 2) / 1000;
  return Array.from({ length: Math.floor(proben.length / fenster) }, (_, i) =>
    proben.subarray(i * fenster, (i + 1) * fenster).reduce((max, wert) => Math.max(max, Math.abs(wert)), 0),
  );
}

const RAMPE: Partial<Clip> = {
  tempoKurve: [
    [0, 1],
    [0.5, 3],
    [1, 0.5],
  ],
};

describe('what one hears belongs to what one sees', () => {
  // The last column is how many milliseconds a beep may be off.
  test.each<[string, Partial<Clip>, number]>([
    ['in a plain clip', {}, 2],
    ['without noise, with equaliser and compressor', { entrauschen: 0.5, eq: { tief: 3 }, kompressor: 1 }, 2],
    ['fast', { speed: 2 }, 20],
    ['fast, with the pitch following', { speed: 3, tonhoehe: false }, 2],
    ['on a speed ramp', RAMPE, 40],
    ['on a speed ramp, with the pitch following', { ...RAMPE, tonhoehe: false }, 2],
  ])('%s', async (_, felder, genau) => {
    // The cut holds the seconds 3 to 9 of the file, so seven beeps. In the plain clip the first is
    // due at 1.234 + 0.4 s, which is 1634 ms.
    const clip = schnitt('pieps', 1.234, 2.6, 9.1, felder);
    const laut = (await pegel([clip], 1)).map((wert) => wert > 0.2);
    // A beep begins at a loud millisecond with 50 quiet ones before it, so the rest of the same
    // beep isn't counted again.
    const toene = laut.flatMap((ja, ms) => (ja && !laut.slice(ms - 50, ms).includes(true) ? [ms] : []));
    const soll = [3, 4, 5, 6, 7, 8, 9].map((t) => 1000 * (clip.start + quelleZuClipZeit(clip, t)));
    expect(toene).toHaveLength(soll.length);
    for (const [i, ms] of toene.entries()) expect(Math.abs(ms - soll[i]!)).toBeLessThanOrEqual(genau);
  });
});

test('what is heard of a talk without its pauses comes in time, whichever pieces stay', async () => {
  // A beep with each second of the file: each piece begins 0.3 s before one.
  const stellen = [0.7, 1.7, 3.7, 4.7, 2.7, 8.7, 9.7];
  // The fourth piece ends at 2 s and the fifth begins at 2.25 s. The fifth also jumps back in the
  // file, from 4.7 to 2.7, so neither gaps nor the order in the file may shift a beep.
  const clips = stellen.map((von, i) =>
    // After the fourth the film is silent for a moment.
    schnitt('pieps', 0.5 * i + (i > 3 ? 0.25 : 0), von, von + 0.5, i === 1 ? { volume: 0.5 } : {}),
  );
  const laut = await pegel(clips, 1);
  const toene = laut.flatMap((wert, ms) =>
    wert > 0.15 && Math.max(...laut.slice(ms - 50, ms)) < 0.15 ? [ms] : [],
  );
  expect(toene).toHaveLength(stellen.length);
  for (const [i, ms] of toene.entries())
    expect(Math.abs(ms - 1000 * (clips[i]!.start + 0.3))).toBeLessThanOrEqual(2);
  // Only the second piece plays here. At half volume its beep peaks near 0.25, so a volume that
  // failed to reach it would show as 0.5.
  expect(Math.max(...laut.slice(500, 1000))).toBeLessThan(0.3);
});

test.each<[string, Clip[]]>([
  [
    'over cuts that change nothing, more than one run can open',
    Array.from({ length: 90 }, (_, i) => schnitt('ton', i / 9, 1 + i / 9, 1 + (i + 1) / 9)),
  ],
  ['at another tempo', [schnitt('ton', 0, 1, 9, { speed: 0.7 })]],
  ['on a speed ramp', [schnitt('ton', 0, 1, 9, RAMPE)]],
])('a steady tone stays steady %s', async (_, clips) => {
  // The stretches at the very start and end are left out, so only the inside of the film is
  // judged. 10 ms hold more than four waves of the tone, so each stretch should peak near 0.5: a
  // hole as long as a stretch falls below the range, and a click or doubled sound rises above it.
  const werte = (await pegel(clips, 10)).slice(1, -2);
  expect(Math.min(...werte)).toBeGreaterThan(0.48);
  expect(Math.max(...werte)).toBeLessThan(0.52);
});

test('noise goes, but not the soft "s" of a voice in it', async () => {
  // Noise reduction is given these levels along with the clip. The entry stays replaced for the
  // tests after this one.
  assets.zischen = { ...assets.zischen!, pegel: { laut: -33, leise: -65 } };
  const zischen = (entrauschen: number) => pegel([schnitt('zischen', 0, 0, 4, { entrauschen })], 100);
  const [vorher, nachher] = [await zischen(0), await zischen(0.5)];
  // The voice is heard in the first three tenths of each second.
  expect(nachher[11]! / vorher[11]!).toBeGreaterThan(0.7);
  // Stretches are 100 ms long: number 11 lies at 1.1 s, within an "s", and number 16 at 1.6 s,
  // where there is only noise.
  expect(nachher[16]! / vorher[16]!).toBeLessThan(0.3);
});

describe('loudness', () => {
  // Plays from 0 to 4 s of the film and peaks at 0.5 when nothing changes its volume, so the
  // expected values are shares of that.
  const ton = (mehr: Partial<Clip> = {}) => schnitt('ton', 0, 1, 5, mehr);
  const rede = schnitt('pieps', 1, 1, 3, { trackId: 'a2' });
  // Times count from the start of the clip. Halfway, at 2 s, the volume is 0.5 and the peak 0.25.
  const anstieg = [
    { t: 1, v: 0 },
    { t: 3, v: 1 },
  ];
  type Pegel = [sekunde: number, wert: number][];
  test.each<[string, Clip[], Partial<Spur>, Pegel]>([
    [
      'follows keyframes',
      [ton({ kf: { volume: anstieg } })],
      {},
      [
        [0.5, 0],
        [2, 0.25],
        [3.5, 0.5],
      ],
    ],
    [
      'fades over the whole time of a ramp',
      [ton({ ...RAMPE, fadeIn: 2 })],
      {},
      [
        [0.4, 0.1],
        [1.2, 0.3],
        [2.1, 0.5],
      ],
    ],
    [
      'leaves room for speech',
      [ton({ ducking: true }), rede],
      {},
      [
        [0.5, 0.5],
        [1.5, 0.14],
        [3.5, 0.5],
      ],
    ],
    [
      'stays below speech over a cut',
      [ton({ ducking: true, out: 3.5 }), ton({ ducking: true, start: 2.5, in: 3.5 }), rede],
      {},
      [
        [2.4, 0.14],
        [2.5, 0.14],
        [2.6, 0.14],
        [3.5, 0.5],
      ],
    ],
    ['adds clips of one track up to what a file can hold', [ton(), ton(), ton()], {}, [[2, 0.97]]],
    ['of a hidden track stays', [ton()], { hidden: true }, [[2, 0.5]]],
    ['of a muted track is gone', [ton()], { muted: true }, [[0.1, 0]]],
  ])('%s', async (_, clips, spuren, soll) => {
    const werte = await pegel(clips, 10, spuren);
    // `werte` has 100 entries a second. The product must come out as a whole number: 2.4 gives
    // 240, but 1.1 gives 110.00000000000001, which finds no entry.
    const gehoert = soll.map(([sekunde]) => [sekunde, Number(werte[sekunde * 100]!.toFixed(2))]);
    expect(gehoert).toEqual(soll);
  });

  test('of a track in a file of its own is as in the film, which leaves room for speech', async () => {
    const werte = await pegel([ton({ ducking: true }), rede], 10, {}, 'a1');
    // A beep of the speech falls on 2 s, in stretch 200. The 0.14 there shows that the speech
    // itself is absent from this file and still lowers the other track.
    expect([50, 150, 200].map((i) => Number(werte[i]!.toFixed(2)))).toEqual([0.5, 0.14, 0.14]);
  });
});
