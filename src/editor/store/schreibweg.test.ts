/*
 * Checks how edits on the editor store turn into undo steps: when keyed writes merge, what a
 * gesture holds together, where late results land, and what undo, redo, saving and locked tracks
 * do to the state. The tests build a new store through `werkbank`, drive it by its actions and
 * read the outcome from `past`, `future`, `project` and the status line. Time stands still unless
 * a test moves the fake clock, so writes in direct succession lie 0 ms apart and separate steps
 * there come from the rules, not from a pause.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { quellFarbeAus } from '../../lib/medien/quellfarbe.ts';
import { neuerEditorStore } from './store.ts';

beforeEach(() => {
  // Merging compares times from `performance.now()`, so the clock must be faked before the first
  // write of a test.
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** A store with a clip, and keyed writes on it like those of a slider. */
function werkbank() {
  const store = neuerEditorStore();
  const a = store.getState();
  const clipId = a.addTextClip(null, 0);
  const schieben = (feld: 'posX' | 'posY', wert: number) => a.patchClip(clipId, { [feld]: wert });
  // Adding the clip is itself a step; the 1 taken off leaves the steps made since.
  const schritte = () => store.getState().past.length - 1;
  return { store, a, clipId, schieben, schritte };
}

test('a slider makes one undo step as long as its writes follow each other within 700 ms', () => {
  const { schieben, schritte } = werkbank();
  // The writes span 10 seconds in all. Each one renews the time of the last write, so the gap that
  // counts is 100 ms and not the distance to the first.
  for (let i = 0; i < 100; i++) {
    schieben('posX', i);
    vi.advanceTimersByTime(100);
  }
  expect(schritte()).toBe(1);
  // With the 100 ms from the last round the gap is 800 ms, past the limit of 700.
  vi.advanceTimersByTime(700);
  schieben('posX', 1);
  expect(schritte()).toBe(2);
});

test('a write without key ends the chain of a slider', () => {
  const { a, schieben, schritte } = werkbank();
  schieben('posX', 1);
  a.renameProject('Film');
  schieben('posX', 2);
  // The rename leaves an empty key as the last one, so the second `posX` write finds no equal key
  // although no time has passed: 1 + 1 + 1.
  expect(schritte()).toBe(3);
});

test('a gesture makes one step however slow it is, and others in between make their own', () => {
  const { store, a, clipId, schieben, schritte } = werkbank();
  schieben('posX', 1);
  // Opening a gesture forgets the last write, so `posX` 2 doesn't join the step of `posX` 1
  // despite the same key. The key here must be the one that `patchClip` gives to its `posX`
  // writes.
  a.gesteStarten(`clip:${clipId}:posX`);
  schieben('posX', 2);
  expect(schritte()).toBe(2);
  vi.advanceTimersByTime(5000);
  schieben('posY', 9);
  vi.advanceTimersByTime(5000);
  schieben('posX', 3);
  // `posY` has made the third step, but a gesture with a key stays written through foreign writes,
  // so `posX` 3 merges after 10 seconds instead of making a fourth.
  expect(schritte()).toBe(3);
  a.gesteBeenden();
  schieben('posX', 4);
  expect(schritte()).toBe(4);
  expect(store.getState().project.clips[0]).toMatchObject({ posX: 4, posY: 9 });
});

test('a gesture without a key holds all keyed writes together, but no command that comes between', () => {
  const { a, schieben, schritte } = werkbank();
  a.gesteStarten();
  for (const wert of [1, 2, 3]) {
    schieben('posX', wert);
    schieben('posY', wert);
    vi.advanceTimersByTime(5000);
  }
  expect(schritte()).toBe(1);
  a.renameProject('Film');
  expect(schritte()).toBe(2);
  // The rename has set the keyless gesture back to unwritten: 4 opens a new step, and 5 joins it
  // in spite of the 5 seconds between.
  schieben('posX', 4);
  vi.advanceTimersByTime(5000);
  schieben('posX', 5);
  expect(schritte()).toBe(3);
});

