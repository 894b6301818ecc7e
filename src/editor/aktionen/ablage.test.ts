/*
 * Checks how deleting, cutting, pasting and duplicating change the timeline. Each test builds its
 * own with `schnittplatz`, lays clips with `legen`, which returns their ids, runs the editor's
 * actions and compares the positions from `lage`, the status line or the project in the store.
 * Times are seconds, and a clip laid without `in` and `out` runs for 10. `deleteSelected(true)`
 * closes the gap, while without the argument it stays open. The cases of closing differ mainly in
 * what lies beside the deleted clip, since that decides what moves along.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { medium, schnittplatz } from '../../../tests/schnittplatz.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';

test('closing gaps moves every later clip by what was deleted before it', () => {
  const { a, legen, lage } = schnittplatz();
  legen('v1', 6, { out: 2 });
  // The later clip is selected first, so the result can't lean on the order of the selection.
  a.select([legen('v1', 5, { out: 1 }), legen('v1', 0, { out: 4 })]);
  legen('v2', 6, { out: 1 });
  // 0–4 and 5–6 go, 5 s in all, so both clips at 6 land at 1. The empty second from 4 to 5 was
  // there before and stays.
  a.deleteSelected(true);
  expect(lage()).toEqual([
    [1, 3, 'v1'],
    [1, 2, 'v2'],
  ]);
});

test('closing the gap of an earlier deletion keeps what was set since then', () => {
  const { store, a, legen } = schnittplatz();
  const [, mitte] = [0, 2, 4].map((start) => legen('v1', start, { out: 2 }));
  a.select([mitte!]);
  a.deleteSelected();
  a.addMarker(5);
  // The selected clip is already gone, so this call closes the gap from 2 to 4 that it left. The
  // marker, set in between, survives and moves from 5 to 3.
  a.deleteSelected(true);
  expect(store.getState().project.markers.map(({ time }) => time)).toEqual([3]);
});

test('subtitles keep their words when parts of the film go and the rest moves up', () => {
  const { store, a, legen } = schnittplatz();
  legen('v1', 0);
  legen('a1', 0);
  legen('v2', 0, { out: 3 });
  a.untertitelEinsetzen([0, 2, 4, 5, 7].map((start) => ({ start, ende: start + 1, text: `ab ${start}` })));
  // Twice, from 4.5 to 6.5 and then from 1.5 to 2.5 s: a cut through all tracks at the end, then at the start.
  for (const [von, bis] of [
    [4.5, 6.5],
    [1.5, 2.5],
  ] as const) {
    // Nothing is selected by hand: the deletion takes what the cuts leave selected, so the cut at
    // the start has to come last.
    for (const zeit of [bis, von]) {
      a.setPlayhead(zeit);
      a.splitAllAtPlayhead();
    }
    a.deleteSelected(true);
  }
  // The first round shortens 'ab 4' to 4–4.5, removes 'ab 5' and moves 'ab 7' to 5. The second
  // leaves 2.5–3 of 'ab 2', which moves to 1.5, and takes 1 s off the starts of the two behind it.
  const untertitel = store.getState().project.clips.filter((clip) => clip.istUntertitel);
  expect(
    untertitel
      .map((clip) => [clip.text?.content, clip.start, clipEnde(clip)])
      .sort(([, x], [, y]) => +x! - +y!),
  ).toEqual([
    ['ab 0', 0, 1],
    ['ab 2', 1.5, 2],
    ['ab 4', 3, 3.5],
    ['ab 7', 4, 5],
  ]);
});

test('two cameras and a recorder stay together, though one camera paused in the deleted part', () => {
  const { store, a, legen, clip, status } = schnittplatz();
  const spaeter = [legen('v1', 0, { out: 30 }), legen('a1', 0, { out: 30 }), legen('v2', 18, { out: 12 })];
  legen('v2', 0, { out: 13.7 });
  const atmo = legen('a2', 0, { out: 30 });
  a.patchTrack('a2', { locked: true, name: 'Atmo' });
  for (const zeit of [20, 10]) {
    a.setPlayhead(zeit);
    a.splitAllAtPlayhead();
    // The cut leaves the pieces that start at 20 selected. Their ids replace those of the whole
    // clips, as these pieces are the ones that have to move together.
    if (zeit === 20) spaeter.splice(0, 3, ...store.getState().selectedClipIds);
  }
  const darin = store.getState().project.clips.filter(({ start }) => start >= 10 && start < 20);
  a.select(darin.map(({ id }) => id));
  // On v2 just 10–13.7 and 18–20 are filled, 5.7 s of clips, yet its later piece has to move by
  // the full 10 s to stay in step.
  a.deleteSelected(true);
  expect(spaeter.map((id) => clip(id).start)).toEqual([10, 10, 10]);
  expect(clip(atmo).start).toBe(0);
  expect(status()).toBe('Nicht mitgerückt, weil gesperrt: A2 (10,0 s).');
});

test('a piece of one frame stays when what follows it is deleted', () => {
  const { a, legen, lage } = schnittplatz();
  const bild = 1 / 30;
  legen('v1', 0, { out: 4 });
  legen('v1', 4, { in: 4, out: 4 + bild });
  a.select([legen('v1', 4 + bild, { in: 4 + bild, out: 7 })]);
  legen('v1', 7, { in: 7, out: 9 });
  // The deleted clip lasts 3 s less one frame, so the last one moves from 7 to about 4.033, right
  // behind the short piece, which must neither vanish nor shift.
  a.deleteSelected(true);
  expect(lage().map(([start]) => start)).toEqual([0, 4, expect.closeTo(4 + bild)]);
});

test('a deleted subtitle or title leaves no gap, also beside a film', () => {
  const { store, a, legen, lage } = schnittplatz();
  legen('v1', 0);
  a.addTextClip('v2', 0);
  a.untertitelEinsetzen([5, 7].map((start) => ({ start, ende: start + 1, text: 'Hallo' })));
  const texte = store.getState().project.clips.filter(({ type }) => type === 'text');
  a.select(texte.slice(0, 2).map(({ id }) => id));
  // The title and the first subtitle go. The other subtitle stays at 7, because the film on v1
  // runs on unchanged beneath it.
  a.deleteSelected(true);
  expect(lage().map(([start]) => start)).toEqual([0, 7]);
});

test('when a picture over the film goes, only the pictures behind it close up', () => {
  const { a, legen, lage } = schnittplatz();
  legen('v1', 0);
  a.select([legen('v2', 0, { out: 4 })]);
  legen('v2', 6, { out: 2 });
  a.untertitelEinsetzen([{ start: 8, ende: 9, text: 'Bleibt' }]);
  // The picture at 6 moves up by 4 s to 2, while the subtitle stays at 8 with the film on v1.
  a.deleteSelected(true);
  expect(lage().map(([start]) => start)).toEqual([0, 2, 8]);
});

test('a video over some of the photos of a film takes none of them along', () => {
  const { a, legen, lage } = schnittplatz();
  const fotos = [0, 5, 10, 15].map((start) => legen('v1', start, { assetId: 'image', out: 5 }));
  a.select([legen('v2', 6, { out: 6 })]);
  // The video covers 6–12, parts of the second and third photo. Nothing follows it on v2, and all
  // four photos keep their place and length.
  a.deleteSelected(true);
  expect(lage()).toEqual(fotos.map((_, i) => [5 * i, 5 * i + 5, 'v1']));
});

test('a backdrop gets shorter with the talk over it', () => {
  const { a, legen, lage } = schnittplatz();
  for (const start of [0, 5]) legen('v1', start, { assetId: 'image', out: 5 });
  a.select([legen('v2', 0, { out: 4 })]);
  legen('v2', 4, { in: 4 });
  // Here the talk goes on behind the deleted part, so 4 s go from both tracks: the first photo
  // keeps 1 s, the second moves from 5 to 1.
  a.deleteSelected(true);
  expect(lage()).toEqual([
    [0, 1, 'v1'],
    [0, 6, 'v2'],
    [1, 6, 'v1'],
  ]);
});

test('a montage is the film, whatever lies hidden under it', () => {
  const { a, legen, lage } = schnittplatz();
  legen('v1', 0);
  a.patchTrack('v1', { hidden: true });
  const [schuss] = [legen('v2', 0, { out: 4 }), legen('v2', 4, { out: 2 })];
  a.untertitelEinsetzen([{ start: 5, ende: 6, text: 'Geht mit' }]);
  a.select([schuss]);
  a.deleteSelected(true);
  // With v1 hidden, v2 counts as the film, so the subtitle moves along from 5 to 1. The filter
  // leaves open what becomes of v1.
  expect(lage().flatMap(([start, , spur]) => (spur === 'v1' ? [] : [start]))).toEqual([0, 1]);
});

test('a recording that runs in step with the film stays when an insert before it goes', () => {
  const { a, legen, lage, status } = schnittplatz();
  legen('v1', 0);
  a.select([legen('v2', 0, { in: 8 })]);
  // `in` equals the start, so this clip shows the same second as the film below it. Moving it up
  // by the 2 deleted seconds would break that.
  legen('v2', 5, { in: 5, out: 6 });
  a.deleteSelected(true);
  expect(lage().map(([start]) => start)).toEqual([0, 5]);
  expect(status()).toBe('Die Lücke auf V2 bleibt, weil dort alles Weitere zum Film daneben gehört.');
});

test('music that is deleted closes up, and runs on when the film over it gets shorter', () => {
  const { a, legen, lage } = schnittplatz();
  const [schuss] = [legen('v1', 0, { out: 4 }), legen('v1', 4)];
  const [erste] = [0, 5, 9].map((start) => legen('a2', start, { assetId: 'audio', out: start ? 4 : 5 }));
  const musik = () => lage().filter(([, , spur]) => spur === 'a2');
  a.select([schuss]);
  a.deleteSelected(true);
  // The film got 4 s shorter, but the music isn't tied to it and keeps its starts.
  expect(musik().map(([start]) => start)).toEqual([0, 5, 9]);
  a.select([erste!]);
  a.deleteSelected(true);
  // Now a piece of the music itself goes, the first with 5 s, so 5 becomes 0 and 9 becomes 4.
  expect(musik().map(([start]) => start)).toEqual([0, 4]);
});

test('a narration that runs on makes way for the recorder behind it', () => {
  const { a, legen, lage } = schnittplatz();
  const laut = (an: (i: number) => boolean) => Array.from({ length: 300 }, (_, i) => (an(i) ? 0.8 : 0.01));
  // The two media get different patterns of loud and quiet, so their sound doesn't look alike.
  a.updateAsset('video', { peaks: laut((i) => i % 17 < 9) });
  a.updateAsset('audio', { peaks: laut((i) => (i * i) % 13 < 7) });
  const erster = legen('v1', 0);
  legen('v1', 10);
  legen('a1', 0, { assetId: 'audio' });
  legen('a1', 10);
  a.setPlayhead(4);
  a.select([erster]);
  a.splitAtPlayhead();
  // The picture loses 4–10, and the next one moves from 10 to 4 with its recorder on a1. The
  // narration keeps its full 0–10 and would overlap the recorder there, so it changes track.
  a.deleteSelected(true);
  // The recorder stays with its picture.
  expect(lage().filter(([start]) => start === 4)).toHaveLength(2);
  expect(lage().some(([start, ende, spur]) => start === 0 && ende === 10 && spur !== 'a1')).toBe(true);
});

test('a gap that a deletion has left is named, and can still be closed until something moves', () => {
  const { a, legen, lage, status } = schnittplatz();
  const starts = () => lage().map(([start]) => start);
  const [, zweiter] = [0, 10, 20].map((start) => legen('v1', start));
  a.select([zweiter!]);
  a.deleteSelected();
  expect([starts(), status()]).toEqual([[0, 20], 'Lücke geblieben — Umschalt+Entf schließt sie.']);
  // Changing a medium moves no clip, so the gap can still be closed afterwards.
  a.updateAsset('video', { bpm: 120 });
  a.deleteSelected(true);
  expect(starts()).toEqual([0, 10]);
  a.undo();
  // `undo` has opened the gap again, but this new clip changes the timeline, and the last call
  // must leave the clips at 0, 20 and 40.
  legen('v1', 40);
  a.select([]);
  a.deleteSelected(true);
  expect(starts()).toEqual([0, 20, 40]);
});

test('deleting a clip takes its transitions along', () => {
  const { store, a, legen } = schnittplatz();
  const [erster, zweiter] = [legen('v1', 0), legen('v1', 10)];
  a.addTransition('v1', erster, zweiter, 'fade', 1);
  a.select([zweiter]);
  a.deleteSelected();
  expect(store.getState().project.transitions).toEqual([]);
});

test('what lies on a locked track stays, and the user reads so', () => {
  const { a, legen, lage, status, gewaehlt } = schnittplatz();
  for (const start of [0, 10, 20]) legen(start < 20 ? 'v1' : 'v2', start);
  a.patchTrack('v1', { locked: true });
  a.selectSeite('rechts');
  a.copySelected(true);
  expect(status()).toBe('1 Clip(s) ausgeschnitten, 2 Clips auf gesperrten Spuren bleiben.');
  // Just the two locked clips are left to select; they stay selected after the refused deletion.
  a.selectSeite('rechts');
  a.deleteSelected(true);
  expect(status()).toBe('2 Clips auf gesperrten Spuren bleiben.');
  expect(lage().map(([start]) => start)).toEqual([0, 10]);
  expect(gewaehlt()).toHaveLength(2);
});

test('pasted clips keep their distance and go up where their track is taken', () => {
  const { store, a, legen, lage, status } = schnittplatz();
  a.select([legen('v1', 0, { out: 2 }), legen('v1', 3, { out: 2 })]);
  a.copySelected();
  a.setPlayhead(1);
  // The copies would lie at 1–3 and 4–6, and each meets a clip on v1. Both go up to v2, still 3 s
  // apart from start to start, and the playhead ends behind the last at 6.
  a.pasteAtPlayhead();
  expect(lage()).toEqual([
    [0, 2, 'v1'],
    [1, 3, 'v2'],
    [3, 5, 'v1'],
    [4, 6, 'v2'],
  ]);
  expect(status()).toBe('2 Clip(s) eingefügt, 2 auf eine Spur darüber.');
  expect(store.getState().playhead).toBe(6);
});

test('two cameras that are pasted over others stay on one track each, and the upper one above', () => {
  const { a, legen, store } = schnittplatz();
  const oben = [0, 1].map((start) => legen('v2', start, { in: 4, out: 5 }));
  const unten = [0, 2].map((start) => legen('v1', start, { out: 2 }));
  a.select([...oben, ...unten, legen('v2', 2, { in: 4, out: 6 })]);
  a.copySelected();
  a.setPlayhead(1);
  a.pasteAtPlayhead();
  const { tracks, clips } = store.getState().project;
  const spuren = tracks.filter(({ kind }) => kind === 'video').toSorted((x, y) => x.index - y.index);
  // `in` serves as the mark of a camera: 0 for the lower, 4 for the upper. A set with both values
  // would mean that the cameras got mixed on one track.
  const kameras = spuren.map(({ id }) => new Set(clips.flatMap((c) => (c.trackId === id ? c.in : []))));
  expect(kameras).toEqual([new Set([0]), new Set([4]), new Set([0]), new Set([4])]);
});

test('another project takes the copied clips whose media it knows, and hears about the others', () => {
  const { store, a, legen, status } = schnittplatz();
  const titel = a.addTextClip('v2', 4);
  const film = legen('v1', 0);
  a.select([titel, film]);
  a.copySelected();
  a.newProject();
  a.setPlayhead(0);
  // The film's medium is missing here, so the title is the first clip left and lands at the
  // playhead, not 4 s behind it.
  a.pasteAtPlayhead();
  expect(store.getState().project.clips).toMatchObject([{ type: 'text', start: 0 }]);
  expect(status()).toBe('1 Clip(s) eingefügt, 1 ausgelassen, weil das Medium in diesem Projekt fehlt.');

  a.addAsset(medium('video', 'video'));
  // The copied clips are still there, and with the medium known both go in: one from before and
  // two new make 3.
  a.pasteAtPlayhead();
  expect(store.getState().project.clips).toHaveLength(3);
});

test('a project that knows none of the copied media stays as it is', () => {
  const { store, a, legen, status } = schnittplatz();
  a.select([legen('v1', 0)]);
  a.copySelected(true);
  expect(status()).toBe('1 Clip(s) ausgeschnitten.');
  a.newProject();
  a.pasteAtPlayhead();
  // A paste that adds nothing must not leave an undo step either.
  expect(store.getState().past).toEqual([]);
  expect(status()).toBe('Nichts eingefügt: Die Medien dieser Clips fehlen in diesem Projekt.');
});

test('a duplicate follows its original, behind the clips that stand there', () => {
  const { a, legen, clip, gewaehlt } = schnittplatz();
  a.select([legen('v1', 0, { out: 5 })]);
  legen('v1', 5, { out: 2 });
  // Right behind the original would be 5, but a clip stands there until 7, so the copy takes 7–12
  // and is selected.
  a.duplicateSelected();
  expect(gewaehlt().map((id) => [clip(id).start, clipEnde(clip(id))])).toEqual([[7, 12]]);
});

test('duplicates lie neither on one another nor on what was there', () => {
  // Lengths and gaps of the clips of one track, and whether each is selected.
  const reihe = fc.array(
    fc.tuple(fc.integer({ min: 1, max: 9 }), fc.integer({ min: 0, max: 5 }), fc.boolean()),
  );
  fc.assert(
    fc.property(reihe, reihe, (oben, unten) => {
      const { store, a, legen } = schnittplatz();
      const auswahl: string[] = [];
      for (const [spur, clips] of [
        ['v2', oben],
        ['v1', unten],
      ] as const) {
        let start = 0;
        for (const [laenge, abstand, gewaehlt] of clips) {
          const id = legen(spur, start + abstand, { out: laenge });
          if (gewaehlt) auswahl.push(id);
          // The next gap counts from the end of this clip, so the input itself never overlaps: a
          // gap of 2 and a length of 3 give 2–5, and the next starts at 5 or later.
          start += abstand + laenge;
        }
      }
      a.select(auswahl);
      a.duplicateSelected();
      const { clips } = store.getState().project;
      expect(clips).toHaveLength(oben.length + unten.length + auswahl.length);
      for (const spur of ['v1', 'v2']) {
        const sortiert = clips.filter((clip) => clip.trackId === spur).sort((x, y) => x.start - y.start);
        for (const [i, clip] of sortiert.entries()) {
          // The first clip has no neighbour before it. An overlap of about a millisecond passes,
          // as times may be rounded.
          if (i) expect(clip.start).toBeGreaterThanOrEqual(clipEnde(sortiert[i - 1]!) - 0.0011);
        }
      }
    }),
  );
});

test('split sound stays sound in a timeline that lacks its track', () => {
  const { store, a, legen } = schnittplatz();
  a.select([legen('a1', 0)]);
  a.copySelected();
  a.removeTrack('a1');
  // The clip comes from a video, so its medium alone wouldn't show that it belongs on an audio
  // track.
  a.pasteAtPlayhead();
  const { clips, tracks } = store.getState().project;
  expect(tracks.find(({ id }) => id === clips[0]!.trackId)?.kind).toBe('audio');
});

test('a song that is deleted takes only the time along in which nobody speaks beside it', () => {
  const { store, a, legen, lage } = schnittplatz();
  a.addAsset(medium('lied', 'audio', { redet: false }));
  a.addTrack('audio');
  const dritte = store.getState().project.tracks.at(-1)!.id;
  const lied = legen('a1', 0, { assetId: 'lied' });
  legen(dritte, 0, { assetId: 'audio', out: 8 });
  legen(dritte, 12, { assetId: 'audio', out: 3 });
  a.select([lied]);
  // The song runs 0–10 and the speech beside it until 8, so just 2 s can go: the second speech
  // moves from 12 to 10 and the first stays whole.
  a.deleteSelected(true);
  expect(lage()).toEqual([
    [0, 8, dritte],
    [10, 13, dritte],
  ]);
});
