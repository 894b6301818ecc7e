/*
 * Checks what happens to a clip beside a talk that is being cut: 'geschnitten' for what belongs to
 * the talk, 'ganz' for an insert and 'laeuftWeiter' for sound that is independent of it.
 * begleitungSuche takes the project and the clips being cut, and returns a function that judges
 * one clip at a time. The waveforms are made up, with 30 values for each second, and differ only
 * in who is loud when. Track, length, kind of file and keying vary beside them, as the sound alone
 * does not settle each case.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { medienClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip, Medium } from '../projekt/typen.ts';
import { begleitungSuche } from './begleitung.ts';

const DAUER = 60;
const welle = (laut: (i: number) => number) => Array.from({ length: 30 * DAUER }, (_, i) => laut(i));

/** The waveform of somebody who speaks in words and pauses of many lengths; another `n` is another talk. */
const rede = (n: number) =>
  welle((i) => (Math.sin(i / (4 + n)) + Math.sin(i / (11 - n) + n) > -0.3 ? 0.8 : 0.01));
/**
 * The one talk that the cases below share; rede with another number stands for somebody who says
 * something else.
 */
const talk = rede(1);
/**
 * Lets one of two speakers through in turns of 300 values, or ten seconds, and turns the other
 * down to 0.01. It is made to be passed to map, which supplies the index.
 */
const abwechselnd = (wer: boolean) => (laut: number, i: number) => (i % 600 < 300 === wer ? laut : 0.01);

// The columns are the name, the track, changes to the file, changes to the clip and the verdict.
// Neighbouring rows often differ in one trait: a silent picture of full length is cut along, while
// one of five seconds stays whole. The recorder and the music have the same waveform, and only the
// track a2 sets them apart. Fifteen values put in front are the half second out of step.
test.each<[string, string, Partial<Medium>, Partial<Clip>, string]>([
  ['a second camera', 'v2', { peaks: talk.map((laut) => 0.3 * laut + 0.05) }, {}, 'geschnitten'],
  ['a recorder', 'a1', { peaks: talk }, {}, 'geschnitten'],
  [
    'a recorder that lies half a second out of step',
    'a1',
    { peaks: [...rede(2).slice(0, 15), ...talk.slice(0, -15)] },
    {},
    'geschnitten',
  ],
  ['a recording that nobody has heard yet', 'v2', {}, { out: 5 }, 'geschnitten'],
  ['a silent recording of the screen', 'v2', { hasAudio: false }, {}, 'geschnitten'],
  ['a keyed person', 'v2', { peaks: rede(4) }, { out: 5, chroma: { an: true } }, 'geschnitten'],
  [
    'an insert with the noise of a street',
    'v2',
    { peaks: welle((i) => 0.3 + (i % 7) / 50) },
    { out: 5 },
    'ganz',
  ],
  ['a silent insert', 'v2', { hasAudio: false }, { out: 5 }, 'ganz'],
  ['a narration', 'a1', { peaks: rede(4) }, {}, 'laeuftWeiter'],
  ['music', 'a2', { peaks: talk }, {}, 'laeuftWeiter'],
])('beside a talk that gets shorter: %s', (_, spur, felder, clip, art) => {
  const assets = {
    talk: medium('talk', 'video', { duration: DAUER, peaks: talk }),
    anderes: medium('anderes', spur.startsWith('a') ? 'audio' : 'video', { duration: DAUER, ...felder }),
  };
  const gespraech = medienClip(assets, assets.talk, { trackId: 'v1', start: 0 });
  // The changes come last, so an out of 5 wins over the one that medienClip sets.
  const daneben = { ...medienClip(assets, assets.anderes, { trackId: spur, start: 0 }), ...clip };
  const projekt = { ...neuesProjekt(), assets, clips: [gespraech, daneben] };
  expect(begleitungSuche(projekt, [gespraech])(daneben)).toBe(art);
});

test('who answers a talk on a microphone of his own belongs to it', () => {
  // The two are never loud at the same time, so neither waveform contains the other. What ties
  // them together is that one speaks where the other pauses.
  const [eine, andere] = [talk.map(abwechselnd(true)), rede(4).map(abwechselnd(false))];
  const assets = {
    a: medium('a', 'video', { duration: DAUER, peaks: eine }),
    b: medium('b', 'audio', { duration: DAUER, peaks: andere }),
  };
  const clips = [
    medienClip(assets, assets.a, { trackId: 'v1', start: 0 }),
    medienClip(assets, assets.b, { trackId: 'a1', start: 0 }),
  ];
  expect(begleitungSuche({ ...neuesProjekt(), assets, clips }, [clips[0]!])(clips[1]!)).toBe('geschnitten');
});

