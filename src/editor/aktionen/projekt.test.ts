/*
 * Runs the actions on the project as a whole against a real store: opening a new or loaded
 * project, adding what was found out about files, removing a folder and changing the format. State
 * is read back after each group of calls, so the tests also pin down how these actions affect the
 * undo history, the mark for unsaved changes and the status line. The format tests work through
 * schnittplatz, which also lays clips and looks them up; the others make their own store. Status
 * texts are compared word for word in places, so a new wording has to be changed here too.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import type { Medium, Projekt } from '../../lib/projekt/typen.ts';
import { zumSpeichern } from '../../lib/projektdatei/speichern.ts';
import { neuerEditorStore } from '../store/store.ts';

const medium = (id: string, rest: Partial<Medium> = {}) =>
  ({
    id,
    path: `/${id}.mp4`,
    name: id,
    kind: 'video',
    duration: 10,
    hasVideo: true,
    folderId: null,
    ...rest,
  }) as Medium;

test('a new project shows nothing of the former one', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  // Up to the change of work area, each call leaves something that the next project must not show:
  // a file, a source, an open folder, a selected clip.
  a.addAsset(medium('a_1'));
  a.setSource('a_1');
  a.addFolder('Musik');
  a.select([a.addTextClip(null, 0)]);
  a.setBereich('farbe');

  a.newProject('Reels / TikTok 1080x1920');
  expect(store.getState()).toMatchObject({
    project: { assets: {}, folders: [], settings: { width: 1080, height: 1920, farbe: { arbeit: 'bt709' } } },
    past: [],
    dirty: false,
    view: 'editor',
    activeFolder: null,
    sourceAssetId: null,
    selectedClipIds: [],
    bereich: 'schnitt',
    bereichStand: {},
    statusMessage: 'Neues Projekt angelegt.',
  });
  // A preset name that is not known gives the standard format and no error.
  a.newProject('gibt es nicht');
  expect(store.getState().project.settings).toMatchObject({ width: 1920, height: 1080, fps: 30 });
});

test('a project opens in the work area in which it was left, an older one in the cut', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  const alt = store.getState().project;
  a.setBereich('regie');
  // The work area belongs to the view, so it gets into the project only when the record for saving
  // is made. The untouched project has none and falls back to the cut.
  const anzeigen = zumSpeichern(alt, store.getState());
  const geoeffnet = (projekt: Projekt) => {
    a.loadProject(projekt, '/x.velmoproj');
    return store.getState().bereich;
  };
  expect([alt, anzeigen].map(geoeffnet)).toEqual(['schnitt', 'regie']);
});

test('a file that is no project leaves the open one alone', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  // The rename makes an undo step and an unsaved change, so a failed load that reset either would
  // show.
  a.renameProject('Film');
  const { project, past, projektMarke } = store.getState();
  expect(a.loadProject({ irgendwas: 1 }, '/x.velmoproj').ok).toBe(false);
  expect(store.getState()).toMatchObject({ project, past, projektMarke, dirty: true });
  expect(store.getState().statusMessage).toContain('kein vollständiges Velmo-Projekt');
});

test('what was measured of a file is no undo step, and only beats are worth a save', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  a.addAsset(medium('a_1', { peaks: [1, 2] }));
  const { revision, past, projektMarke } = store.getState();
  // From here on the project counts as saved, so that a later dirty can only come from the updates
  // below.
  a.markSaved('/film.velmoproj', projektMarke);
  a.updateAsset('a_1', { thumb: 'data:x', peaks: undefined });
  // No file has this id, so there is no path to compare and the update ends early, although it
  // brings beats.
  a.updateAsset('unbekannt', { thumb: 'data:x', beats: [1] });
  expect(store.getState()).toMatchObject({ revision, dirty: false });
  expect(store.getState().project.assets).toEqual({ a_1: medium('a_1', { thumb: 'data:x' }) });
  // toEqual treats a missing key and one that is undefined alike, so the removal of the key needs
  // its own check.
  expect(store.getState().project.assets.a_1).not.toHaveProperty('peaks');

  // Taking beats away counts as much as adding them: the key is present in both rounds, and its
  // value differs from the one before.
  for (const beats of [[1, 2], undefined]) {
    a.markSaved('/film.velmoproj', projektMarke);
    a.updateAsset('a_1', { beats });
    expect(store.getState()).toMatchObject({ dirty: true, past: { length: past.length } });
  }
});

test('news of a file that was shown for a missing one stay with it, and go with an undo', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  a.addAsset(medium('a_1', { path: '/richtig.mp4', duration: 12 }));
  a.medienVerlegen(new Map([['a_1', '/falsch.mp4']]));
  // No path is given, so the current one, /falsch.mp4, applies. The earlier state reads
  // /richtig.mp4 and keeps its 12 seconds.
  a.updateAsset('a_1', { duration: 25 });
  a.undo();
  a.updateAsset('a_1', { proxy: '/kopie-von-richtig.mp4' });
  // Its copy took longer.
  a.updateAsset('a_1', { proxy: '/kopie-von-falsch.mp4' }, '/falsch.mp4');
  // After the undo, the state with the wrong file waits in future. The late copy reached it there
  // because its path matched, and left the current state alone.
  const [jetzt, spaeter] = [store.getState().project, store.getState().future[0]!];
  expect(jetzt.assets.a_1).toMatchObject({ duration: 12, proxy: '/kopie-von-richtig.mp4' });
  expect(spaeter.assets.a_1).toMatchObject({ duration: 25, proxy: '/kopie-von-falsch.mp4' });
});

test('removing a folder moves its media to the top', () => {
  const store = neuerEditorStore();
  const a = store.getState();
  const ordner = a.addFolder('Musik');
  a.addAsset(medium('a_1', { folderId: ordner }));
  // Lies in another folder, to show that only the media of the removed one move.
  a.addAsset(medium('a_2', { folderId: 'anderer' }));
  a.removeFolder(ordner);
  const { project, activeFolder } = store.getState();
  expect(Object.values(project.assets).map(({ folderId }) => folderId)).toEqual([null, 'anderer']);
  expect(activeFolder).toBeNull();
});

test('to another format and back, every clip is as large as before', () => {
  const { store, a, clip, legen } = schnittplatz();
  a.addAsset(medium('hochkant', { width: 1080, height: 1920 }));
  const ids = [legen('v1', 0), a.addClip('hochkant', 'v1', 20)!];
  const aufkleber = [a.addStickerClip(null, 0), a.vorlageEinsetzen('bb-klassisch', 2)[0]!];
  // Stickers carry either a length or a size. Six decimals keep rounding errors of the way there
  // and back from failing the comparison.
  const laenge = (id: string) => (clip(id).sticker!.laenge ?? clip(id).sticker!.groesse).toFixed(6);
  const vorher = aufkleber.map(laenge);
  // The start after second 1 picks the texts of the template placed at second 2.
  const binde = () =>
    store
      .getState()
      .project.clips.filter(({ text, start }) => text && start > 1)
      .map(({ text }) => [text!.size, text!.y!.toFixed(6)]);
  const geschrieben = binde();
  a.formatSetzen(1080, 1920);
  // A 16:9 picture fitted into a frame 1080 wide is 607.5 high; to fill 1920 it must grow by about
  // 3.16.
  expect(clip(ids[0]!).scale).toBeGreaterThan(3);
  // In pixels it is as long as in the wide frame.
  expect(Number(laenge(aufkleber[1]!)) * 1920).toBeCloseTo(Number(vorher[1]) * 1080, 2);
  a.formatSetzen(1920, 1080);
  expect(ids.map((id) => clip(id).scale)).toEqual([1, 1]);
  expect(aufkleber.map(laenge)).toEqual(vorher);
  expect(binde()).toEqual(geschrieben);
});

test('another format fits the clips anew and names how many keep the place that the user gave them', () => {
  const { a, legen, clip, status } = schnittplatz();
  const vonSelbst = legen('v1', 0);
  // The scale set by hand marks this clip as placed by the user, so it is counted in the message
  // and not fitted. The sound clip below is in neither number.
  const vonHand = legen('v1', 20, { scale: 3 });
  a.addClip('audio', 'a1', 0);

  a.formatSetzen(1080, 1920);
  expect(clip(vonSelbst).scale).toBeGreaterThan(3);
  expect(clip(vonHand).scale).toBe(3);
  expect(status()).toBe(
    'Format 1080×1920 – 1 Clip(s) neu eingepasst. Strg+Z macht es rückgängig. 1 Clip mit eigener Lage bitte prüfen.',
  );

  // A line under a name hides nothing, a sticker may.
  a.addStickerClip(null, 0, { zeichen: 'strecke', laenge: 0.4 });
  a.formatSetzen(1920, 1080);
  expect(status()).not.toContain('Aufkleber');
  a.addStickerClip(null, 0);
  a.formatSetzen(1080, 1920);
  expect(status()).toMatch(/ob sie noch verdecken, was sie sollen\.$/);
});
