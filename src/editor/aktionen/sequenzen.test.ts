/*
 * Runs a real editor store through opening, deleting and varying timelines and through changes of
 * work area, and then reads the state that results. project.clips holds the clips of the open
 * timeline, so a check of them also tells which timeline is showing. The actions are fetched once
 * and stay usable, while the state has to be read afresh with getState() after an action.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { neueSequenzAnlegen } from '../../lib/zeitachse/sequenzen.ts';
import { neuerEditorStore } from '../store/store.ts';

/** A project with a clip in the main timeline and an open, empty short. */
function mitShort() {
  const store = neuerEditorStore();
  const a = store.getState();
  const film = a.addTextClip(null, 5);
  const { project } = store.getState();
  a.loadProject(neueSequenzAnlegen(project, { name: 'Short', settings: project.settings }), null);
  // Taken by position: the main timeline comes first, and the new one is appended behind it.
  const [haupt, short] = store.getState().project.sequenzen!.map(({ id }) => id);
  return { store, a, film, haupt: haupt!, short: short! };
}

test('a timeline comes back as it was left', () => {
  const { store, a, film, haupt, short } = mitShort();
  a.sequenzOeffnen(haupt);
  expect(store.getState().statusMessage).toBe('Zeitachse „Hauptprojekt" ist offen.');
  a.select([film]);
  a.setPlayhead(7);
  a.setZoom(90);
  a.sequenzOeffnen(short);
  // The short was left at 0 with nothing chosen, so neither the 7 nor the selection of the main
  // timeline may carry over.
  expect(store.getState()).toMatchObject({ playhead: 0, selectedClipIds: [], project: { clips: [] } });
  a.sequenzOeffnen(haupt);
  expect(store.getState()).toMatchObject({ playhead: 7, selectedClipIds: [film], zoom: 90 });
});

test('choosing the open timeline, or an unknown one, leaves everything where it is', () => {
  const { store, a, film, haupt } = mitShort();
  a.sequenzOeffnen(haupt);
  a.select([film]);
  a.setPlayhead(7);
  a.setZoom(90);
  const vorher = store.getState();
  a.sequenzOeffnen('unbekannt');
  a.sequenzOeffnen(haupt);
  // The unknown id gives no message, but choosing the open timeline does, so the status line is
  // the one field that may differ from the snapshot.
  expect(store.getState()).toEqual({ ...vorher, statusMessage: 'Zeitachse „Hauptprojekt" ist offen.' });
});

test('a look at another timeline is no step: undo and redo go on where the last cut was, and show it', () => {
  const { store, a, film, haupt, short } = mitShort();
  // Gives undefined while the short is open, whose clips lack this one. A number therefore proves
  // that undo or redo has switched back to the main timeline.
  const start = () => store.getState().project.clips.find(({ id }) => id === film)?.start;
  a.sequenzOeffnen(haupt);
  a.patchClip(film, { start: 1 });
  a.patchClip(film, { start: 2, out: 3 });
  a.setPlayhead(2);
  // The two patches took the start from 5 to 1 and then to 2. Undo gives 1, redo 2, undo 1 again,
  // and the last undo the original 5, with nothing left in past.
  for (const [schritt, danach] of [
    [a.undo, 1],
    [a.redo, 2],
    [a.undo, 1],
    [a.undo, 5],
  ] as const) {
    // If this switch were a step of its own, the next undo would take back the switch and not the
    // cut.
    a.sequenzOeffnen(short);
    schritt();
    expect(start()).toBe(danach);
    expect(store.getState().playhead).toBe(2);
  }
  expect(store.getState().past).toEqual([]);
});

test('who only looks at another timeline has nothing to save', () => {
  const { store, a, haupt } = mitShort();
  a.sequenzOeffnen(haupt);
  // Opening a timeline does change the project, in aktiveSequenz, and still must not mark it as
  // unsaved.
  expect(store.getState()).toMatchObject({ dirty: false, project: { aktiveSequenz: haupt } });
});

test('deleting the open short leads back to the main timeline, which can’t be deleted', () => {
  const { store, a, film, haupt, short } = mitShort();
  a.sequenzLoeschen(short);
  expect(store.getState().statusMessage).toBe('Short gelöscht – zurück auf der Hauptzeitachse.');
  expect(store.getState().project).toMatchObject({ aktiveSequenz: haupt, clips: [{ id: film }] });
  a.sequenzLoeschen(haupt);
  expect(store.getState().statusMessage).toBe('Die letzte Zeitachse lässt sich nicht löschen.');
  // The refused deletion returned before it committed anything, so this undo meets the deletion of
  // the short. Switching away and removing were one step, which is why the short is open again at
  // once.
  a.undo();
  expect(store.getState().project.aktiveSequenz).toBe(short);
});

