/*
 * Checks dragging tiles onto the timeline against the shared editor store: first what
 * `ablageVorschau` promises while a tile hovers, then what `ablegen` does to the project and
 * writes in the status line. Each test starts from a new project with three media, since the store
 * outlives a test. Clips are laid through store actions, the drop runs, and the state is then read
 * afresh.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { medium } from '../../../../tests/schnittplatz.ts';
import { geltendeUebergaenge } from '../../../lib/bild/uebergang.ts';
import { neuesProjekt } from '../../../lib/projekt/neu.ts';
import type { Spur } from '../../../lib/projekt/typen.ts';
import { clipEnde } from '../../../lib/tempo/dauer.ts';
import { nahtSuchen } from '../../../lib/uebergaenge/naht.ts';
import { editorStore } from '../../store/store.ts';
import type { Ziehdaten } from '../../ziehen/ziehdaten.ts';
import { ablegen } from './ablegen.ts';
import { ablageVorschau } from './vorschau.ts';

/**
 * A function rather than a constant: a state object fetched before an action would still hold the
 * old project.
 */
const stand = () => editorStore.getState();
const spur = (id: string): Spur => stand().project.tracks.find((eine) => eine.id === id)!;
/**
 * The patch sets start and track again after `addClip`, so clips may overlap here whatever place
 * was found for them. With `out` 4 at start 3, the clip covers 3 to 7.
 */
const film = (start: number, out: number): string => {
  const id = stand().addClip('film', 'v1', start)!;
  stand().patchClip(id, { out, start, trackId: 'v1' });
  return id;
};

// The project has to be loaded before the media, because they are added to the one that is open.
beforeEach(() => {
  stand().loadProject(neuesProjekt(), null);
  stand().addAsset(medium('film', 'video'));
  stand().addAsset(medium('stumm', 'video', { hasAudio: false }));
  stand().addAsset(medium('musik', 'audio'));
});

describe('the preview of a dragged tile', () => {
  // Reduces a landing place to kind, short name, seconds and whether the track is new; null passes
  // through unchanged.
  const ziel = (payload: Ziehdaten, spurId: string) => {
    const platz = ablageVorschau(stand().project, payload, spur(spurId), 1);
    return platz && [platz.art, platz.name, platz.dauer, platz.neu];
  };

  // Where the lane's kind doesn't suit the tile, the wish for that lane is dropped and a track of
  // the right kind is searched for: the silent film over A1 ends up on V1.
  test.each<[string, Ziehdaten, string, unknown]>([
    ['a film on a picture track', { kind: 'asset', assetId: 'film' }, 'v2', ['video', 'V2', 10, false]],
    ['its sound on a sound track', { kind: 'asset', assetId: 'film' }, 'a1', ['audio', 'A1', 10, false]],
    [
      'a silent film over a sound track',
      { kind: 'asset', assetId: 'stumm' },
      'a1',
      ['video', 'V1', 10, false],
    ],
    ['music over a picture track', { kind: 'asset', assetId: 'musik' }, 'v1', ['audio', 'A1', 10, false]],
    ['a title over a sound track', { kind: 'text' }, 'a2', ['video', 'V1', 4, false]],
    ['a file that is gone', { kind: 'asset', assetId: 'weg' }, 'v1', null],
    ['a filter', { kind: 'filter', id: 'warm' }, 'v1', null],
  ])('shows %s where it will land', (_, payload, spurId, erwartet) => {
    expect(ziel(payload, spurId)).toEqual(erwartet);
  });

  test('shows a new track where all others are taken', () => {
    // Both films cover 0 to 10, so a title from 1 to 5 finds neither picture track free.
    for (const id of ['v1', 'v2']) stand().addClip('film', id, 0);
    expect(ziel({ kind: 'text' }, 'v1')).toEqual(['video', 'V3', 4, true]);
  });
});

