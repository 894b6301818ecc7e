import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { tonversatzText } from './tonversatz.ts';

test.each([
  ['the sound', 'a1', 1.5, 'Der Ton auf A1 kommt jetzt 1,50 s nach seinem Bild.'],
  ['the picture', 'v1', 1.5, 'Der Ton auf A1 kommt jetzt 1,50 s vor seinem Bild.'],
  ['both', '', 1.5, ''],
])('when %s was moved after they were split, a sentence names it', (_, spur, weite, text) => {
  const { store, a, legen } = schnittplatz();
  a.audioTrennen(legen('v1', 2));
  const { tracks, clips } = store.getState().project;
  const nachher = clips.map((clip) =>
    !spur || clip.trackId === spur ? { ...clip, start: clip.start + weite } : clip,
  );
  expect(tonversatzText(tracks, clips, nachher)).toBe(text);
});
