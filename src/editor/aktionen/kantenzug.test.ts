/*
 * Drags edges of clips through the store and compares where the clips of each track lie
 * afterwards, and what the status line says. Tests on recordings in step start from `gespraech`,
 * smaller ones lay single clips with `schnittplatz`. A drag calls `kanteZiehen` with seconds
 * counted from where the edge began, then `trimmenBeenden` with the clip as it was before, which
 * reports the result and closes up a shortened film. Tracks are mostly compared as start, end and
 * in point, so a row shows both the place of a piece and the part of the recording it plays.
 */
import { expect, test } from 'vitest';
import { medium, schnittplatz } from '../../../tests/schnittplatz.ts';
import { ausDemTakt, drehtag } from '../../../tests/zufall/drehtag.ts';
import type { Clipkante } from '../../lib/clip/trimmen.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { neuerEditorStore } from '../store/store.ts';

/** A talk on two cameras and a recorder, cut at 40 s of which ten seconds are gone, with "Nachrücken". */
function gespraech() {
  const store = neuerEditorStore();
  const jetzt = store.getState;
  jetzt().loadProject(drehtag(), null);
  jetzt().aufnahmenMerken();
  jetzt().toggleRipple();
  for (const zeit of [40, 50]) {
    jetzt().select([]);
    jetzt().setPlayhead(zeit);
    jetzt().splitAllAtPlayhead();
  }
  // Set before the ten seconds go, so it lies at 50 when a test begins.
  jetzt().addMarker(60);
  const film = () =>
    jetzt()
      .project.clips.filter(({ trackId }) => trackId === 'v1')
      .sort((a, b) => a.start - b.start);
  // Only the piece on `v1` is selected, yet the other tracks lose the same ten seconds. The
  // recorder is left with 0 to 40 from in point 7 and 40 to 110 from in point 57.
  jetzt().select([film()[1]!.id]);
  jetzt().deleteSelected(true);
  /** Drags an edge over several places, as a hand does. */
  const ziehen = (i: number, kante: Clipkante, ...orte: number[]) => {
    // Kept from before the drag, because `trimmenBeenden` needs the old length to tell whether the
    // clip got shorter.
    const clip = film()[i]!;
    // The same key as `kanteZiehen` and `trimmenBeenden` use for their writes, so that the whole
    // drag makes one step.
    jetzt().gesteStarten(`trim:${clip.id}:${kante}`);
    for (const ort of orte) jetzt().kanteZiehen(clip.id, kante, ort);
    jetzt().trimmenBeenden(clip, kante);
    jetzt().gesteBeenden();
  };
  // Start, end and in point of each piece, rounded to thousandths so that sums of fractions can be
  // compared exactly.
  const spur = (id: string) =>
    jetzt()
      .project.clips.filter(({ trackId }) => trackId === id)
      .sort((a, b) => a.start - b.start)
      .map((clip) => [clip.start, clipEnde(clip), clip.in].map((zahl) => Math.round(zahl * 1000) / 1000));
  return { jetzt, film, ziehen, spur };
}

// Both rows make the film 4 s longer at the cut at 40. At the right edge the first piece grows to
// 44 and the second keeps in point 57; at the left edge the second piece stays at 40 and begins 4
// s earlier in its file, at 53.
test.each([
  {
    kante: 'right',
    i: 0,
    um: 4,
    rekorder: [
      [0, 44, 7],
      [44, 114, 57],
    ],
  },
  {
    kante: 'left',
    i: 1,
    um: -4,
    rekorder: [
      [0, 40, 7],
      [40, 114, 53],
    ],
  },
] as const)(
  'an edge that is pulled outwards at its $kante makes room on all tracks, in step',
  ({ kante, i, um, rekorder }) => {
    const { jetzt, ziehen, spur } = gespraech();
    const { project, past } = jetzt();
    // For 4 the hand goes to 2, then too far to 12, then back to 4. As each place counts from the
    // start of the drag, only the last one may show in the result.
    ziehen(i, kante, um / 2, um * 3, um);
    expect(spur('a1')).toEqual(rekorder);
    expect(spur('v1').map(([start, ende]) => [start, ende])).toEqual(
      rekorder.map(([start, ende]) => [start, ende]),
    );
    expect(ausDemTakt(jetzt().project)).toBeNull();
    // The marker goes along with the film behind the cut, from 50 to 54.
    expect(jetzt().project.markers[0]!.time).toBeCloseTo(54);
    expect(jetzt().statusMessage).toBe('Mitverlängert: V2, A1.');
    // Three places of the hand, but one more step to undo.
    expect(jetzt().past).toHaveLength(past.length + 1);

    // What the hand takes away it can give back, in one drag and in two.
    ziehen(i, kante, -um);
    expect(spur('a1')).toEqual([
      [0, 40, 7],
      [40, 110, 57],
    ]);
    // One undo for each of the two drags. `toBe` asks for the very same project object as before
    // them.
    jetzt().undo();
    jetzt().undo();
    expect(jetzt().project).toBe(project);
  },
);