describe('a dropped transition', () => {
  const fallenLassen = (zeit: number) => {
    const naht = nahtSuchen(stand().project.clips, zeit, 60);
    ablegen({ kind: 'transition', type: 'fade' }, { spur: spur('v1'), zeit, clipId: null, naht });
  };

  // The drop at 0.5 falls in the gap between 0.4 and 0.7. One more entry in `past` means that
  // closing the gap and setting the transition are undone together.
  test('closes the gap under it and fits between short clips', () => {
    const a = film(0, 0.4);
    const b = film(0.7, 0.4);
    const schritte = stand().past.length;
    fallenLassen(0.5);
    expect(stand().past).toHaveLength(schritte + 1);
    const { clips, transitions } = stand().project;
    expect(transitions).toMatchObject([{ aClipId: a, bClipId: b, duration: expect.closeTo(0.32) }]);
    expect(clips.find(({ id }) => id === b)?.start).toBe(clipEnde(clips.find(({ id }) => id === a)!));
    expect(stand().statusMessage).toBe('Übergang gesetzt (0,32 s). Dauer änderst du rechts im Inspector.');
    expect(stand().selectedTransitionId).toBe(transitions[0]?.id);
  });

  // The shared second from 3 to 4 is taken off the end of the first clip; the second keeps its
  // place.
  test('makes two clips touch that overlap', () => {
    const a = film(0, 4);
    const b = film(3, 4);
    fallenLassen(3);
    const { clips } = stand().project;
    expect(clips.map((clip) => [clip.id, clip.start, clipEnde(clip)])).toEqual([
      [a, 0, 3],
      [b, 3, 7],
    ]);
    expect(geltendeUebergaenge(stand().project)).toHaveLength(1);
  });

  // The unchosen clip from 6 to 8 touches the third one, yet that cut stays bare, and the clip at
  // 9 touches nothing. Choosing in reverse doesn't change the order of the result.
  test('goes on all cuts between the chosen clips, in one step', () => {
    const [a, b, c, d] = [0, 2, 4, 9].map((start) => film(start, 2)) as [string, string, string, string];
    film(6, 2);
    stand().select([d, c, b, a]);
    const schritte = stand().past.length;
    fallenLassen(4);
    expect(stand().past).toHaveLength(schritte + 1);
    const { transitions } = stand().project;
    expect(transitions.map(({ aClipId, bClipId }) => [aClipId, bClipId])).toEqual([
      [a, b],
      [b, c],
    ]);
    expect(stand().statusMessage).toBe('2 Übergänge zwischen den gewählten Clips gesetzt.');
  });

  test('says what it needs where no two clips touch', () => {
    film(0, 2);
    film(3, 2);
    fallenLassen(2);
    expect(stand().project.transitions).toEqual([]);
    expect(stand().statusMessage).toMatch(/^Ein Übergang braucht zwei Clips/);
  });
});

test('a look goes onto the clip that lies under it', () => {
  const clip = film(0, 2);
  // The time lies just past the clip's end at 2, within the 0.01 s that `zielclip` tolerates.
  ablegen({ kind: 'look', id: 'kino' }, { spur: spur('v1'), zeit: 2.005, clipId: null, naht: null });
  expect(stand().project.clips.find(({ id }) => id === clip)?.grade).toMatchObject({
    look: 'kino',
    lookStaerke: 1,
  });
});

test.each<[Ziehdaten, string]>([
  [{ kind: 'look', id: 'kino' }, 'Den Look auf einen Videoclip ziehen.'],
  [{ kind: 'eigenfilter', id: 'meiner' }, 'Den Filter auf einen Videoclip ziehen.'],
  [{ kind: 'filter', id: 'warm' }, 'Filter gehen nur auf Video und Bilder.'],
  [{ kind: 'effekt', id: 'vignette' }, 'Effekte gehen nur auf Video und Bilder.'],
])('titles and music refuse what changes a picture: %o', (payload, text) => {
  for (const clipId of [stand().addTextClip('v2', 0), stand().addClip('musik', 'a1', 0)]) {
    const { clips } = stand().project;
    // Emptied so that the message from the first clip can't pass for that of the second.
    stand().setStatus('');
    ablegen(payload, { spur: spur('v1'), zeit: 0, clipId, naht: null });
    expect(stand().statusMessage).toBe(text);
    // The same array, not merely an equal one: a refusal writes nothing to the clips.
    expect(stand().project.clips).toBe(clips);
  }
});

test.each<[Ziehdaten, RegExp]>([
  [{ kind: 'animation', id: 'einfliegen', seite: 'ein' }, /^Animationen gehen nur/],
  [{ kind: 'transition', type: 'fade' }, /^Übergänge gehen nur/],
])('music takes nothing that moves a picture: %o', (payload, text) => {
  const [a, b] = [0, 10].map((start) => stand().addClip('musik', 'a1', start)!);
  const { project } = stand();
  const [links, rechts] = [a, b].map((id) => project.clips.find((clip) => clip.id === id)!);
  // The seam at 10 is a real one between two touching pieces, so the refusal comes from the sound
  // track and not from a missing seam.
  ablegen(payload, { spur: spur('a1'), zeit: 10, clipId: b!, naht: { a: links!, b: rechts!, zeit: 10 } });
  expect(stand().statusMessage).toMatch(text);
  expect(stand().project).toBe(project);
});

test.each([
  ['stumm', 'a1', '„stumm" hat keinen Ton und liegt deshalb auf „V1".'],
  ['musik', 'v1', '„musik" hat kein Bild und liegt deshalb auf „A1".'],
])('%s on %s says why it went elsewhere', (assetId, spurId, text) => {
  // The callback is never run, which keeps the scrolling to the new clip, and its search in the
  // page, out of the test.
  vi.stubGlobal('requestAnimationFrame', () => 0);
  ablegen({ kind: 'asset', assetId }, { spur: spur(spurId), zeit: 0, clipId: null, naht: null });
  expect(stand().statusMessage).toBe(text);
});
