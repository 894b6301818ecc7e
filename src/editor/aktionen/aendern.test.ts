/*
 * Runs the editor's clip actions, above all tempo changes, and checks the clips, the timeline and
 * the status text that come out. Each test builds its own editor with schnittplatz(), so no state
 * passes between them. Clips are placed with `legen`, whose returned id goes to the actions, and
 * `lage()` gives a row of start, end and track per clip. Ripple begins switched off and
 * toggleRipple flips it, so the order of these calls decides which rules apply.
 */
import { expect, test } from 'vitest';
import { medium, schnittplatz } from '../../../tests/schnittplatz.ts';
import type { Farbknoten } from '../../lib/projekt/farbtypen.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { TEMPO_VORLAGEN } from '../../lib/tempo/kurve.ts';

test('a step that a model made counts as edited once a hand has changed its values', () => {
  const { a, legen, clip } = schnittplatz();
  const knoten: Farbknoten = {
    id: 'k1',
    name: 'Auto',
    werte: { kontrast: 1, primaer: { temp: 0 } },
    typ: 'farbe',
    version: 1,
    aus: false,
    staerke: 1,
    raum: 'bt709',
    herkunft: { art: 'ki', zeit: 'gestern' },
  };
  const id = legen('v1', 0, { gradeKnoten: [knoten] });
  const danach = (neu: Partial<Farbknoten>) => {
    a.patchClip(id, { gradeKnoten: [{ ...knoten, ...neu }] });
    return clip(id).gradeKnoten![0]!.herkunft.vonHandGeaendert;
  };
  // Each call builds on the original `knoten` but is compared with what the previous call stored.
  // `aus` and `staerke` lie outside `werte` and don't count as hand work.
  expect(danach({ aus: true, staerke: 0.5 })).toBeUndefined();
  // New values with a new `herkunft` are another result of the model. The call below repeats the
  // stored `heute` and differs just in `kontrast`, which sets the mark.
  expect(danach({ werte: { kontrast: 2 }, herkunft: { art: 'ki', zeit: 'heute' } })).toBeUndefined();
  expect(danach({ werte: { kontrast: 3 }, herkunft: { art: 'ki', zeit: 'heute' } })).toBe(true);
});

test('a fade to black stays at the end of a clip that is played slower, and comes back with one undo', () => {
  const { a, legen, clip } = schnittplatz();
  const opacity = [9, 10].map((t) => ({ t, v: 10 - t }));
  const id = legen('v1', 0, { kf: { opacity } });
  a.patchClip(id, { speed: 0.5 });
  // Keyframe times count in played seconds, so half speed doubles 9 and 10 to 18 and 20.
  expect(clip(id).kf!.opacity!.map(({ t }) => t)).toEqual([18, 20]);
  a.undo();
  expect(clip(id)).toMatchObject({ speed: 1, kf: { opacity } });
});

test('a field given as undefined is gone from the clip', () => {
  const { a, legen, clip } = schnittplatz();
  const id = legen('v1', 0, { mischen: 'multiply' });
  a.patchClip(id, { mischen: undefined });
  expect(clip(id)).not.toHaveProperty('mischen');
  // Patches for one clip apply in list order, so the second removes the `bildEin` that the first
  // has set. An empty `grade` is a value and stays.
  a.patchClips([
    { id, patch: { grade: {}, bildEin: 1 } },
    { id, patch: { bildEin: undefined } },
  ]);
  expect(clip(id).grade).toEqual({});
  expect(clip(id)).not.toHaveProperty('bildEin');
});

test('separated sound lies under its video and takes the volume keyframes along', () => {
  const { a, legen, clip, gewaehlt } = schnittplatz();
  const volume = [{ t: 1, v: 0.5 }];
  const id = legen('v1', 3, { kf: { volume, scale: [{ t: 0, v: 2 }] }, filterId: 'kino', volume: 0.8 });
  expect(a.audioTrennen(id)).toBe(true);
  // audioTrennen selects the sound clips that it has made, which is how the new id is found here.
  const ton = clip(gewaehlt()[0]!);
  expect(ton).toMatchObject({ trackId: 'a1', start: 3, volume: 0.8, muted: false, kf: { volume } });
  expect(ton).not.toHaveProperty('filterId');
  expect(clip(id)).toMatchObject({ muted: true, kf: { scale: [{ t: 0, v: 2 }] } });
  expect(clip(id).kf).not.toHaveProperty('volume');
  // Once more would play it twice.
  expect(a.audioTrennen(id)).toBe(false);
});