describe('undo and redo', () => {
  test('80 steps are kept', () => {
    const { store, a } = werkbank();
    for (let i = 1; i <= 85; i++) a.renameProject(`Film ${i}`);
    expect(store.getState().past).toHaveLength(80);
    for (let i = 0; i < 100; i++) a.undo();
    // The clip and 85 renames make 86 steps, of which the oldest 6 drop out. The earliest state
    // left is the one before the rename to Film 6; the 20 undos beyond it do nothing.
    expect(store.getState().project.name).toBe('Film 5');
    a.redo();
    expect(store.getState().project.name).toBe('Film 6');
    a.renameProject('Anders');
    expect(store.getState().future).toEqual([]);
  });

  test('nothing stays selected or reported that they took away', () => {
    const { store, a, clipId } = werkbank();
    a.select([clipId]);
    a.setPlayhead(2);
    a.splitAtPlayhead();
    a.undo();
    // The clip itself survives the undo, so an empty selection means that the split had selected
    // something else, which is gone now.
    expect(store.getState()).toMatchObject({ selectedClipIds: [], statusMessage: 'Rückgängig gemacht.' });
    a.select([clipId]);
    a.redo();
    expect(store.getState()).toMatchObject({
      selectedClipIds: [clipId],
      statusMessage: 'Wiederhergestellt.',
    });
  });

  test('a write right after an undo makes a step of its own', () => {
    const { store, a, schieben } = werkbank();
    schieben('posX', 1);
    a.undo();
    a.redo();
    // Undo and redo both forget the last write; otherwise this one would merge at 0 ms and the
    // undo below would lead to 0.
    schieben('posX', 2);
    a.undo();
    expect(store.getState().project.clips[0]?.posX).toBe(1);
  });

  test('the place where a project is stored survives them', () => {
    const { store, a } = werkbank();
    a.renameProject('Film');
    a.markSaved('/filme/film.velmoproj', store.getState().projektMarke);
    a.undo();
    expect(store.getState().project).toMatchObject({
      name: 'Unbenanntes Projekt',
      filePath: '/filme/film.velmoproj',
    });
    // The file holds the name Film, which the project no longer has.
    expect(store.getState().dirty).toBe(true);
  });
});

describe('a command whose results arrive late', () => {
  /** An import that has begun, and what it has brought so far. */
  function mitImport() {
    const platz = werkbank();
    const { store, a } = platz;
    const lauf = a.befehlBeginnen();
    const kommt = (id: string) => a.nachreichen(lauf, () => a.addAsset(medium(id, 'video'))).ok;
    const da = () => Object.keys(store.getState().project.assets);
    return { ...platz, kommt, da };
  }

  test('is one step, and never stands between the user’s own', () => {
    const { store, a, kommt, da } = mitImport();
    kommt('1');
    a.addMarker(1);
    kommt('2');
    a.addMarker(2);
    a.undo();
    kommt('3');
    a.redo();
    // The third result arrived while the second marker was taken back. It must not clear `future`,
    // or this redo would find nothing.
    expect(store.getState().project.markers).toHaveLength(2);
    a.undo();
    a.undo();
    expect(da()).toEqual(['1', '2', '3']);
    expect(store.getState().project.markers).toEqual([]);
    // The three results share one step beneath both markers, so a single undo removes them
    // together.
    a.undo();
    expect(da()).toEqual([]);
  });

  test('leaves a drag whole', () => {
    const { store, a, clipId, schieben, kommt, da } = mitImport();
    a.gesteStarten(`clip:${clipId}:posX`);
    schieben('posX', 1);
    kommt('1');
    schieben('posX', 2);
    kommt('2');
    schieben('posX', 3);
    a.gesteBeenden();
    a.undo();
    // Had a result split the drag, one undo would lead to 1 or 2 instead of 0.
    expect(store.getState().project.clips[0]?.posX).toBe(0);
    expect(da()).toEqual(['1', '2']);
  });

  test('ends when the user takes it back and goes on without it', () => {
    const { a, kommt, da } = mitImport();
    kommt('1');
    a.undo();
    // The import's step still waits in `future`, so the result is accepted there without showing
    // in the present project.
    expect(kommt('2')).toBe(true);
    expect(da()).toEqual([]);
    // A new edit empties `future` and with it the import's step, so later results have nothing to
    // join.
    a.addMarker(1);
    expect(kommt('3')).toBe(false);
    expect(da()).toEqual([]);
  });
});

test('a gesture taken back leaves no step, and can go on', () => {
  const { store, a, clipId, schieben } = werkbank();
  const posX = () => store.getState().project.clips[0]?.posX;
  const schritte = store.getState().past.length;
  a.gesteStarten();
  // Nothing is written yet, so this must not take back the step that added the clip.
  a.gesteVerwerfen();
  schieben('posX', 1);
  schieben('posX', 2);
  a.gesteVerwerfen();
  expect([posX(), store.getState().past.length]).toEqual([0, schritte]);
  schieben('posX', 3);
  a.patchClip(clipId, { posY: 1 });
  a.gesteBeenden();
  // No gesture is open any more, so this has no effect, and the step with `posX` 3 and `posY` 1
  // stays.
  a.gesteVerwerfen();
  expect([posX(), store.getState().past.length]).toEqual([3, schritte + 1]);
});

