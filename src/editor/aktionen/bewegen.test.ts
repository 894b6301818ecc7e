/*
 * Checks trimming and moving of clips on the timeline, with what follows from it: keyframes, track
 * changes, messages, closing gaps and markers. `lage` gives start, end and track of the clips in
 * order of time, and most expectations are read from it. A trim takes the change of the edge in
 * seconds, a move the distance from the starts noted when the drag began. That is why several
 * tests pass the same starts again and again: the result may depend only on the last distance, not
 * on the steps before it.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { begrenzt } from '../../lib/begrenzt.ts';
import { standBei } from '../../lib/farbe/farbkeyframes.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { quellZeitBei } from '../../lib/tempo/zeiten.ts';

test.each([
  { fall: 'past the start of the timeline', felder: { in: 5, out: 9 }, start: 0.5, um: -1.5, wird: [0, 4.5] },
  { fall: 'past the start of the file', felder: { in: 0, out: 4 }, start: 3, um: -2, wird: [3, 7] },
  { fall: 'at double speed', felder: { in: 4, out: 8, speed: 2 }, start: 5, um: -1, wird: [4, 7] },
  { fall: 'past the end of the clip', felder: { in: 0, out: 4 }, start: 3, um: 9, wird: [6.92, 7] },
  { fall: 'of a still', felder: { assetId: 'image', out: 4 }, start: 3, um: -2, wird: [1, 7] },
])('the left edge dragged $fall: the end stays', ({ felder, start, um, wird }) => {
  const { a, legen, lage } = schnittplatz();
  a.trimClip(legen('v1', start, felder), 'left', um);
  const [von, bis] = lage()[0]!;
  expect(von).toBeCloseTo(wird[0]!);
  expect(bis).toBeCloseTo(wird[1]!);
});

test('a sliver left by a cut doesn’t grow over its neighbour when its edge is touched', () => {
  const { a, legen, lage } = schnittplatz();
  const id = legen('v1', 2, { in: 0, out: 0.05 });
  legen('v1', 2.05, { in: 0.05, out: 4 });
  // The clip is 0.05 s long, less than the 0.08 s that a trim otherwise leaves. Raising it to that
  // length would push its end past the neighbour at 2.05.
  a.trimClip(id, 'right', 0);
  expect(lage()[0]!.slice(0, 2)).toEqual([2, 2.05]);
});

test('both edges of a ramped clip follow the pointer', () => {
  const { a, legen, clip } = schnittplatz();
  const id = legen('v1', 2, {
    tempoKurve: [
      [0, 1],
      [0.5, 4],
      [1, 1],
    ],
  });
  // Under a tempo curve the length doesn't follow from in and out by one division, so the end is
  // measured first and compared with later.
  const ende = clipEnde(clip(id));
  a.trimClip(id, 'right', -1);
  expect(clipEnde(clip(id))).toBeCloseTo(ende - 1);
  a.trimClip(id, 'left', 1);
  expect(clip(id).start).toBeCloseTo(3);
  expect(clipEnde(clip(id))).toBeCloseTo(ende - 1);
});

test.each(['left', 'right'] as const)(
  'trimmed at the %s edge, a ramped clip keeps its keyframes on their pictures, and all come back',
  (kante) => {
    const { a, legen, clip } = schnittplatz();
    const id = legen('v1', 2, {
      tempoKurve: [
        [0, 1],
        [0.5, 4],
        [1, 0.5],
      ],
      kf: { opacity: [0, 1, 2, 3, 4].map((t) => ({ t, v: t / 4 })) },
    });
    const zeiten = () => clip(id).kf!.opacity!.map(({ t }) => t);
    // The moment in the file that each keyframe lies on; this has to stay the same, although the
    // times within the clip may change.
    const bilder = () => zeiten().map((t) => quellZeitBei(clip(id), t));
    const [vorher, gezeigt] = [zeiten(), bilder()];
    a.trimClip(id, kante, kante === 'left' ? 1.5 : -1.5);
    const { in: von, out: bis } = clip(id);
    // Keyframes beyond the trimmed edge are kept, but the clip shows no picture there. Asking for
    // theirs gives the nearest one still inside, hence the clamping to in and out.
    expect(bilder()).toEqual(gezeigt.map((bild) => expect.closeTo(begrenzt(bild, von, bis))));
    a.trimClip(id, kante, kante === 'left' ? -1.5 : 1.5);
    expect(zeiten()).toEqual(vorher.map((t) => expect.closeTo(t)));
  },
);

test('an edge dragged in and out again moves no keyframe and loses none', () => {
  const { a, legen, clip } = schnittplatz();
  const farbKf = [0, 2, 6].map((t) => ({ t, grade: { saettigung: t }, gradeKnoten: [] }));
  const id = legen('v1', 2, {
    kf: { opacity: [0, 1, 3].map((t) => ({ t, v: t / 3 })) },
    farbKf,
    zuschnitt: { x: 0, y: 0, b: 0.5, h: 0.5 },
    zuschnittKf: [0, 1, 4].map((t) => ({ t, x: t / 10, y: 0 })),
  });
  const vorher = clip(id);
  a.trimClip(id, 'left', 2.5);
  // Times count from the start of the clip, so cutting 2.5 s off the left moves them from 0, 1 and
  // 3 to these. The negative ones must not be dropped, or dragging back couldn't restore them.
  expect(clip(id).kf!.opacity!.map((punkt) => punkt.t)).toEqual([-2.5, -1.5, 0.5]);
  // Second 1 of the shortened clip shows what second 3.5 showed before.
  expect(standBei(clip(id), 1)).toEqual(standBei(vorher, 3.5));
  a.trimClip(id, 'left', -2.5);
  expect(clip(id)).toEqual(vorher);
});

test('a group dragged over another clip comes back to its own track behind it', () => {
  const { a, legen, clip, lage } = schnittplatz();
  const gruppe = [legen('v1', 0, { out: 2 }), legen('v1', 2, { out: 2 })];
  legen('v1', 10, { out: 2 });
  const starts = Object.fromEntries(gruppe.map((id) => [id, clip(id).start]));
  // At 9 and 11 both clips would overlap the one from 10 to 12, so both go up a track.
  a.moveClips(starts, 9);
  expect(lage().map(([, , spur]) => spur)).toEqual(['v2', 'v1', 'v2']);
  a.moveClips(starts, 20);
  expect(lage()).toEqual([
    [10, 12, 'v1'],
    [20, 22, 'v1'],
    [22, 24, 'v1'],
  ]);
  // The whole group stops when its first clip reaches 0. Stopping each clip on its own would push
  // the second onto the first.
  a.moveClips(starts, -5);
  expect(lage()[0]).toEqual([0, 2, 'v1']);
  expect(lage()[1]).toEqual([2, 4, 'v1']);
});

test('a group dragged to another track stays together, above what lies in its way', () => {
  const { a, legen, clip, lage } = schnittplatz();
  const gruppe = [legen('v1', 0, { out: 2 }), legen('v1', 4, { out: 2 })];
  const film = legen('v2', 1, { out: 2 });
  const starts = Object.fromEntries(gruppe.map((id) => [id, clip(id).start]));
  // Only the first clip, from 0 to 2, meets the film at 1 to 3; the second would fit on v2, but
  // has to go along.
  a.moveClips(starts, 0, 'v2');
  const [erster, zweiter] = gruppe.map((id) => clip(id).trackId);
  expect(erster).toBe(zweiter);
  expect(['v1', 'v2']).not.toContain(erster);
  expect(clip(film).trackId).toBe('v2');
  // From 6 and 10 on, v2 is free, so the wished track counts again, not the one used in between.
  a.moveClips(starts, 6, 'v2');
  expect(lage().map(([start, , spur]) => [start, spur])).toEqual([
    [1, 'v2'],
    [6, 'v2'],
    [10, 'v2'],
  ]);
});

test('a clip that finds its place taken says where it went', () => {
  const { a, legen, status } = schnittplatz();
  legen('v1', 0);
  const id = legen('v1', 20);
  a.moveClip(id, 'v1', 5);
  // The text tells a move to an existing track from the making of a new one, which the next check
  // covers.
  expect(status()).toBe('Platz belegt - auf „V2" ausgewichen.');
  a.addTextClip('v2', 15);
  a.addClip('video', 'v2', 8);
  expect(status()).toBe('Platz belegt - neue Spur „V2" angelegt.');
});

test('an answer that is dropped on a cut between two others says where it went', async () => {
  const { a, legen, status } = schnittplatz();
  const antworten = [0, 10, 20].map((start) => [
    legen('v1', start),
    legen('a1', start, { assetId: 'audio' }),
  ]);
  const zug = Object.fromEntries(antworten[2]!.map((id) => [id, 20]));
  a.moveClips(zug, -10);
  // Picture and sound each lose their place, and one message names both tracks.
  expect(status()).toBe('Platz belegt - auf „V2", „A3" ausgewichen.');
  // Lets waiting microtasks run before the drag goes on. At 25 both fit again, and the old message
  // must not linger.
  await null;
  a.moveClips(zug, 5);
  expect(status()).toBe('Bereit.');
});

test('with "Nachrücken" the film closes up behind a trimmed edge, in the step of the drag', () => {
  const { store, a, legen, lage } = schnittplatz();
  a.toggleRipple();
  const [erster] = [0, 10, 20].map((start) => legen('v1', start));
  legen('a2', 0, { assetId: 'audio', out: 30 });
  const schritte = store.getState().past.length;
  const trimmen = (id: string, kante: 'left' | 'right', weite: number) => {
    // The clip has to be read before the trim, since closing the gap needs to know where it was.
    const vorher = store.getState().project.clips.find((clip) => clip.id === id)!;
    a.gesteStarten(`trim:${id}:${kante}`);
    a.trimClip(id, kante, weite);
    a.trimmenBeenden(vorher, kante);
    a.gesteBeenden();
  };
  trimmen(erster!, 'right', -4);
  trimmen(erster!, 'left', 1);
  // The first clip loses 4 s on the right and 1 s on the left, so the others move from 10 and 20
  // to 5 and 15, and it starts at 0 again.
  expect(
    lage()
      .filter(([, , spur]) => spur === 'v1')
      .map(([start]) => start),
  ).toEqual([0, 5, 15]);
  expect(lage().filter(([, , spur]) => spur === 'a2')).toHaveLength(1);
  // Two trims make two undo steps: closing the gap falls inside the gesture and adds none.
  expect(store.getState().past).toHaveLength(schritte + 2);
});

test('markers go along when the whole film moves, and those on a beat with their music', () => {
  const { store, a, legen } = schnittplatz();
  const starts = (ids: readonly string[]) => Object.fromEntries(ids.map((id) => [id, 0]));
  a.updateAsset('audio', { beats: [1, 2] });
  const film = [legen('v1', 0), legen('v2', 0)];
  const lied = legen('a2', 0, { assetId: 'audio' });
  // The marker at 2 lies on a beat of the music, the one at 5 on none.
  for (const zeit of [2, 5]) a.addMarker(zeit);
  const marker = () => store.getState().project.markers.map(({ time }) => time);
  a.moveClips(starts([film[0]!]), 3);
  // Only one of the two video clips moved, so the film as a whole did not, and the markers stay.
  expect(marker()).toEqual([2, 5]);
  a.undo();
  // A drag counts from where it began.
  const zug = starts(film);
  for (const weite of [1, 3]) a.moveClips(zug, weite);
  // The marker goes from 5 to 8, not to 9: the distances 1 and 3 don't add up. The one at 2
  // belongs to the music, which lies still.
  expect(marker()).toEqual([2, 8]);
  a.moveClip(lied, 'a2', 4);
  // Now the music moves by 4 and takes only its own marker along, from 2 to 6.
  expect(marker()).toEqual([6, 8]);
});
