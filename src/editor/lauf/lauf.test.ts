/*
 * Checks when a result that took long may still be written, and what the user and the undo history
 * see of it. The first tests begin a run, change the project meanwhile and then call `schreiben`,
 * which compares the snapshot from the beginning with what is open. Later ones let `tun` do work
 * that the test itself ends, and watch the panel's store. All share one editor store, which is
 * loaded anew before each test.
 */
import { beforeEach, expect, test } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import { editorStore } from '../store/store.ts';
import { laufBeginnen, laufendeStore, laufplatz } from './lauf.ts';

const a = editorStore.getState();
const status = () => editorStore.getState().statusMessage;
const clip = (id: string) => editorStore.getState().project.clips.find((einer) => einer.id === id);
let clipId: string;

beforeEach(() => {
  // The size starts at 0 so that a case can fill it in later, which must not count as another
  // file.
  a.loadProject({ ...neuesProjekt('Film'), assets: { v: medium('v', 'video', { sizeBytes: 0 }) } }, null);
  clipId = a.addClip('v', 'v1', 0)!;
});

const loeschen = () => {
  a.select([clipId]);
  a.deleteSelected(false);
};

test.each<[was: string, tun: () => void, grund: RegExp | null]>([
  [
    'moved, louder, and in a project that was saved and renamed',
    () => {
      a.patchClip(clipId, { start: 3, volume: 2 });
      a.renameProject('Urlaub');
      // The run began without a file path, so `projektGleich` can only go by the mark, which has
      // to survive saving and renaming.
      a.markSaved('/filme/urlaub.velmoproj', editorStore.getState().projektMarke);
    },
    null,
  ],
  ['of a file whose size was found out meanwhile', () => a.updateAsset('v', { sizeBytes: 5 }), null],
  ['trimmed', () => a.patchClip(clipId, { out: 5 }), /Der Clip wurde verändert \(andere Datei/],
  ['with another file under the same name', () => a.updateAsset('v', { inhaltAbdruck: 'neu' }), /verändert/],
  ['deleted', loeschen, /nicht mehr da/],
  ['on a track that was locked', () => a.patchTrack('v1', { locked: true }), /„V1" ist gesperrt/],
  [
    'deleted where the project keeps an older copy of the timeline',
    () => {
      a.formatVariante('Hochkant', {}, [], [], []);
      // Back on the first timeline `sequenzVon` gives the same as when the run began, so the
      // refusal has to come from the missing clip.
      a.inSchnittZeigen(editorStore.getState().project.sequenzen![0]!.id);
      loeschen();
    },
    /nicht mehr da/,
  ],
  [
    'deleted and brought back',
    () => {
      loeschen();
      a.undo();
    },
    null,
  ],
  ['on a timeline that isn’t open', () => a.formatVariante('Hochkant', {}, [], [], []), /andere Zeitachse/],
  [
    'in a project of the same name that came after it',
    () => a.loadProject({ ...neuesProjekt('Film'), clips: [clip(clipId)!] }, null),
    /anderes Projekt/,
  ],
])('a late result for a clip that is %s', (_, tun, grund) => {
  const lauf = laufBeginnen({ was: 'Die Maske', clipIds: [clipId] });
  tun();
  // The run's own `tun` isn't needed here: `laufBeginnen` took the snapshot, and `schreiben`
  // compares with it.
  const geschrieben = lauf.schreiben(() => a.patchClip(clipId, { kiMaske: {} }));
  expect(geschrieben.ok).toBe(!grund);
  expect(clip(clipId)?.kiMaske).toEqual(grund ? undefined : {});
  if (grund) expect(status()).toMatch(new RegExp(`^Die Maske wurde verworfen: .*${grund.source}`));
});

test('all results of a run are one undo step, also when each changes what the run is about', () => {
  const zweiter = a.addClip('v', 'v1', 20)!;
  const lauf = laufBeginnen({ was: 'Auto-Schnitt', clipIds: [clipId, zweiter] });
  lauf.schreiben(() => a.patchClip(clipId, { out: 5 }), [clipId]);
  a.addMarker(1);
  // The clip now ends at 5, where the run began with 10. This passes only because `schreiben`
  // takes a new snapshot after each write.
  lauf.schreiben(() => a.patchClip(clipId, { out: 4 }), [clipId]);
  lauf.schreiben(() => a.patchClip(zweiter, { out: 3 }), [zweiter]);
  // The marker lies above the run's step, though two writes came after it. The first undo takes
  // back only the marker and leaves 4 and 3; the second takes back all three writes, to 10 and 10.
  a.undo();
  expect([clip(clipId)?.out, clip(zweiter)?.out]).toEqual([4, 3]);
  a.undo();
  expect([clip(clipId)?.out, clip(zweiter)?.out]).toEqual([10, 10]);
  expect(lauf.schreiben(() => a.patchClip(zweiter, { out: 2 })).ok).toBe(false);
  expect(status()).toContain('rückgängig gemacht');
});

test('actions that rebuild the whole project join the same step', () => {
  const lauf = laufBeginnen({ was: 'Der Formatwechsel' });
  const vorher = editorStore.getState().past.length;
  lauf.schreiben(() => a.formatSetzen(1080, 1920));
  lauf.schreiben(() => a.formatSetzen(1080, 1080));
  expect(editorStore.getState().past).toHaveLength(vorher + 1);
});

test('a trim that can be repeated doesn’t get what was found out about the whole clip', () => {
  const lauf = laufBeginnen({ was: 'Die Maske', clipIds: [clipId] });
  a.patchClip(clipId, { out: 5 });
  a.undo();
  // The clip is back at 10 and gets the mask. In the step that can be repeated it ends at 5, where
  // `passtZu` says no, so the redo brings the trim without the mask.
  lauf.schreiben(() => a.patchClip(clipId, { kiMaske: {} }));
  expect(clip(clipId)).toMatchObject({ out: 10, kiMaske: {} });
  a.redo();
  expect(clip(clipId)).toMatchObject({ out: 5 });
  expect(clip(clipId)?.kiMaske).toBeUndefined();
});

test('a step that can be repeated gets a new clip under the same id, but nothing onto a track that it locks', () => {
  const lauf = laufBeginnen({ was: 'Der Import', jedeZeitachse: true });
  a.addMarker(1);
  a.undo();
  // This run is about no clips, so the undone marker doesn't speak against it, and the new clip
  // also has to be there after the redo.
  const neu = lauf.schreiben(() => a.addClip('v', 'v1', 0));
  a.redo();
  expect(clip(neu.ok ? neu.wert! : '')).toMatchObject({ assetId: 'v' });

  a.patchTrack('v1', { locked: true });
  a.undo();
  // The lock is undone at this moment, so the mask may be written, but the state that the redo
  // brings back has the track locked and must stay without it.
  laufBeginnen({ was: 'Die Maske', clipIds: [clipId] }).schreiben(() => a.patchClip(clipId, { kiMaske: {} }));
  expect(clip(clipId)?.kiMaske).toEqual({});
  a.redo();
  expect(clip(clipId)?.kiMaske).toBeUndefined();
});

test('a result of several writes is refused as a whole, and the reason is the answer', () => {
  const zweiter = a.addClip('v', 'v1', 20)!;
  a.moveClip(zweiter, 'v2', 20);
  a.patchTrack('v2', { locked: true });
  const { past, project } = editorStore.getState();
  // Only the first clip is named, so the check before the write passes. The locked track is met at
  // the second patch, and by then the first has to be taken back as well.
  const geschrieben = laufBeginnen({ was: 'Der Look', clipIds: [clipId] }).schreiben(() => {
    a.patchClip(clipId, { scale: 2 });
    a.patchClip(zweiter, { scale: 2 });
  });
  expect(geschrieben).toEqual({ ok: false, fehler: expect.stringMatching(/„V2" ist gesperrt/) });
  expect(editorStore.getState()).toMatchObject({ past, project });
});

test('the run of a project that was closed and opened again still finds its place there', () => {
  a.markSaved('/film.velmoproj', editorStore.getState().projektMarke);
  const lauf = laufBeginnen({ was: 'Das stabilisierte Video', clipIds: [clipId], ueberdauert: true });
  lauf.schreiben(() => a.patchClip(clipId, { label: 'Anfang' }));
  // No file has the ids of its timelines yet.
  const { sequenzen, aktiveSequenz, ...ohne } = editorStore.getState().project;
  // Loading gives the project a new mark, so only the path tells that it is the same one.
  // `schreiben` then begins a new undo step, which the asset and the clip's change share.
  a.loadProject(ohne, '/film.velmoproj');
  lauf.schreiben(() => a.addAsset(medium('ruhig', 'video')), []);
  lauf.schreiben(() => a.patchClip(clipId, { assetId: 'ruhig' }));
  expect(clip(clipId)?.assetId).toBe('ruhig');
  a.undo();
  expect(editorStore.getState().project.assets.ruhig).toBeUndefined();
});

test('of several clips only the changed ones stay as they are, and that is said', () => {
  const zweiter = a.addClip('v', 'v1', 20)!;
  const lauf = laufBeginnen({ was: 'Das Stummschalten', clipIds: [clipId, zweiter] });
  a.patchClip(clipId, { out: 5 });
  // `ids` lacks the trimmed clip. As the callback sets a status of its own, the sentence about the
  // clip left out is appended to that and doesn't replace it.
  lauf.schreiben((ids) => {
    for (const id of ids) a.patchClip(id, { muted: true });
    a.setStatus('1 Wort stummgeschaltet.');
  });
  expect([clip(clipId)?.muted, clip(zweiter)?.muted]).toEqual([false, true]);
  expect(status()).toBe(
    '1 Wort stummgeschaltet. Ein Clip hat sich inzwischen geändert oder ist gesperrt und bleibt, wie er ist.',
  );
});

/** Work that lasts until the test ends it. */
function arbeit() {
  let beenden = (_: string) => {};
  const ende = new Promise<string>((fertig) => {
    beenden = fertig;
  });
  return { ende, beenden };
}

test('a panel sees how far the work is, and its end', async () => {
  const platz = laufplatz<string>();
  const suche = arbeit();
  const ende = laufBeginnen({ was: 'Die Suche', platz }).tun(({ melden }) => {
    melden({ text: 'Hört zu…', prozent: 40 });
    return suche.ende;
  });
  // Nothing has to be awaited first: `tun` calls the work at once, and `melden` writes straight to
  // the panel's store.
  expect(platz.getState()).toMatchObject({ phase: 'laeuft', text: 'Hört zu…', prozent: 40 });
  suche.beenden('gefunden');
  expect(await ende).toBe('gefunden');
  expect(platz.getState()).toMatchObject({ phase: 'ergebnis', ergebnis: 'gefunden' });

  const scheitert = laufBeginnen({ was: 'Die Suche', platz });
  expect(await scheitert.tun(() => Promise.reject(new Error('Kein Ton.')))).toBeNull();
  expect(platz.getState()).toMatchObject({ phase: 'fehler', fehler: 'Kein Ton.', ergebnis: null });
});

test('a part that was refused while the work goes on is still told at its end', async () => {
  const platz = laufplatz<string>();
  const lauf = laufBeginnen({ was: 'Die Suche', clipIds: [clipId], platz });
  const ende = lauf.tun(() => {
    loeschen();
    lauf.schreiben(() => a.patchClip(clipId, { volume: 0 }));
    // A refusal during the work sets only `fehler` and leaves the phase. `tun` looks at it at the
    // end and then shows the failure, though the work itself has succeeded.
    expect(platz.getState().phase).toBe('laeuft');
    return 'fertig';
  });
  await ende;
  expect(platz.getState()).toMatchObject({
    phase: 'fehler',
    fehler: expect.stringContaining('nicht mehr da'),
  });
});

test.each<[was: string, tun: (platz: ReturnType<typeof laufplatz>) => void, satz: string]>([
  ['a cancel, without a word', (platz) => platz.getState().lauf?.abbrechen(), ''],
  [
    'another project',
    () => a.loadProject(neuesProjekt('Film'), null),
    'Die Suche wurde verworfen: Es ist ein anderes Projekt offen.',
  ],
])('work ends with %s, even if it doesn’t listen', async (_, tun, satz) => {
  const platz = laufplatz();
  const lauf = laufBeginnen({ was: 'Die Suche', platz });
  // This promise never settles, so `tun` can end only by the abort signal.
  const ende = lauf.tun(() => arbeit().ende);
  a.setStatus('');
  tun(platz);
  expect(await ende).toBeNull();
  expect(platz.getState()).toMatchObject({ phase: satz ? 'fehler' : 'einstellen', fehler: satz });
  expect(status()).toBe(satz);
  expect(lauf.schreiben(() => a.renameProject('falsch')).ok).toBe(false);
  expect(editorStore.getState().project.name).toBe('Film');
});

test('a new run ends the one before, whose late news don’t reach the panel', async () => {
  const platz = laufplatz<string>();
  const alt = arbeit();
  const ende = laufBeginnen({ was: 'Die Suche', platz }).tun(() => alt.ende);
  // Beginning on the same `platz` cancels the old run and takes its place there. What the old one
  // gives afterwards is dropped, and its `tun` resolves to null.
  const neu = laufBeginnen({ was: 'Die Suche', platz });
  const zweites = neu.tun(() => 'neu');
  alt.beenden('alt');
  expect(await ende).toBeNull();
  await zweites;
  expect(platz.getState()).toMatchObject({ lauf: neu, ergebnis: 'neu' });
  expect(laufendeStore.getState()).toEqual([]);
});