test('a locked track that no longer runs with the film is named', () => {
  const { jetzt, ziehen } = gespraech();
  jetzt().patchTrack('v2', { locked: true });
  ziehen(0, 'right', 2);
  expect(jetzt().statusMessage).toBe('Nicht mitgerückt, weil gesperrt: V2 (2,0 s). Mitverlängert: A1.');
  // The locked camera really is out of step, so `ausDemTakt` returns a text that names it.
  expect(ausDemTakt(jetzt().project)).toContain('kamera2');
});

test('a second camera goes no further than to the cut of the film beside it, and the line says so', () => {
  const { jetzt, spur } = gespraech();
  const [a, b] = jetzt()
    .project.clips.filter(({ trackId }) => trackId === 'v2')
    .sort((eins, zwei) => eins.start - zwei.start);
  jetzt().select([b!.id]);
  // Leaves the gap open, so that no clip on this track is in the way. What stops the edge is then
  // the cut of the film at 40.
  jetzt().deleteSelected(false);
  jetzt().kanteZiehen(a!.id, 'right', 2);
  jetzt().trimmenBeenden(a!, 'right');
  expect(spur('v2')).toEqual([[0, 40, 2]]);
  expect(jetzt().statusMessage).toBe('Dort zeigt der Film daneben eine andere Stelle der Aufnahme.');
});

test('a picture over a cut of the film begins earlier when its edge is pulled there', () => {
  const { jetzt } = gespraech();
  // Beginning at in point 2 leaves the picture 2 s of its file to be pulled out. One second
  // earlier means start 39 and in point 1, and the cut of the film at 40 doesn't hold it.
  const id = jetzt().addClip('schnittbild', 'v3', 40, { in: 2, out: 5 })!;
  jetzt().kanteZiehen(id, 'left', -1);
  const { start, in: von } = jetzt().project.clips.find((clip) => clip.id === id)!;
  expect([start, von]).toEqual([39, 1]);
});

/** Cuts the pictures of a talk later than its sound, by so many seconds at each of its cuts. */
function bildSpaeter({ jetzt }: ReturnType<typeof gespraech>, ...versaetze: number[]) {
  for (const trackId of ['v1', 'v2'])
    for (const [i, um] of versaetze.entries()) {
      // The pieces on both sides of cut number `i`, looked up anew because the trims before have
      // changed them.
      const [a, b] = jetzt()
        .project.clips.filter((clip) => clip.trackId === trackId)
        .sort((eins, zwei) => eins.start - zwei.start)
        .slice(i);
      // `trimClip` stops at the neighbour, so the piece that gives way must be trimmed first. For
      // 0.4 the second piece first begins at 40.4 and then the first one grows up to it; for -0.4
      // the order turns round.
      const kanten = [() => jetzt().trimClip(b!.id, 'left', um), () => jetzt().trimClip(a!.id, 'right', um)];
      for (const ziehen of um > 0 ? kanten : kanten.reverse()) ziehen();
    }
}

test('who is heard before he is seen still is, and loses no word, when the film gets longer or shorter there', () => {
  const talk = gespraech();
  const { jetzt, film, ziehen, spur } = talk;
  // Off while the scene is built and on again before the drags.
  jetzt().toggleRipple();
  bildSpaeter(talk, 0.4);
  jetzt().untertitelEinsetzen([{ start: 40, ende: 41, text: 'Also' }]);
  const satz = () => jetzt().project.clips.find(({ istUntertitel }) => istUntertitel)!.start;
  jetzt().toggleRipple();

  // The sound is cut at 40 and the picture at 40.4. Both move by 2 s, to 42 and 42.4, and the
  // subtitle stays with the sound.
  ziehen(0, 'right', 2);
  expect(spur('a1')).toEqual([
    [0, 42, 7],
    [42, 112, 57],
  ]);
  expect([clipEnde(film()[0]!), satz()]).toEqual([expect.closeTo(42.4), expect.closeTo(42)]);
  ziehen(0, 'right', -5);
  expect(spur('a1')).toEqual([
    [0, 37, 7],
    [37, 107, 57],
  ]);
  expect([clipEnde(film()[0]!), satz()]).toEqual([expect.closeTo(37.4), expect.closeTo(37)]);
  // Taking 1 s from the beginning leaves the piece of the recorder at 37 but moves its in point
  // from 57 to 58, and its end comes forward from 107 to 106.
  ziehen(1, 'left', 1);
  expect(spur('a1')).toEqual([
    [0, 37, 7],
    [37, 106, 58],
  ]);
});

