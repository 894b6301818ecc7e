/*
 * Checks that a tracked path ends up on the right clips, at the right moments, when the project
 * changes while the tracker still runs. The mocked tracker holds its path back until
 * `tracker.fertig` is called or its signal aborts, and each test edits the store in between. Since
 * the subject moves evenly through the file, its true place follows from the source time alone,
 * and the window is measured against that after edits, undos and redos.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { fensterPosition, fensterVoll } from '../../lib/farbe/fenster.ts';
import { neuerKnoten } from '../../lib/farbe/schritte.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipDauer } from '../../lib/tempo/dauer.ts';
import { quellZeitBei } from '../../lib/tempo/zeiten.ts';
import { sequenzWechseln } from '../../lib/zeitachse/sequenzen.ts';
import { editorStore } from '../store/store.ts';
import { motivVerfolgen, verfolgungStoppen } from './verfolgung.ts';

/** An address that goes once through the picture in the ten seconds of its file; the test says when it was followed. */
const tracker = vi.hoisted(() => ({ fertig: () => {} }));
vi.mock('../wiedergabe/verfolgen.ts', () => ({
  fensterVerfolgen: async (_c: unknown, _m: unknown, _f: unknown, { signal }: { signal: AbortSignal }) => {
    await new Promise<void>((fertig) => {
      // The tests call `tracker.fertig` without awaiting anything first, so it has to be set while
      // `motivVerfolgen` runs up to its first await.
      tracker.fertig = fertig;
      // An abort ends the wait like `fertig` does, and the whole path is returned in both cases.
      signal.addEventListener('abort', () => fertig());
    });
    // The subject is at x = t / 10: at 4 s of the file it stands at 0.4.
    return Array.from({ length: 101 }, (_, i) => ({ t: i / 10, x: i / 100, y: 0.5 }));
  },
}));

const a = editorStore.getState();
const stand = () => editorStore.getState();
const fenster = { an: true, x: 0, y: 0.5, b: 0.1, h: 0.1 };
let clipId: string;

beforeEach(() => {
  a.loadProject({ ...neuesProjekt('Film'), assets: { v: medium('v', 'video') } }, null);
  clipId = a.addClip('v', 'v1', 0)!;
  a.patchClip(clipId, { grade: { weich: 3, fenster } });
});

/** How far the address is from the middle of its window, at worst. */
function abstand(clip: Clip): number {
  // Twenty moments from the first to the very end of the clip, both included. Each is turned into
  // source time, so trims and tempo count: at double speed, 2 s into an untrimmed clip is 4 s of
  // the file, hence x = 0.4.
  const zeiten = Array.from({ length: 20 }, (_, i) => (clipDauer(clip) * i) / 19);
  const voll = fensterVoll(clip.grade?.fenster);
  return Math.max(...zeiten.map((t) => Math.abs(fensterPosition(voll, t).x - quellZeitBei(clip, t) / 10)));
}
/**
 * One entry for each clip. 0.01 is a tenth of the window's width, or what the subject moves in 0.1
 * s of the file.
 */
const verdeckt = () => stand().project.clips.map((clip) => abstand(clip) < 0.01);

const teilen = (zeit: number) => {
  a.select([]);
  a.setPlayhead(zeit);
  a.splitAtPlayhead();
};
const letzter = () => stand().project.clips.at(-1)!;

test.each<[was: string, tun: () => void, anzahl: number]>([
  ['nothing', () => {}, 1],
  ['a cut', () => teilen(4), 2],
  ['a trim', () => a.trimClip(clipId, 'left', 3), 1],
  ['another tempo', () => a.patchClip(clipId, { speed: 2 }), 1],
  [
    'a waiting time that was cut free and sped up',
    () => {
      teilen(4);
      teilen(7);
      const mitte = stand().project.clips.find(({ start }) => start === 4)!;
      // Three seconds of the file now pass in 3 / 8 = 0.375 s, in which the window has to get from
      // x = 0.4 to 0.7.
      a.patchClip(mitte.id, { speed: 8 });
    },
    3,
  ],
  [
    'a ramp on the second half',
    () => {
      teilen(5);
      // With a ramp, clip time and source time are no longer in proportion, so one factor for the
      // whole path would miss the subject.
      a.patchClip(letzter().id, {
        tempoKurve: [
          [0, 1],
          [0.5, 4],
          [1, 1],
        ],
      });
    },
    2,
  ],
  [
    'a cut, and another window size on the new piece',
    () => {
      teilen(5);
      a.patchClip(letzter().id, { grade: { weich: 3, fenster: { ...fenster, b: 0.3 } } });
    },
    2,
  ],
  [
    'a cut that was taken back',
    () => {
      teilen(4);
      a.undo();
    },
    1,
  ],
])(
  'a window is on its subject at every moment after %s during the tracking, and after each undo',
  async (_, tun, anzahl) => {
    const ende = motivVerfolgen(stand().project.clips[0]!, 0);
    // Counted before `tun`, so the steps of the edit and of the path both lie above it.
    const schritte = stand().past.length;
    tun();
    tracker.fertig();
    await ende;
    expect(verdeckt()).toEqual(Array(anzahl).fill(true));
    // Compared as a whole: any added sentence about a window that stands still or a subject that
    // was hard to find would fail here.
    expect(stand().statusMessage).toBe('Tracker: 101 Positionen verfolgt.');
    // Stops one step above the start. That step is the path's own, so the window has to stay on
    // its subject while the edits above it are undone.
    while (stand().past.length > schritte + 1) {
      a.undo();
      expect(verdeckt()).not.toContain(false);
    }
    while (stand().future.length) {
      a.redo();
      expect(verdeckt()).not.toContain(false);
    }
    // Now the path's step goes as well, which leaves one uncut clip from 0 to 10.
    while (stand().past.length > schritte) a.undo();
    expect(stand().project.clips).toMatchObject([{ in: 0, out: 10, grade: { fenster } }]);
  },
);

