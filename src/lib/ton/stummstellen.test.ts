/*
 * Checks the way from listed words to silence in a clip. Word times in the file become volume
 * keyframes in clip time, and clipWert then reads them back, so that speeds, curves and holds are
 * judged by what is heard and not by their points. The search for the words is tested apart from
 * that, on made-up lines of speech.
 */
import { expect, it } from 'vitest';
import { neuerClip } from '../clip/bauen.ts';
import { clipWert } from '../keyframes/clipwert.ts';
import type { Clip } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { SCHIMPFWOERTER, schimpfwoerterFinden } from './schimpfwoerter.ts';
import { stummKeyframes } from './stummstellen.ts';

const clip = (felder: Partial<Clip>): Clip => ({
  ...neuerClip({ type: 'media', assetId: 'a', trackId: 'v1', start: 0, out: 20, label: '', color: '' }),
  volume: 0.5,
  ...felder,
});
/**
 * The second word runs past the clip's `out` of 20, so its silence has to last to the very end,
 * without a ramp back up.
 */
const WORTE = [
  { von: 6, bis: 6.5 },
  { von: 19.6, bis: 20.4 },
];
const kf = {
  volume: [
    { t: 0, v: 0.5 },
    { t: 1.6, v: 2 },
    { t: 20, v: 0.5 },
  ],
};

it.each<[string, Partial<Clip>]>([
  ['quieter', {}],
  ['four times as fast', { speed: 4 }],
  [
    'moved by a curve with a point inside a word',
    {
      kf: {
        volume: [
          { t: 0, v: 0.5, raus: [0.5, 0] },
          { t: 6.2, v: 2 },
        ],
      },
    },
  ],
  [
    'moved by a held keyframe',
    {
      kf: {
        volume: [
          { t: 0, v: 0.5, halt: true },
          { t: 15, v: 2 },
        ],
      },
    },
  ],
  ['fast with keyframes', { speed: 2, kf }],
  [
    'ramped',
    {
      tempoKurve: [
        [0, 1],
        [1, 5],
      ],
    },
  ],
])('a clip that is %s is silent in its words up to its end, and elsewhere as loud as before', (_, felder) => {
  const vorher = clip(felder);
  const volume = stummKeyframes(vorher, WORTE);
  const nachher = { ...vorher, kf: { volume } };
  const ende = clipDauer(vorher);
  // The same words in clip time, found by what the clip plays.
  const still = (t: number) => clipWert(nachher, 'volume', t) === 0;
  // Dividing by 1999 puts the last of the 2000 samples on the clip's end.
  const zeiten = Array.from({ length: 2000 }, (_, i) => (i * ende) / 1999);
  const stille = zeiten.filter(still);
  expect(still(ende)).toBe(true);
  expect(stille.length).toBeGreaterThan(20);
  // A ramp takes 0.02 seconds and samples of a 20 second clip lie 0.01 apart, so 0.04 leaves out
  // the ramps and little else.
  for (const t of zeiten)
    if (!stille.some((s) => Math.abs(s - t) < 0.04))
      expect(clipWert(nachher, 'volume', t)).toBeCloseTo(clipWert(vorher, 'volume', t), 2);
  // Once more changes nothing.
  const nochmal = volume.map(({ t, v }) => ({ t, v: expect.closeTo(v) }));
  // The second run drops the points of the first, ramps included, and sets them anew from the same
  // volume.
  expect(stummKeyframes(nachher, WORTE)).toEqual(nochmal);
});

it('a word at the very start is muted from there on, and two that follow at once stay silent between', () => {
  // At four times the speed the words lie at 0 to 0.25 and 0.275 to 0.5: a gap of 0.025 is less
  // than two ramps, so they become one.
  const volume = stummKeyframes(clip({ speed: 4 }), [
    { von: 0, bis: 1 },
    { von: 1.1, bis: 2 },
  ]);
  expect(volume).toEqual([
    { t: 0, v: 0 },
    { t: 0.5, v: 0 },
    { t: 0.52, v: 0.5 },
  ]);
});

it('listed words are found in any spelling, with a star also longer ones', () => {
  const woerter = ['Scheisse,', 'Mist!', 'Blödmann', 'blod', '…', 'Shitake'].map((text, i) => ({
    text,
    von: i,
    bis: i + 0.5,
  }));
  const finden = (...eigene: string[]) =>
    schimpfwoerterFinden(woerter, [...SCHIMPFWOERTER, ...eigene]).map(({ wort, eintrag }) => [wort, eintrag]);
  // An entry whose normal form is empty must match nothing, or a lone star would begin every word.
  expect(finden('*', ' ')).toEqual([['Scheisse,', 'scheiße']]);
  expect(finden('blöd*')).toEqual([
    ['Scheisse,', 'scheiße'],
    ['Blödmann', 'blöd*'],
    ['blod', 'blöd*'],
  ]);
  // With their margins the words end at 1.33 and begin at 1.32, so they form one spot, which keeps
  // the entry of the first.
  const nah = [
    { text: 'Fuck', von: 1, bis: 1.3 },
    { text: 'shit', von: 1.35, bis: 1.6 },
  ];
  expect(schimpfwoerterFinden(nah)).toEqual([
    { von: 0.97, bis: expect.closeTo(1.63), wort: 'Fuck shit', eintrag: 'fuck' },
  ]);
});
