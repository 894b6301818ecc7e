/*
 * Plans typed sentences with the real planner and runs them on the real store, with only the
 * search for pauses, the bridge and the change of format replaced. Every test starts from three
 * clips of one video, end to end on one track. The hook `suche.vorher` lets a test fail, stop or
 * disturb the run at a chosen search, and the results are read from the clips, the log and the
 * status line.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { kiBefehlPlanen } from '../../lib/kibefehl/planen.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import { editorStore } from '../store/store.ts';

/**
 * `nummer` counts the searches from 0 and is handed to `vorher` before each one answers.
 */
const suche = vi.hoisted(() => ({ nummer: 0, vorher: (_: number) => {} }));
// An empty object is enough: the command only checks that there is a connection before it
// searches.
vi.mock('../../bruecke/zugang.ts', () => ({ velmo: {} }));
vi.mock('./formatwechsel.ts', () => ({}));
vi.mock('../../modelle/sprache.ts', () => ({
  // Each clip has a pause in the middle.
  pausenImClip: async () => {
    suche.vorher(suche.nummer++);
    // Takes 2 seconds out of each clip: 10 seconds become two pieces of 4.
    return { pausen: [{ von: 4, bis: 6, db: -60 }] };
  },
}));
const { befehlAusfuehren, befehlslauf, befehlsprotokoll } = await import('./kibefehl.ts');

const a = editorStore.getState();
const clips = () => editorStore.getState().project.clips;
const befehl = (satz: string) => befehlAusfuehren(kiBefehlPlanen(satz), () => {});
let ids: string[];

beforeEach(() => {
  // Changes the object in place, because the replaced search holds on to this very one.
  Object.assign(suche, { nummer: 0, vorher: () => {} });
  a.loadProject({ ...neuesProjekt('Film'), assets: { v: medium('v', 'video') } }, null);
  ids = [0, 10, 20].map((start) => a.addClip('v', 'v1', start)!);
  // With nothing selected, a command goes for all media clips that the film shows.
  a.select([]);
});

test('a look reaches every piece that the step before has left, and each step is one undo', async () => {
  const grau = { sat: 0 };
  // Gives the middle clip its colour through a keyframe, so the look has to arrive there and not
  // just in the clip's own `grade`.
  a.patchClip(ids[1]!, { farbKf: [{ t: 0, grade: grau, gradeKnoten: [] }] });
  a.gesteBeenden();
  await befehl('Entferne alle Pausen und leg den Look Teal & Orange drüber');
  expect(clips().map(({ start }) => start)).toEqual([0, 4, 8, 12, 16, 20]);
  for (const clip of clips()) {
    const grades = clip.farbKf?.map(({ grade }) => grade) ?? [clip.grade];
    expect(grades.map((grade) => grade?.look)).toEqual(['teal_orange']);
  }
  // The first undo takes off the look and leaves the six pieces; the second brings back the three
  // clips under their old ids.
  a.undo();
  expect(clips()).toHaveLength(6);
  a.undo();
  expect(clips().map(({ id }) => id)).toEqual(ids);
});

test('only the selected clips are meant, through all steps', async () => {
  a.select([ids[0]!]);
  await befehl('Pausen raus, Look noir');
  // Both halves of the selected clip get the look, as new pieces join the command's targets; with
  // the two untouched clips that makes four.
  expect(clips().filter(({ grade }) => grade?.look === 'noir')).toHaveLength(2);
  expect(clips()).toHaveLength(4);
});

test('without a selection clips that are switched off aren’t meant', async () => {
  a.patchClip(ids[0]!, { disabled: true });
  await befehl('Look noir');
  expect(clips().map(({ grade }) => grade?.look)).toEqual([undefined, 'noir', 'noir']);
});

test('a clip that can’t be searched costs the others nothing; a step that fails isn’t told as done', async () => {
  suche.vorher = (nummer) => {
    // Hits the first clip alone. It stays whole and the other two are halved, 1 + 2 + 2 = 5 clips,
    // which removes 2 * 2 = 4 seconds.
    if (nummer === 0) throw new Error('Die Datei fehlt.');
  };
  // The beats fail because they need a clip on an audio track, and here all lie on a video track.
  await befehl('Entferne alle Pausen und erkenne die Beats');
  expect(clips()).toHaveLength(5);
  const [pausen, beats] = befehlsprotokoll.getState();
  expect([pausen!.gelungen, beats!.gelungen]).toEqual([true, false]);
  expect(pausen!.text).toBe('4,0 s Pausen entfernt. „v" bleibt, wie es ist: Die Datei fehlt.');
  expect(editorStore.getState().statusMessage).toBe(
    'KI-Befehl erledigt: Pausen entfernen · Nicht gelungen: Beats erkennen',
  );
});

test('what only leads to where the user goes on is not told as done', async () => {
  await befehl('Entferne alle Pausen und erstelle Untertitel');
  expect(editorStore.getState().statusMessage).toBe(
    'KI-Befehl erledigt: Pausen entfernen · Untertitel-Fenster geöffnet.',
  );
  // Each command empties the log first, so nothing of the previous one turns up in this message.
  await befehl('Mach ein Werbevideo');
  expect(editorStore.getState()).toMatchObject({
    bereich: 'regie',
    statusMessage: 'Hier entstehen Anzeigen: Leg deine Aufnahmen in die vier Rollen.',
  });
});

test('an older copy of the film that was opened meanwhile stays as it is', async () => {
  // Has the same clip ids as the open film, so ids alone can't tell the two apart.
  const kopie = { ...neuesProjekt('Film'), assets: { v: medium('v', 'video') }, clips: clips() };
  // Number 2 is the search in the last clip: all pauses are known by then, but nothing has been
  // written.
  suche.vorher = (nummer) => nummer === 2 && a.loadProject(kopie, null);
  await befehl('Entferne alle Pausen und leg den Look Teal & Orange drüber');
  expect(clips().map(({ id, grade }) => [id, grade?.look])).toEqual(ids.map((id) => [id, undefined]));
});

test('what was stopped changes nothing more', async () => {
  suche.vorher = (nummer) => nummer === 2 && befehlslauf.getState().lauf?.abbrechen();
  await befehl('Entferne alle Pausen und leg den Look Teal & Orange drüber');
  // Gives work still pending after the stop a turn to finish, so that a late write would show up
  // in the checks below.
  await new Promise((weiter) => setTimeout(weiter));
  expect(clips().map(({ id, grade }) => [id, grade?.look])).toEqual(ids.map((id) => [id, undefined]));
  // No step reached the log, so there is nothing to list and the message falls back to this text.
  expect(editorStore.getState().statusMessage).toBe('KI-Befehl abgebrochen.');
});
