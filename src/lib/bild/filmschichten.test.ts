/*
 * Checks how clips, transitions and mattes become layers, and that the monitor and the export's
 * sections agree on which clips a frame shows. The first tests write layers as short strings; the
 * later ones compare clip ids frame by frame, with cuts that don't fall on whole frames.
 */
import { expect, test } from 'vitest';
import { neuerClip } from '../clip/bauen.ts';
import { filmabschnitte } from '../export/filmplan.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip } from '../projekt/typen.ts';
import { filmschichten, fragezeitFuer, schichtclips, teilclips } from './filmschichten.ts';

const clip = (id: string, trackId: string, start: number, ende: number, felder: Partial<Clip> = {}) => ({
  ...neuerClip({ type: 'media', trackId, start, out: ende - start, label: '', color: '' }),
  ...felder,
  id,
});
const wechsel = (aClipId: string, bClipId: string) => ({
  ...{ id: aClipId + bClipId, trackId: '', aClipId, bClipId },
  ...{ type: 'fade', duration: 1 },
});

/** The layers in the middle of a transition from a to b: what shows, in which mode, and what cuts it. */
function schichten(a: Partial<Clip>, b: Partial<Clip>, ...darueber: Clip[]) {
  const clips = [clip('a', 'v1', 0, 4, a), clip('b', 'v1', 4, 8, b), ...darueber];
  // The second transition counts only where a test lays both `m` and `n` on the track above.
  const transitions = [wechsel('a', 'b'), wechsel('m', 'n')];
  const ids = (liste: Clip[]) => liste.map(({ id }) => id).join('');
  // A layer reads as its clips, its blend mode and its matte. Without a matte the string ends in a
  // space, which the expected values must keep.
  return filmschichten({ ...neuesProjekt(), clips, transitions }, 3.5).map(({ teil, schablone, mischen }) =>
    [
      ids(teilclips(teil)),
      mischen,
      schablone ? `${schablone.art} ${ids(teilclips(schablone.teil))}` : '',
    ].join(' '),
  );
}

const MATTE = { spurmatte: 'alpha' };

// Layers merge if everything that cuts the incoming clip also cuts the outgoing one, and the
// merged layer takes the matte of the outgoing one, hence `mn` in the second case.
test.each<[string, string[], string[]]>([
  ['as a whole', schichten(MATTE, MATTE, clip('m', 'v2', 0, 8)), ['ab normal alpha m']],
  [
    'by a transition above it',
    schichten(MATTE, MATTE, clip('m', 'v2', 0, 4), clip('n', 'v2', 4, 8)),
    ['ab normal alpha mn'],
  ],
  [
    'on the side that has a matte, which may begin with it',
    schichten({}, MATTE, clip('m', 'v2', 4, 8)),
    ['a normal ', 'b normal alpha m'],
  ],
])('a transition is cut %s', (_, ist, soll) => expect(ist).toEqual(soll));

test('a transition is blended as its clips are, each by itself where they differ', () => {
  const multipliziert = { mischen: 'multiplizieren' };
  expect(schichten(multipliziert, multipliziert)).toEqual(['ab multiplizieren ']);
  expect(schichten(multipliziert, {})).toEqual(['a multiplizieren ', 'b normal ']);
});

test('a cut that rounding puts a hair before the middle of a frame shows its own clip, not the one before', () => {
  // The middle of frame 7 is at 7.5 / 30 = 0.25. Frames are asked 0.0002 seconds earlier, at
  // 0.2498, so frame 7 still shows `a` and `b` begins with frame 8.
  const mitte = 0.2499999999999999;
  const clips = [clip('a', 'v1', 0, mitte), clip('b', 'v1', mitte, 1)];
  const gezeigt = filmabschnitte({ ...neuesProjekt(), clips }, 30).map(({ von, schichten }) => [
    von,
    ...schichten.flatMap(schichtclips).map(({ id }) => id),
  ]);
  expect(gezeigt).toEqual([
    [0, 'a'],
    [8, 'b'],
  ]);
});

test('a monitor that stands shows the clips of the film, wherever between two frames they are cut', () => {
  const fps = 30;
  // Counted in frames, the cuts fall at 0, 2.63, 5.26, 7.89 and 8.52, and so on: every fourth clip
  // lasts only 0.63 of a frame.
  const schnitte = Array.from({ length: 60 }, (_, i) => (i * 2.13 + (i % 4) / 2) / fps);
  const clips = schnitte.slice(1).map((ende, i) => clip(`c${i}`, 'v1', schnitte[i]!, ende));
  const transitions = [wechsel('c9', 'c10'), wechsel('c30', 'c31')];
  const projekt = { ...neuesProjekt(), settings: { ...neuesProjekt().settings, fps }, clips, transitions };
  for (const { von, bis, schichten } of filmabschnitte(projekt, fps))
    for (let frame = von; frame < bis; frame++) {
      const monitor = filmschichten(projekt, fragezeitFuer(frame / fps, fps));
      expect(monitor.flatMap(schichtclips), `frame ${frame}`).toEqual(schichten.flatMap(schichtclips));
    }
  // Whoever jumps to a cut wants to see what begins there.
  for (const { id, start } of clips.slice(1, 9))
    expect(filmschichten(projekt, fragezeitFuer(start, fps)).flatMap(schichtclips).at(-1)!.id).toBe(id);
});
