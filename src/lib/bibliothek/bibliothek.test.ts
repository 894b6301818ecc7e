/*
 * Checks how library files get their category from folders, length and transparency, and which of
 * them are marked as copies.
 */
import { expect, it } from 'vitest';
import { doppelteMarkieren } from './doppelte.ts';
import { einsortieren } from './einsortieren.ts';
import type { Bibliothekseintrag } from './typen.ts';

// The innermost folder that gives a hint wins, so "Lachen" beats "Musik". A hint that doesn't suit
// the kind of file is dropped: "Memes" can't hold a sound, so its 60 seconds make it music.
it.each([
  ['SFX/a.wav', 'audio', 60, false, 'soundeffekt'],
  ['a.wav', 'audio', 60, false, 'musik'],
  ['a.wav', 'audio', 5, false, 'soundeffekt'],
  ['Memes/Funny Sounds/a.wav', 'audio', 60, false, 'musik'],
  ['Musik\\Lachen\\a.wav', 'audio', 60, false, 'reaktion'],
  ['Images & PNG/a.png', 'image', 5, true, 'overlay'],
  ['Images & PNG/a.png', 'image', 5, false, 'bild'],
  ['Videos/a.mov', 'video', 5, true, 'overlay'],
  ['Green Screen/a.mp4', 'video', 5, false, 'greenscreen'],
  ['Music/a.mp4', 'video', 5, false, 'video'],
] as const)('sorts %s (%s, %d s, transparent: %s) as %s', (pfad, art, duration, hasAlpha, kategorie) => {
  expect(einsortieren(pfad, art, { duration, hasAlpha })).toBe(kategorie);
});

it('marks a copy by its name, size and length', () => {
  const datei = (name: string, bytes = 9) =>
    ({ pfad: `/${name}`, name, bytes, dauer: 1 }) as Bibliothekseintrag;
  // The first file in the list counts as the original, even with a number in its name. "clip-3"
  // differs in size, and "Clip2" has no separator before its digit, so the digit stays part of the
  // name.
  const alle = [datei('Clip (2).mp4'), datei('clip.mp4'), datei('clip-3.mp4', 8), datei('Clip2.mp4')];
  expect(
    doppelteMarkieren(alle).map((einer) => ('doppeltVon' in einer ? einer.doppeltVon : undefined)),
  ).toEqual([undefined, '/Clip (2).mp4', undefined, undefined]);
});
