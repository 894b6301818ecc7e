/*
 * Follows one small film through the four questions that can be asked of it: what is seen, what is
 * seen or heard, what is needed at all, and what makes the picture at a time. The second track is
 * hidden, so its clips count only where they sound or cut out another.
 */
import { expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuerClip } from '../clip/bauen.ts';
import { neuesProjekt } from '../projekt/neu.ts';
import type { Clip, Uebergang } from '../projekt/typen.ts';
import { clipsImBild, filmclips, gebrauchteClips, sichtbareClips } from './filmclips.ts';

const clip = (id: string, trackId: string, start: number, felder: Partial<Clip> = {}): Clip => ({
  ...neuerClip({ type: 'media', assetId: 'bild', trackId, start, out: 2, label: '', color: '' }),
  ...felder,
  id,
});
const ids = (clips: readonly Clip[]) => clips.map(({ id }) => id).join(' ');

test('a hidden track still cuts out what lies below and is still heard, and own transitions belong to the film', () => {
  const projekt = neuesProjekt('Film');
  const film = {
    ...projekt,
    assets: {
      bild: medium('bild', 'video', { hasAudio: false }),
      rede: medium('rede', 'video'),
      blitz: medium('blitz', 'video', { hasAudio: false }),
    },
    tracks: projekt.tracks.map((spur) => ({ ...spur, hidden: spur.id === 'v2' })),
    clips: [
      clip('a', 'v1', 0, { spurmatte: 'luma' }),
      clip('b', 'v1', 2),
      clip('matte', 'v2', 1),
      clip('verborgen', 'v2', 3),
      clip('gehoert', 'v2', 5, { assetId: 'rede' }),
      clip('aus', 'v1', 7, { disabled: true }),
    ],
    transitions: [
      { id: 't', trackId: 'v1', aClipId: 'a', bClipId: 'b', type: 'custom', duration: 1, assetId: 'blitz' },
    ] as Uebergang[],
  };
  expect(ids(sichtbareClips(film))).toBe('a b');
  expect(ids(filmclips(film))).toBe('a b gehoert');
  // `verborgen` is missing, as it is silent, hidden and cuts out nothing.
  expect(ids(gebrauchteClips(film))).toBe('a b gehoert uebergang t matte');
  // At 1.5 the matte comes before the clip it cuts. The transition's video never appears, because
  // only clips on the project's own tracks are kept.
  expect([0.5, 1.5, 2.5, 3.5, 5.5].map((zeit) => ids(clipsImBild(film, zeit)))).toEqual([
    'a',
    'matte a',
    'b',
    'b',
    '',
  ]);
});