test('sound can be separated only from a video that has some', () => {
  const { a, status } = schnittplatz();
  expect(a.audioTrennen(a.addTextClip('v1', 0))).toBe(false);
  expect(status()).toBe('Dafür braucht es einen Videoclip.');
  // A photo has a picture and so passes the first check, then is refused for lack of sound. A
  // title is no media clip and fails at once.
  expect(a.audioTrennen(a.addClip('image', 'v1', 20)!)).toBe(false);
  expect(status()).toBe('Dieser Clip hat keinen Ton.');
});

test('the volume of the selection stays between silence and double', () => {
  const { a, legen, clip, status } = schnittplatz();
  const ids = [legen('v1', 0, { volume: 0.02 }), legen('v1', 10, { volume: 1.98 })];
  a.select(ids);
  a.nudgeVolume(0.05);
  // 1.98 + 0.05 would be 2.03 and is held at 2. The status tells of the last selected clip, hence
  // 200 %.
  expect(ids.map((id) => clip(id).volume)).toEqual([0.07, 2]);
  expect(status()).toBe('Lautstärke 200 %');

  const laut = [0.5, 1.98].map((v, t) => ({ t, v }));
  a.patchClip(ids[0]!, { kf: { volume: laut } });
  a.select(ids.slice(0, 1));
  a.nudgeVolume(0.05);
  expect(clip(ids[0]!).kf?.volume?.map(({ v }) => v)).toEqual([0.55, 2]);
});

test('a slower clip ends at its neighbour, and its whole length comes back with the slider', () => {
  const { a, legen, lage, status } = schnittplatz();
  const id = legen('v1', 0, { out: 4 });
  legen('v1', 6, { out: 3 });
  a.gesteStarten();
  // Four seconds at quarter speed would last 16, but the neighbour at 6 leaves room for 1.5
  // seconds of the file. Full speed must find all 4 again.
  a.patchClip(id, { speed: 0.25 });
  expect(lage()[0]).toEqual([0, 6, 'v1']);
  expect(status()).toContain('Der Clip endet jetzt am nächsten');
  a.patchClip(id, { speed: 1 });
  a.gesteBeenden();
  expect(lage()[0]).toEqual([0, 4, 'v1']);
});

test('a clip gets its whole length back when the tempo that cut it is taken back, whatever was edited meanwhile', () => {
  const { a, legen, clip, lage } = schnittplatz();
  const id = legen('v1', 0);
  legen('v1', 10);
  const held = TEMPO_VORLAGEN.find(({ id: eine }) => eine === 'held')!;
  const rampe = held.werte.map((tempo, i, { length }): [number, number] => [i / (length - 1), tempo]);
  a.patchClip(id, { tempoKurve: rampe, speed: 1 });
  expect(clip(id).out).toBeLessThan(9);
  // Another edit ends the tempo trial that tempoAendern remembers for a timeline, so the full
  // length has to be recovered without it.
  a.patchClip(id, { opacity: 0.5 });
  // A curve given as undefined still counts as a pure tempo change, because nurTempo looks at the
  // keys. Ten seconds of room at half speed take 5 seconds of the file.
  a.patchClip(id, { speed: 0.5, tempoKurve: undefined });
  expect(clip(id).out).toBeCloseTo(5);
  a.patchClip(id, { speed: 1 });
  expect(lage()).toEqual([
    [0, 10, 'v1'],
    [10, 20, 'v1'],
  ]);
  expect(clip(id)).not.toHaveProperty('tempoEnde');

  // With the rest of the film behind it, too.
  a.patchClip(id, { speed: 0.5 });
  a.toggleRipple();
  // Cut with ripple off, taken back with it on: 5 seconds at half speed and 10 at full speed both
  // last 10, so the neighbour stays put.
  a.patchClip(id, { speed: 1 });
  expect(clip(id).out).toBe(10);
  expect(lage()[1]![0]).toBeCloseTo(10);

  // An edge that was pulled by hand stays where it is.
  a.toggleRipple();
  a.patchClip(id, { speed: 0.5 });
  // `out` is no tempo field, so this takes the ordinary path and sets a new end that later tempos
  // must respect.
  a.patchClip(id, { out: 4 });
  a.patchClip(id, { speed: 1 });
  expect(clip(id).out).toBe(4);
});