test('a variant in another format can be deleted, also the open one', () => {
  const { store, a } = schnittplatz();
  const { settings, tracks, clips } = store.getState().project;
  const [haupt] = store.getState().project.sequenzen!;
  // A new variant is open straight away, so the first round deletes the open one; the second goes
  // back to the main timeline first. A variant has the art 'haupt' too, so that field alone can't
  // decide what may be deleted.
  for (const offen of [true, false]) {
    const variante = a.formatVariante('Hochkant', settings, tracks, clips, []);
    if (!offen) a.sequenzOeffnen(haupt!.id);
    a.sequenzLoeschen(variante);
    expect(store.getState().project).toMatchObject({
      aktiveSequenz: haupt!.id,
      sequenzen: [{ id: haupt!.id }],
    });
  }
});

test('a work area comes back with its timeline, place, selection and tab', () => {
  const { store, a, film, haupt, short } = mitShort();
  a.sequenzOeffnen(haupt);
  // An id without a clip stands for a clip that is gone by the time the area is shown again;
  // setBereich filters it out.
  a.select([film, 'verschwunden']);
  a.setPlayhead(6);
  a.setBereich('audio');
  expect(store.getState()).toMatchObject({ bereich: 'audio', leftTab: 'audio', playhead: 6 });
  a.sequenzOeffnen(short);
  a.setBereich('schnitt');
  // The tab 'medien' was stored when the editing area was left. The timeline has to be switched
  // before the selection is filtered, or the clip would be missing among those of the short and be
  // dropped.
  expect(store.getState()).toMatchObject({
    bereich: 'schnitt',
    leftTab: 'medien',
    playhead: 6,
    selectedClipIds: [film],
    project: { aktiveSequenz: haupt },
  });
});

test('the colour studio opens on the clip that the user comes from, also on his second visit', () => {
  const { store, a, legen } = schnittplatz();
  const [einer, anderer] = [legen('v1', 0), legen('v1', 10)];
  // At 3 the playhead already lies on the first clip and stays. The second clip starts at 10, so 3
  // is moved to 10.2, just inside it, while 12 is on it and stays.
  for (const [clip, playhead, danach] of [
    [einer, 3, 3],
    [anderer, 3, 10.2],
    [anderer, 12, 12],
  ] as const) {
    a.setBereich('schnitt');
    a.select([clip]);
    a.setPlayhead(playhead);
    a.setBereich('farbe');
    expect(store.getState()).toMatchObject({ playhead: danach, selectedClipIds: [clip] });
    // Leaves the colour area with another place and no selection, so that restoring its old view
    // on the next visit would fail the check.
    a.setPlayhead(0);
    a.select([]);
  }
});

test('who comes back from grading stands where he worked, with that clip chosen', () => {
  const { store, a, legen } = schnittplatz();
  const [einer, anderer] = [legen('v1', 0), legen('v1', 10)];
  a.select([einer]);
  a.setZoom(50);
  a.setBereich('farbe');
  a.setPlayhead(12);
  a.select([]);
  a.setBereich('schnitt');
  // Nothing is selected at 12, so the clip under the playhead counts as the graded one. It
  // replaces the stored selection of the first clip, and the stored playhead is not restored
  // either.
  expect(store.getState()).toMatchObject({ playhead: 12, selectedClipIds: [anderer], zoom: 50 });
});

test('a format variant takes over copies and leaves its source alone', () => {
  const { store, a, film, haupt } = mitShort();
  a.sequenzOeffnen(haupt);
  const { clips, tracks, transitions } = store.getState().project;
  const kleiner = clips.map((clip) => ({ ...clip, scale: 0.5 }));
  const id = a.formatVariante('Hochkant', { width: 1080, height: 1920 }, tracks, kleiner, transitions);
  // Only width and height were passed; fps 30 comes from the settings of the source timeline.
  expect(store.getState().project).toMatchObject({
    aktiveSequenz: id,
    settings: { width: 1080, fps: 30 },
    clips: [{ id: film, scale: 0.5 }],
  });
  a.sequenzOeffnen(haupt);
  // The scale of 0.5 belongs to the variant's own copies, so the source still equals what was read
  // before.
  expect(store.getState().project.clips).toEqual(clips);
  expect(store.getState().project.sequenzen?.at(-1)).toMatchObject({
    name: 'Hochkant',
    art: 'haupt',
    quelleSeqId: haupt,
    quelleName: 'Hauptprojekt',
  });
});