test('a tracker finds its clip on a timeline that isn’t open, and leaves others of the same file alone', async () => {
  const anderes = a.addClip('v', 'v2', 0)!;
  const { aktiveSequenz, settings } = stand().project;
  const ende = motivVerfolgen(stand().project.clips[0]!, 0);
  const neuer = a.addClip('v', 'v1', 20)!;
  // Same file and a window of its own, but not a piece of the tracked clip, so it must get no
  // path.
  a.patchClip(neuer, { grade: { fenster: { ...fenster, x: 0.7 } } });
  a.formatVariante('Hochkant', settings, [], [], []);
  tracker.fertig();
  await ende;
  // Looks into the first timeline through a changed copy of the project; the store keeps the other
  // one open.
  const { clips } = sequenzWechseln(stand().project, aktiveSequenz!)!;
  const wege = new Map(clips.map(({ id, grade }) => [id, grade?.fenster?.verlauf?.length ?? 0]));
  expect([clipId, anderes, neuer].map((id) => wege.get(id))).toEqual([101, 0, 0]);
});

test('a window follows its subject also when the clip was stabilised meanwhile, and that is said', async () => {
  const ende = motivVerfolgen(stand().project.clips[0]!, 0);
  a.addAsset(medium('ruhig', 'video'));
  // The clip keeps its id but shows another file, which is what the report compares to say that
  // the picture lies differently.
  a.patchClip(clipId, { assetId: 'ruhig', stabilOriginal: 'v' });
  teilen(4);
  tracker.fertig();
  await ende;
  expect(verdeckt()).toEqual([true, true]);
  expect(stand().statusMessage).toContain('liegt inzwischen anders');
});

test('a clip that was deleted meanwhile comes back with its window on its subject', async () => {
  const ende = motivVerfolgen(stand().project.clips[0]!, 0);
  a.select([clipId]);
  a.deleteSelected(false);
  tracker.fertig();
  await ende;
  expect(stand().statusMessage).toContain('nicht mehr da');
  // The path was written into the history too, so the clip returns with it although there was none
  // to write to when the tracker ended.
  a.undo();
  expect(verdeckt()).toEqual([true]);
});

test('colour keyframes leave no moment bare after the tracking', async () => {
  const kf = (t: number, weich: number) => ({ t, grade: { weich, fenster }, gradeKnoten: [] });
  a.patchClip(clipId, { farbKf: [kf(0, 3), kf(4, 1), kf(9, 3)] });
  const ende = motivVerfolgen(stand().project.clips[0]!, 0);
  tracker.fertig();
  await ende;
  const { farbKf } = stand().project.clips[0]!;
  // Each keyframe carries a window of its own, so each needs all 101 points.
  expect(farbKf?.map(({ grade }) => grade?.fenster?.verlauf?.length)).toEqual([101, 101, 101]);
});

test('a path whose step was deleted meanwhile goes nowhere, and that is said', async () => {
  const gradeKnoten = [neuerKnoten({ werte: { fenster } }), neuerKnoten()];
  a.patchClip(clipId, { gradeKnoten });
  const ende = motivVerfolgen(stand().project.clips[0]!, 1);
  // Removes the tracked step, and the other one moves up to number 1. Were the step found by its
  // number, the path would land there.
  a.patchClip(clipId, { gradeKnoten: gradeKnoten.slice(1) });
  const vorher = stand().project.clips;
  tracker.fertig();
  await ende;
  expect(stand().project.clips).toEqual(vorher);
  expect(stand().statusMessage).toContain('Der Knoten, für den gerechnet wurde, ist nicht mehr da.');
});

test('a tracker that is stopped keeps what it has followed, and one of a closed project makes room', async () => {
  const ende = motivVerfolgen(stand().project.clips[0]!, 0);
  verfolgungStoppen();
  await ende;
  expect(verdeckt()).toEqual([true]);
  const verlassen = motivVerfolgen(stand().project.clips[0]!, 0);
  const { project } = stand();
  a.loadProject({ ...project, name: 'Anderer' }, null);
  // Nobody calls `tracker.fertig` for this run, so loading another project has to end it. Were it
  // still marked as running, the next `motivVerfolgen` would return at once.
  await verlassen;
  const naechste = motivVerfolgen(stand().project.clips[0]!, 0);
  tracker.fertig();
  await naechste;
  expect(stand().statusMessage).toContain('verfolgt');
});