// 48 seconds give only 12 turns, in the order 0, 1, 0, 1, 1, 2, 1, 2, 2, 3, 2, 3. The first and
// the last person never follow each other there, yet they must be found to belong together.
test.each([48, 600])(
  'four people on clean microphones belong together after %i s, a song does not',
  (dauer) => {
    // Each speaks for some seconds, then another one.
    const reihe = Array.from({ length: dauer / 4 }, (_, i) => (i * i + (i >> 2)) % 4);
    // 120 values are four seconds, the length of one turn in reihe. Outside their own turns a
    // person's waveform stays at 0.01.
    const peaks = (wer: number) =>
      Array.from({ length: 30 * dauer }, (_, i) =>
        reihe[Math.floor(i / 120)] === wer && Math.sin(i / (4 + wer)) + Math.sin(i / 11 + wer) > -0.3
          ? 0.8
          : 0.01,
      );
    // Person 0 is the film and the others are sound files. The song moves between 0.4 and 0.75 and
    // so never pauses for anybody.
    const assets = {
      ...Object.fromEntries(
        [0, 1, 2, 3].map((wer) => [
          `p${wer}`,
          medium(`p${wer}`, wer ? 'audio' : 'video', { duration: dauer, peaks: peaks(wer) }),
        ]),
      ),
      lied: medium('lied', 'audio', {
        duration: dauer,
        peaks: Array.from({ length: 30 * dauer }, (_, i) => 0.4 + (i % 15) / 40),
      }),
    } as Record<string, Medium>;
    // On a2 the song could run on for its track alone; on a5 its sound has to decide.
    const spuren = { p0: 'v1', p1: 'a1', p2: 'a3', p3: 'a4', lied: 'a5' };
    const neu = neuesProjekt();
    const ton = neu.tracks.find(({ id }) => id === 'a1')!;
    const tracks = [
      ...neu.tracks,
      ...['a3', 'a4', 'a5'].map((id, i) => ({ ...ton, id, name: id.toUpperCase(), index: 2 + i })),
    ];
    const clips = Object.entries(spuren).map(([id, trackId]) =>
      medienClip(assets, assets[id]!, { trackId, start: 0 }),
    );
    const begleitung = begleitungSuche({ ...neu, tracks, assets, clips }, [clips[0]!]);
    // The film itself is judged too and counts among the four that are cut. The song comes last
    // because the clips follow the order of spuren.
    expect(clips.map(begleitung)).toEqual([...Array(4).fill('geschnitten'), 'laeuftWeiter']);
  },
);

test('a microphone belongs to the talk that it hears from afar, however fast that plays', () => {
  // The microphone's own speaker reaches 0.24 and the talk behind him only 0.12, so the shared
  // part is the quieter one.
  const assets = {
    a: medium('a', 'video', { duration: DAUER, peaks: talk }),
    b: medium('b', 'audio', {
      duration: DAUER,
      peaks: rede(4).map((laut, i) => 0.3 * laut + 0.15 * talk[i]!),
    }),
  };
  // Both clips get the same speed and stay in step, though the waveforms pass four times as fast.
  const clips = [
    { ...medienClip(assets, assets.a, { trackId: 'v1', start: 0 }), speed: 4 },
    { ...medienClip(assets, assets.b, { trackId: 'a1', start: 0 }), speed: 4 },
  ];
  expect(begleitungSuche({ ...neuesProjekt(), assets, clips }, [clips[0]!])(clips[1]!)).toBe('geschnitten');
});

/** A song: it is never quiet. */
const lied = welle((i) => 0.4 + (i % 15) / 40);

// The first and the last row have the same speech and differ only in the kind of the film file.
// Speech belongs to a camera without sound, but not to a photo.
test.each<[string, Partial<Medium>, number[], string]>([
  ['what is said beside a camera without sound', {}, talk, 'geschnitten'],
  ['a song beside a camera without sound', {}, lied, 'laeuftWeiter'],
  ['what is said beside a photo', { kind: 'image' }, talk, 'laeuftWeiter'],
])('when the film gets shorter: %s', (_, felder, peaks, art) => {
  // The film has no sound in any row, since the photo changes only its kind. There is no second
  // waveform to compare, so what the sound file itself is like has to count.
  const assets = {
    film: medium('film', 'video', { duration: DAUER, hasAudio: false, ...felder }),
    ton: medium('ton', 'audio', { duration: DAUER, peaks }),
  };
  const film = medienClip(assets, assets.film, { trackId: 'v1', start: 0 });
  const ton = medienClip(assets, assets.ton, { trackId: 'a1', start: 0 });
  expect(begleitungSuche({ ...neuesProjekt(), assets, clips: [film, ton] }, [film])(ton)).toBe(art);
});