test('who goes on speaking behind his picture stays in step when the film gets longer or shorter there', () => {
  const talk = gespraech();
  const { jetzt, ziehen, spur } = talk;
  jetzt().toggleRipple();
  // Now the picture changes at 39.6, before the sound does at 40.
  bildSpaeter(talk, -0.4);
  jetzt().toggleRipple();
  ziehen(0, 'right', 2);
  ziehen(0, 'right', -5);
  expect(spur('a1')).toEqual([
    [0, 37, 7],
    [37, 107, 57],
  ]);
});

test('where all are heard before they are seen, an answer that is deleted takes no word of the others', () => {
  const talk = gespraech();
  const { jetzt, film, ziehen, spur } = talk;
  const loeschen = (i: number) => {
    jetzt().select([film()[i]!.id]);
    jetzt().deleteSelected(true);
  };
  for (const zeit of [60, 65]) {
    jetzt().select([]);
    jetzt().setPlayhead(zeit);
    jetzt().splitAllAtPlayhead();
  }
  // Takes out 60 to 65, so the last piece begins at 60 with in point 82.
  loeschen(2);
  jetzt().toggleRipple();
  // Moves the picture cuts to 40.8 and 60.2 while the sound stays cut at 40 and 60.
  bildSpaeter(talk, 0.8, 0.2);
  jetzt().untertitelEinsetzen([
    { start: 40, ende: 41, text: 'Nein' },
    { start: 60, ende: 61, text: 'Also' },
  ]);
  jetzt().toggleRipple();
  // The picture of the answer lasts 19.4 s, its sound 20 s. The film gets shorter by 19.4 s, so
  // 0.6 s of the recorder stay between 40 and 40.6, from in point 57 + 19.4 = 76.4, and the last
  // sentence moves from 60 to 40.6.
  loeschen(1);
  const saetze = jetzt().project.clips.filter(({ istUntertitel }) => istUntertitel);
  expect(saetze.map(({ text, start }) => [text?.content, start])).toEqual([['Also', expect.closeTo(40.6)]]);
  expect(spur('a1')).toEqual([
    [0, 40, 7],
    [40, 40.6, 76.4],
    [40.6, 85.6, 82],
  ]);

  // What is left of the answer gets no longer when the one before it does.
  ziehen(0, 'right', 2);
  // Everything behind the edge moves by 2 s, and the rest of the answer keeps its 0.6 s.
  expect(spur('a1')).toEqual([
    [0, 42, 7],
    [42, 42.6, 76.4],
    [42.6, 87.6, 82],
  ]);
});

test('a recorder that begins a new file beside a cut of the film stays in step', () => {
  const store = neuerEditorStore();
  const { assets, clips, ...rest } = drehtag();
  const { rekorder, kamera1, kamera2 } = Object.fromEntries(clips.map((clip) => [clip.id, clip]));
  const medium = assets.rekorder!;
  // The second file goes on where the first one is cut off at 44 s. Its peaks begin there too, at
  // 30 values for each second.
  const neueDatei = {
    ...medium,
    id: 'neu',
    duration: medium.duration - 44,
    peaks: medium.peaks!.slice(44 * 30),
  };
  const projekt = {
    ...rest,
    assets: { ...assets, neu: neueDatei },
    // The film goes on with the other camera at 40 s, the recorder with another file three seconds before.
    clips: [
      { ...kamera1!, out: 40 },
      { ...kamera2!, id: 'zweite', trackId: 'v1', start: 40, in: 42 },
      { ...rekorder!, out: 44 },
      { ...rekorder!, id: 'neu', assetId: 'neu', start: 37, in: 0, out: 83 },
    ],
  };
  store.getState().loadProject(projekt, null);
  store.getState().aufnahmenMerken();
  store.getState().select(['zweite']);
  store.getState().toggleRipple();
  store.getState().trimClip('zweite', 'left', 2);
  // `projekt` still holds the clip as it was loaded, which serves as the state before the trim.
  store.getState().trimmenBeenden(projekt.clips[1]!, 'left');
  const ton = store.getState().project.clips.filter(({ assetId }) => assetId === 'neu');
  // The new file was one clip from 37 to 120. Its first 3 s lie before the cut of the film and
  // stay; behind the cut 2 s are left out, so it goes on from in point 5 instead of 3 and ends at
  // 118.
  expect(ton.map((clip) => [clip.start, clipEnde(clip), clip.in])).toEqual([
    [37, 40, 0],
    [40, 118, 5],
  ]);
});

