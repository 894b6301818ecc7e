/*
 * Checks how the result of an auto-cut is applied to the timeline. No analysis runs here: a
 * finished result is put straight into the run's state, then applied and compared with the clips,
 * the undo history and the status message. The tests share one store, so a fresh project with a
 * single ten-second clip is loaded before each.
 */
import { beforeEach, expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import { editorStore } from '../store/store.ts';
import { autoSchnittUebernehmen, schnittBeginnen, schnittlauf } from './schnittlauf.ts';
import { SCHNITTWAHL, type Schnittfund } from './schnittsuche.ts';

/**
 * Taken once and used for its actions only; whatever the tests compare is read anew through
 * stand().
 */
const a = editorStore.getState();
const stand = () => editorStore.getState();
let clipId: string;

beforeEach(() => {
  a.loadProject({ ...neuesProjekt('Film'), assets: { v: medium('v', 'video') } }, null);
  clipId = a.addClip('v', 'v1', 0)!;
});

/** An analysis that has ended with pieces to keep and changes of scene. */
function gefunden(felder: Partial<Schnittfund>): void {
  // The run has to begin first, since applying needs both a run and a result in the state.
  schnittBeginnen([clipId]);
  const bereich = { von: 0, bis: 10 };
  const fund = { wahl: SCHNITTWAHL, bereich, stuecke: [bereich], pausen: null, fuell: [], szenen: [] };
  schnittlauf.setState({
    phase: 'ergebnis',
    ergebnis: { funde: new Map([[clipId, { ...fund, alt: 10, neu: 10, ...felder }]]), ungelesen: [] },
  });
}
const stuecke = [
  { von: 0, bis: 4 },
  { von: 5, bis: 10 },
];
const ausschnitte = () => stand().project.clips.map((clip) => [clip.start, clip.in, clip.out]);

// Scene 4.5 lies in the second that was cut out, between 4 and 5, so it splits nothing: 2 splits
// the first piece, 7 the second.
test('cutting and splitting at scenes is one step, which selects all pieces and tells of both', () => {
  gefunden({ stuecke, neu: 9, szenen: [2, 4.5, 7] });
  const schritte = stand().past.length;
  expect(autoSchnittUebernehmen()).toBe(true);
  expect(ausschnitte().sort((x, y) => x[0]! - y[0]!)).toEqual([
    [0, 0, 2],
    [2, 2, 4],
    [4, 5, 7],
    [6, 7, 10],
  ]);
  expect(stand().past).toHaveLength(schritte + 1);
  expect(stand().selectedClipIds).toHaveLength(4);
  expect(stand().statusMessage).toMatch(/^Auto-Schnitt: 2 Stücke, .* 2 Szenenwechsel getrennt\.$/);
});

// With alt and neu both 10 there is no cut, so only the split at 6 happens. With no pieces left
// even the scene is ignored, yet the call still counts as carried out.
test('without anything to take out a clip is only split, and it stays where nothing of it would remain', () => {
  gefunden({ szenen: [6] });
  expect(autoSchnittUebernehmen()).toBe(true);
  expect(ausschnitte()).toHaveLength(2);
  a.undo();
  gefunden({ stuecke: [], neu: 0, szenen: [6] });
  expect(autoSchnittUebernehmen()).toBe(true);
  expect(ausschnitte()).toEqual([[0, 0, 10]]);
});

test.each<[string, () => void, string]>([
  ['trimmed', () => a.patchClip(clipId, { out: 8 }), 'Der Clip hat sich seit der Analyse geändert'],
  ['locked', () => a.patchTrack('v1', { locked: true }), 'gesperrt. Öffne erst ihr Schloss.'],
])('a clip that was %s meanwhile stays as it is, and the dialog says why', (_, tun, grund) => {
  // The change has to come after the run began, because it is what makes the result out of date.
  gefunden({ stuecke, neu: 9 });
  tun();
  const vorher = stand().project;
  expect(autoSchnittUebernehmen()).toBe(false);
  expect(stand().project).toBe(vorher);
  expect(schnittlauf.getState()).toMatchObject({ phase: 'fehler', fehler: expect.stringContaining(grund) });
});
