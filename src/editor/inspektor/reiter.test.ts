/*
 * Pins down which tabs a clip is offered and which of them opens. Three samples do for all cases:
 * a video, the same video without sound, and a sound.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { type Reitername, reiterFuer, reiterWahl } from './reiter.ts';

const video = medium('v', 'video');
const stumm = { ...video, hasAudio: false };
const ton = medium('a', 'audio');

test('a clip has only tabs that do something for it', () => {
  const namen = (von: typeof video | undefined) => reiterFuer(von).map(({ name }) => name);
  expect(namen(video)).toEqual(['Video', 'Audio', 'Tempo', 'Anim.', 'Farbe']);
  expect(namen(ton)).toEqual(['Audio', 'Tempo']);
  expect(namen(stumm)).toEqual(['Video', 'Tempo', 'Anim.', 'Farbe']);
  // No medium at all is treated like a silent video: nothing says that it has sound, and nothing
  // says that it is a sound without a picture.
  expect(namen(undefined)).toEqual(namen(stumm));
});

test.each<[was: string, wahl: Partial<Parameters<typeof reiterWahl>[0]>, reiter: Reitername]>([
  ['a video opens on its picture', {}, 'video'],
  ['a sound on its sound, whatever was open', { medium: ton, offen: 'tempo' }, 'audio'],
  ['the open tab stays for the next clip', { offen: 'tempo' }, 'tempo'],
  ['one that the next clip lacks gives way to its first', { medium: stumm, offen: 'audio' }, 'video'],
  ['the audio area shows the sound', { bereich: 'audio', offen: 'tempo' }, 'audio'],
  ['but leaves a silent clip alone', { medium: stumm, bereich: 'audio', offen: 'tempo' }, 'tempo'],
  ['a preset wins', { bereich: 'audio', vorgabe: 'video', offen: 'tempo' }, 'video'],
])('%s', (_, wahl, reiter) => {
  // The case is spread last, so it overrides the defaults. The first case, `{}`, therefore means a
  // video with no tab open yet, where the first tab on offer wins.
  expect(reiterWahl({ offen: null, medium: video, bereich: 'schnitt', ...wahl })).toBe(reiter);
});