test('what was taken back can be repeated until something really changes', () => {
  const { store, a, clipId, schieben } = werkbank();
  schieben('posX', 1);
  a.undo();
  const { past } = store.getState();
  const wiederholbar = () => store.getState().future.length;
  // The clip already stands at 0. A write that changes nothing returns before it touches the
  // history.
  schieben('posX', 0);
  a.patchClips([{ id: clipId, patch: { posX: 0 } }]);
  expect(wiederholbar()).toBe(1);

  a.gesteStarten();
  schieben('posX', 5);
  a.gesteVerwerfen();
  a.gesteBeenden();
  a.gesteStarten();
  schieben('posX', 5);
  // Back at the start value, the gesture's step equals the state before it and is dropped when the
  // gesture closes, which keeps `future`.
  schieben('posX', 0);
  a.gesteBeenden();
  expect(store.getState().past).toEqual(past);
  a.redo();
  expect(store.getState().project.clips[0]?.posX).toBe(1);

  a.undo();
  a.gesteStarten();
  schieben('posX', 5);
  // The jump closes the gesture first. That one has really changed something, so `future` is
  // emptied and there is nothing left to redo.
  a.redo();
  expect([store.getState().project.clips[0]?.posX, wiederholbar()]).toEqual([5, 0]);
});

test('an undo takes back what was edited, never what was found out', () => {
  const { store, a } = werkbank();
  a.addAsset(medium('lied', 'audio'));
  const lied = () => store.getState().project.assets.lied;
  a.renameProject('Film');
  a.updateAsset('lied', { beats: [1, 2], bpm: 60 });
  a.updateAsset('lied', { farbe: { ...quellFarbeAus(null), vonHand: true } });
  a.undo();
  // Two undos reach back over the colour and the rename, so the beats made no step.
  a.undo();
  expect(lied()).toMatchObject({ beats: [1, 2], bpm: 60 });
  expect(lied()?.farbe).toBeUndefined();
  expect(store.getState().project.name).toBe('Unbenanntes Projekt');
});

describe('saving', () => {
  test('changes made while a save runs stay unsaved', () => {
    const { store, a } = werkbank();
    const { projektMarke, revision } = store.getState();
    a.renameProject('Film');
    // The rename has raised the revision since it was read, so the file lacks that change.
    a.markSaved('/film.velmoproj', projektMarke, revision);
    expect(store.getState().dirty).toBe(true);
    a.markSaved('/film.velmoproj', projektMarke, store.getState().revision);
    expect(store.getState().dirty).toBe(false);
  });

  test('a save that ends after another project was opened never touches that one', () => {
    const { store, a } = werkbank();
    const { projektMarke } = store.getState();
    a.newProject();
    a.renameProject('Zweiter Film');
    // Without a revision a matching mark would clear `dirty`; that it stays true below shows that
    // the old mark was ignored.
    a.markSaved('/erster-film.velmoproj', projektMarke);
    expect(a.fuerProjekt(projektMarke, () => a.renameProject('Falsch'))).toBe(false);
    expect(store.getState()).toMatchObject({
      dirty: true,
      project: { name: 'Zweiter Film', filePath: null },
    });
  });
});

test('a write to a locked track is refused as a whole, and no caller can tell of its success', async () => {
  const { store, a, clipId } = werkbank();
  const { trackId } = store.getState().project.clips[0]!;
  a.patchTrack(trackId, { locked: true });
  const { project, past } = store.getState();
  // `toggleDisabled` and `duplicateSelected` take no clip id and work on the selection.
  a.select([clipId]);
  for (const schreiben of [
    () => a.patchClip(clipId, { posX: 1 }),
    () => a.nachreichen(a.befehlBeginnen(), () => a.patchClip(clipId, { posX: 1 })),
    a.toggleDisabled,
    a.duplicateSelected,
    () => a.removeTrack(trackId),
  ]) {
    schreiben();
    // A caller that goes on to report success is silenced until the refusal's microtask has run.
    a.setStatus('Erledigt.');
    expect(store.getState().statusMessage).toBe('Die Spur „V1" ist gesperrt. Öffne erst ihr Schloss.');
    // Lets that microtask run; from then on messages get through again.
    await Promise.resolve();
    a.setStatus('Danach.');
    expect(store.getState().statusMessage).toBe('Danach.');
  }
  expect(store.getState()).toMatchObject({ project, past });
  a.patchTrack(trackId, { locked: false });
  a.patchClip(clipId, { posX: 1 });
  expect(store.getState().project.clips[0]!.posX).toBe(1);
});