test('with "Nachrücken" the rest of the film and all subtitles follow another tempo', () => {
  const { a, legen, lage, status } = schnittplatz();
  const id = legen('v1', 0, { out: 4 });
  legen('v1', 4, { out: 3 });
  legen('a1', 5, { out: 2 });
  a.untertitelEinsetzen([1, 5].map((start) => ({ start, ende: start + 1, text: 'Hallo' })));
  a.toggleRipple();
  a.patchClip(id, { speed: 0.5 });
  // The clip grows from 4 to 8 seconds. The subtitle from 1 to 2 lies over it and stretches to 2
  // to 4, while whatever began behind the clip moves by 4.
  expect(lage()).toEqual([
    [0, 8, 'v1'],
    [2, 4, 'v2'],
    [8, 11, 'v1'],
    [9, 11, 'a1'],
    [9, 10, 'v2'],
  ]);
  expect(status()).toBe('Tempo 0,5×.');
});

test('whoever tries several tempos has everything back with the first one, also pictures over the film', () => {
  const { store, a, legen, lage } = schnittplatz();
  const id = legen('v1', 0, { out: 7.6 });
  legen('v1', 7.6, { out: 3 });
  a.patchClip(a.addClip('image', 'v2', 5)!, { out: 4 });
  a.toggleRipple();
  const vorher = lage();
  for (const speed of [2, 0.5, 1]) {
    // Ending the gesture gives each tempo its own undo step, so one undo below leads back to 0.5.
    // It doesn't end the trial: tempoAendern can still start from the timeline before the first
    // tempo.
    a.gesteBeenden();
    a.patchClip(id, { speed });
  }
  expect(lage()).toEqual(vorher);
  a.undo();
  expect(store.getState().project.clips.find((clip) => clip.id === id)!.speed).toBe(0.5);
});

test('a stretch that is sped up takes face and voice of a lesson along at its tempo', () => {
  const { store, a, legen } = schnittplatz();
  for (const spur of ['v1', 'v2', 'a1']) legen(spur, 0);
  for (const zeit of [6, 3]) {
    a.setPlayhead(zeit);
    a.splitAllAtPlayhead();
  }
  a.toggleRipple();
  const mitte = store.getState().project.clips.find((einer) => einer.trackId === 'v1' && einer.start === 3)!;
  const stuecke = () =>
    ['v1', 'v2', 'a1'].map((spur) =>
      store
        .getState()
        .project.clips.filter(({ trackId }) => trackId === spur)
        .sort((x, y) => x.start - y.start)
        .map(({ start, speed, in: von }) => [start, speed, von]),
    );
  a.patchClip(mitte.id, { speed: 2 });
  // Rows hold start, speed and in point. Three seconds at double speed last 1.5, so the last piece
  // moves from 6 to 4.5 on all three tracks.
  const schnell = [
    [0, 1, 0],
    [3, 2, 3],
    [4.5, 1, 6],
  ];
  expect(stuecke()).toEqual([schnell, schnell, schnell]);
  expect(store.getState().statusMessage).toBe('Tempo 2×. Im selben Tempo: V2, A1.');
  a.patchClip(mitte.id, { speed: 1 });
  expect(stuecke()[1]!.map(([start]) => start)).toEqual([0, 3, 6]);
  a.patchClip(mitte.id, {
    tempoKurve: [
      [0, 1],
      [0.5, 4],
      [1, 1],
    ],
  });
  const [bildschirm, gesicht] = stuecke().map((spur) => spur.at(-1)![0]!);
  expect(gesicht).toBeCloseTo(bildschirm!, 3);
  // What follows a ramp begins with a frame.
  const { fps } = store.getState().project.settings;
  expect(bildschirm! * fps).toBeCloseTo(Math.round(bildschirm! * fps), 5);
});

test.each([
  { wer: 'a recorder', tempo: 3 },
  { wer: 'a recorder in two pieces', tempo: 0.4 },
])('$wer that never followed a speed curve says nothing twice when that goes', ({ wer, tempo }) => {
  const { store, a, legen } = schnittplatz();
  const film = legen('v1', 0, { in: 2, out: 8 });
  a.patchClip(film, {
    tempoKurve: [
      [0, 1],
      [0.5, tempo],
      [1, 1],
    ],
  });
  // The recording starts at the same point of the file as the film, but runs at plain speed
  // because it is laid after the curve was set.
  const ton = legen('a1', 0, { in: 2, out: 10 });
  // The case name is also a switch: its ending decides whether the recording is cut, so renaming a
  // case can change the setup.
  if (wer.endsWith('pieces')) a.splitClipAt(ton, 2);
  a.toggleRipple();
  a.patchClip(film, { speed: 1, tempoKurve: undefined });
  const gesagt = store
    .getState()
    .project.clips.filter(({ trackId }) => trackId === 'a1')
    .sort((x, y) => x.start - y.start);
  expect(gesagt[0]!.id).toBe(ton);
  // No piece may begin earlier in the file, or on the track, than the one before it ended, apart
  // from small tolerances. Otherwise words would be heard twice.
  for (const [i, stueck] of gesagt.slice(1).entries()) {
    expect(stueck.in).toBeGreaterThanOrEqual(gesagt[i]!.out - 0.05);
    expect(stueck.start).toBeGreaterThanOrEqual(clipEnde(gesagt[i]!) - 0.011);
  }
});