test('where a file ends the film behind it still begins with a frame', () => {
  const { a, legen, clip } = schnittplatz();
  a.toggleRipple();
  const [erster, zweiter] = [legen('v1', 0, { out: 5, in: 0.01 }), legen('v1', 5)];
  // From 0.01 to 5.01 the clip lasts exactly 5 s and touches the next one.
  a.patchClip(erster, { out: 5.01 });
  // Asks for far more than the file can give, so its end decides how far the edge goes.
  a.kanteZiehen(erster, 'right', 60);
  // The start must be a whole number of frames at 30 a second. 299 of them make the 9.967 s below.
  expect(clip(zweiter).start * 30).toBeCloseTo(Math.round(clip(zweiter).start * 30));
  expect(clip(zweiter).start).toBeCloseTo(9.967, 2);
});

test('without "Nachrücken" an edge stops at the next clip, and the line says why', () => {
  const { a, legen, clip, status } = schnittplatz();
  const erster = legen('v1', 0, { out: 5 });
  legen('v1', 5, { in: 2 });
  const vorher = clip(erster);
  a.kanteZiehen(erster, 'right', 3);
  a.trimmenBeenden(vorher, 'right');
  expect(clip(erster)).toEqual(vorher);
  // The hint after the semicolon is added only while "Nachrücken" is off and the clip counts as
  // film at that edge.
  expect(status()).toBe('Dort beginnt der nächste Clip; mit „Nachrücken" macht der Rest des Films Platz.');
});

test('pictures over a film and songs make room among themselves', () => {
  const { a, legen, lage, clip } = schnittplatz();
  a.toggleRipple();
  legen('v1', 0, { out: 10 });
  const [erstes] = [2, 4].map((start) => legen('v2', start, { assetId: 'image', out: 2 }));
  const [lied] = [0, 5].map((start) => legen('a2', start, { assetId: 'audio', out: 5 }));
  // The picture lasts from 2 to 5 instead of 4 and pushes its neighbour from 4 to 5. The film on
  // `v1` and the songs stay.
  a.kanteZiehen(erstes!, 'right', 1);
  a.kanteZiehen(lied!, 'right', 2);
  const [v1, v2, a2] = ['v1', 'v2', 'a2'].map((spur) =>
    lage().flatMap(([start, ende, auf]) => (auf === spur ? [[start, ende]] : [])),
  );
  expect({ v1, v2, a2 }).toEqual({
    v1: [[0, 10]],
    v2: [
      [2, 5],
      [5, 7],
    ],
    a2: [
      [0, 7],
      [7, 12],
    ],
  });
  expect(clip(erstes!).out).toBe(3);
});

test.each([
  { was: 'of one frame', felder: {} },
  {
    was: 'with a steep speed curve',
    felder: {
      tempoKurve: [
        [0, 1],
        [0.3, 4],
        [1, 1],
      ] as [number, number][],
    },
  },
])('a clip $was makes room when its beginning is pulled out', ({ felder }) => {
  const { a, legen, clip, lage } = schnittplatz();
  legen('v1', 0, { out: 4 });
  // 0.04 s is little more than one frame of 1/30 s.
  const kurz = legen('v1', 4, { in: 5, out: 5.04, ...felder });
  // Laid at the computed end, because the speed curve changes how long the short clip lasts.
  const letzter = legen('v1', clipEnde(clip(kurz)), { in: 6 });
  a.toggleRipple();
  a.kanteZiehen(kurz, 'left', -3);
  // The beginning stays at 4 and the added 3 s push the next clip back, to about 4 + 3.04 = 7.04.
  expect(clip(kurz).start).toBe(4);
  expect(clip(letzter).start).toBeCloseTo(clipEnde(clip(kurz)), 2);
  expect(lage().at(-1)![0]).toBeCloseTo(7.04, 1);
});

test('a picture over the film whose beginning is pulled in leaves its gap there, when the next one can’t follow', () => {
  const { a, legen, lage, clip } = schnittplatz();
  a.addAsset(medium('stumm', 'video', { hasAudio: false }));
  legen('v1', 0, { out: 5 });
  const bild = legen('v2', 2, { assetId: 'stumm', out: 4 });
  // It is the film itself.
  legen('v2', 6, { assetId: 'stumm', out: 3 });
  a.toggleRipple();
  const vorher = clip(bild);
  // The picture now begins at 2.2 and still ends at 6, where the next one on `v2` starts. Closing
  // up would pull it back to 2, so the expected 2.2 shows that the gap has stayed.
  a.trimClip(bild, 'left', 0.2);
  a.trimmenBeenden(vorher, 'left');
  expect(lage()).toEqual([
    [0, 5, 'v1'],
    [2.2, 6, 'v2'],
    [6, 9, 'v2'],
  ]);
});
