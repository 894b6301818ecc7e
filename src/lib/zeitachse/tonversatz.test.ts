/*
 * Checks the sentence that names sound which a move has parted from its picture, by comparing a
 * project before the move with the clips and tracks after it. The scenes are built through the
 * store or taken from a ready project, then clips are moved in copies, so the state before stays
 * intact for the comparison. An empty text means that nothing has lost its picture.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { drehtag } from '../../../tests/zufall/drehtag.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { spurKuerzel } from './masse.ts';
import { spurNeu } from './platzierung.ts';
import { tonversatzText } from './tonversatz.ts';

/** A camera with its sound split off, a second camera, and a recorder that has heard the same. */
function interview() {
  const { store, a, legen } = schnittplatz();
  // Loud and quiet alternate irregularly: place 4 gives 64 and is quiet, place 5 gives 125 % 101 =
  // 24 and is loud. Both files get the same peaks, so they can be matched by ear.
  const peaks = Array.from({ length: 300 }, (_, i) => (i ** 3 % 101 < 55 ? 0.8 : 0.01));
  a.updateAsset('video', { peaks, aufnahme: 'gespraech' });
  a.updateAsset('audio', { peaks, aufnahme: 'gespraech' });
  // The split sound takes A1 first, so the recorder laid at the same second is found on A3.
  a.audioTrennen(legen('v1', 2));
  legen('v2', 2, { muted: true });
  a.addClip('audio', 'a1', 2);
  return store.getState().project;
}

// The sign is that of the sound against its picture: cameras moved by 1.5 leave the sound 1.5 s
// early. One camera may go while the other still shows what is heard, and 0.08 s stays within the
// second allowed to a recorder.
test.each([
  ['the split sound', ['A1'], 1.5, 'Der Ton auf A1 kommt jetzt 1,50 s nach seinem Bild.'],
  ['one camera', ['V2'], 1.5, ''],
  ['both cameras', ['V1', 'V2'], 1.5, 'Der Ton auf A1 und A3 kommt jetzt 1,50 s vor seinem Bild.'],
  ['the recorder, to bring it in step,', ['A3'], 0.08, ''],
  ['the recorder by mistake', ['A3'], -1.5, 'Der Ton auf A3 kommt jetzt 1,50 s vor seinem Bild.'],
  ['everything', ['V1', 'V2', 'A1', 'A3'], 1.5, ''],
])('when %s was moved, a sentence names the sound that has lost its picture', (_, spuren, weite, text) => {
  const vorher = interview();
  const spur = (clip: Clip) => spurKuerzel(vorher.tracks.find(({ id }) => id === clip.trackId)!);
  const nachher = vorher.clips.map((clip) =>
    spuren.includes(spur(clip)) ? { ...clip, start: clip.start + weite } : clip,
  );
  expect(tonversatzText(vorher, { ...vorher, clips: nachher })).toBe(text);
});

test('a microphone that is laid where it belongs has found its picture', () => {
  const projekt = drehtag('ein Interview mit zwei Ansteckmikrofonen');
  const assets = Object.fromEntries(
    Object.entries(projekt.assets).map(([id, medium]) => [id, { ...medium, aufnahme: 'gespraech' }]),
  );
  const mit = (start: number): Projekt => ({
    ...projekt,
    assets,
    clips: projekt.clips.map((clip) => (clip.id === 'ansteck1' ? { ...clip, start } : clip)),
  });
  // Both ways cover 3 s, more than a recorder is allowed, so only being in step afterwards keeps
  // the first one silent.
  expect(tonversatzText(mit(3), mit(0))).toBe('');
  expect(tonversatzText(mit(0), mit(3))).toBe('Der Ton auf A2 kommt jetzt 3,00 s nach seinem Bild.');
});

test('sound that went to a new track is named by that', () => {
  const vorher = interview();
  const neue = spurNeu(vorher.tracks, 'audio');
  const nachher = vorher.clips.map((clip) =>
    clip.assetId === 'audio' ? { ...clip, trackId: neue.id, start: 6 } : clip,
  );
  // The new track must be handed over too, as its label comes from there; from 2 to 6 makes the 4
  // s.
  expect(tonversatzText(vorher, { tracks: [...vorher.tracks, neue], clips: nachher })).toBe(
    'Der Ton auf A4 kommt jetzt 4,00 s nach seinem Bild.',
  );
});

test('an answer that is heard before it is seen keeps its picture when it is moved as a whole', () => {
  const { store, a, legen } = schnittplatz();
  // Every 101 peaks it sounds the same: the picture before the answer could be that of its sound, too.
  const peaks = Array.from({ length: 300 }, (_, i) => (i ** 3 % 101 < 55 ? 0.8 : 0.01));
  a.updateAsset('video', { peaks, aufnahme: 'gespraech' });
  a.updateAsset('audio', { peaks, aufnahme: 'gespraech' });
  const spaeter = 101 / 30;
  legen('v1', 0, { out: 4 });
  const bild = legen('v1', 4, { in: 4 + spaeter });
  const ton = a.addClip('audio', 'a1', 3.6)!;
  // File time runs ahead of the timeline by the same 101 / 30 s as in the second picture, but the
  // sound begins 0.4 s earlier, over the end of the first.
  a.patchClip(ton, { in: 3.6 + spaeter, start: 3.6 });
  const { project } = store.getState();
  const nachher = project.clips.map((clip) =>
    [bild, ton].includes(clip.id) ? { ...clip, start: clip.start + 20 } : clip,
  );
  // The first picture stays 20 s behind, yet its 0.4 s under the sound don't count as a loss,
  // because the answer's own picture follows directly.
  expect(tonversatzText(project, { ...project, clips: nachher })).toBe('');
});