test.each(['v1', 'a1'])('a song that goes on behind the film on %s changes its tempo alone', (spur) => {
  const { store, a, legen, clip, lage, status } = schnittplatz();
  legen(spur, 0, { out: 4 });
  a.addTrack('audio');
  const dritte = store.getState().project.tracks.at(-1)!.id;
  // The song runs from 1 to 11, far past the film's end at 4. At half speed its 10 seconds last
  // 20, so it ends at 21 and the film stays, even with ripple on.
  const lied = legen(dritte, 1, { assetId: 'audio' });
  a.toggleRipple();
  a.patchClip(lied, { speed: 0.5 });
  expect(clip(lied).speed).toBe(0.5);
  expect(lage()).toEqual([
    [0, 4, spur],
    [1, 21, dritte],
  ]);
  expect(status()).toBe('Tempo 0,5×.');
});

test.each([
  { nachruecken: false, wer: 'v1', speed: 2, satz: 'Tempo 2×. Nicht im selben Tempo: V2, A1.' },
  { nachruecken: true, wer: 'a1', speed: 2, satz: 'Tempo 2×. Nicht im selben Tempo: V1, V2.' },
  // It reaches under what came after it.
  { nachruecken: false, wer: 'a2', speed: 0.5, satz: 'Tempo 0,5×. Nicht im selben Tempo: V1, V2, A1.' },
])('who falls out of step by another tempo of $wer alone is named', ({ nachruecken, wer, speed, satz }) => {
  const { a, legen, status } = schnittplatz();
  // Three clips start together at 5, while A2 ends at 4 and is out of the first two cases. At half
  // speed A2 lasts 8 seconds and reaches under all three.
  const ids = new Map(['v1', 'v2', 'a1'].map((spur) => [spur, legen(spur, 5, { in: 5 })]));
  ids.set('a2', legen('a2', 0, { out: 4 }));
  if (nachruecken) a.toggleRipple();
  a.patchClip(ids.get(wer)!, { speed });
  expect(status()).toBe(satz);
});

test('a title or photo at another tempo parts nothing', () => {
  const { a, legen, status } = schnittplatz();
  const titel = ['v1', 'v2'].map((spur) => a.addTextClip(spur, 0)!);
  const fotos = ['v1', 'v2'].map((spur) => legen(spur, 9, { assetId: 'image' }));
  // Takes the V1 clip of each pair. Its partner on V2 begins at the same time, but text and stills
  // have no running picture or sound that could fall out of step.
  for (const [id] of [titel, fotos]) {
    a.patchClip(id!, { speed: 0.5 });
    expect(status()).toBe('Tempo 0,5×.');
  }
});

test('pictures that touch over a film still do when that gets slower', () => {
  const { a, legen, lage } = schnittplatz();
  const film = legen('v1', 0);
  for (const start of [2, 4]) legen('v2', start, { assetId: 'image', out: 2 });
  a.toggleRipple();
  a.patchClip(film, { speed: 0.5 });
  expect(lage()).toEqual([
    [0, 20, 'v1'],
    [4, 8, 'v2'],
    [8, 12, 'v2'],
  ]);
});

test('videos that touch at the end of a film still do when that gets slower, though their files have no more', () => {
  const { a, legen, clip } = schnittplatz();
  a.addAsset(medium('stumm', 'video', { hasAudio: false }));
  const film = legen('v1', 0);
  const [eines, anderes] = [4, 14].map((start) => legen('v2', start, { assetId: 'stumm' }));
  a.toggleRipple();
  // The film now ends at about 10.04 instead of 10, in the middle of the first silent video, which
  // began at 4.
  a.patchClip(film, { speed: 0.996 });
  // Proves that the second video has moved at all; the check below would also hold if both had
  // stayed.
  expect(clip(anderes!).start).toBeGreaterThan(14.01);
  expect(clip(anderes!).start).toBeCloseTo(clipEnde(clip(eines!)), 5);
});
