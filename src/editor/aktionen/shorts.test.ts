/*
 * Checks how clips that show zones of a recording become a short, how subtitles and new layouts
 * are put into it, and how it gets back into the film or into a project of its own. Clips are
 * handed over with times of the recording and without a track; the actions move them to the start
 * of the short and choose the tracks by zone. Most tests build on studio(), whose lage() turns
 * track ids into names, so that the stacking of the windows can be compared directly.
 */
import { expect, test } from 'vitest';
import { medium, schnittplatz } from '../../../tests/schnittplatz.ts';
import { textSicherheitPruefen } from '../../lib/bild/textlage.ts';
import { medienClip, textClip } from '../../lib/clip/bauen.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { neuerEditorStore } from '../store/store.ts';

const podcast = medium('podcast', 'video', { duration: 60 });

/** An editor with a long recording, and clips that show zones of it. */
function studio() {
  // A frame rate of 50 is set on the project so that a short which fell back to a default would be
  // noticed.
  const store = neuerEditorStore();
  const a = store.getState();
  a.addAsset(podcast);
  a.setSettings({ fps: 50 });
  // The clip lies in the timeline at the same time that it shows of the recording: zone('oben',
  // 20, 0) starts at 20 and shows 20 to 25. The empty trackId is a placeholder until the short is
  // made.
  const zone = (id: string, start: number, shortsZone: number, bis = start + 5): Clip => ({
    ...medienClip({ podcast }, podcast, { trackId: '', start }),
    ...{ id, in: start, out: bis, shortsZone },
  });
  // Reads the open timeline only, so a short made with shortAnlegen doesn't show up here.
  const lage = () => {
    const { tracks, clips } = store.getState().project;
    return Object.fromEntries(clips.map((c) => [c.id, tracks.find(({ id }) => id === c.trackId)!.name]));
  };
  return { store, a, zone, lage };
}

test('a short lies in a timeline of its own, from its first moment, in the source’s frame rate', () => {
  const { store, a, zone, lage } = studio();
  const paar = { type: 'fade', duration: 0.2 };
  const haupt = store.getState().project.clips;
  const id = a.shortsInSequenz(
    'Short',
    { width: 1080, height: 1920 },
    [zone('oben', 20, 0), zone('unten', 20, 1), zone('danach', 25, 0)],
    2,
    undefined,
    [
      { ...paar, aClipId: 'oben', bClipId: 'danach' },
      { ...paar, aClipId: 'unten', bClipId: 'danach' },
    ],
  );
  const { project, selectedClipIds } = store.getState();
  // The second transition is dropped because its clips end up on different tracks, 'unten' on
  // Video 2 and 'danach' on Video 1.
  expect(project).toMatchObject({
    aktiveSequenz: id,
    settings: { width: 1080, height: 1920, fps: 50 },
    transitions: [{ aClipId: 'oben', bClipId: 'danach' }],
  });
  // The earliest start, 20, is taken off all three: 20, 20 and 25 become 0, 0 and 5.
  expect(project.clips.map(({ start }) => start)).toEqual([0, 0, 5]);
  expect([lage(), selectedClipIds]).toEqual([
    { oben: 'Video 1', unten: 'Video 2', danach: 'Video 1' },
    ['oben'],
  ]);
  // Making the short and opening it are one step, so a single undo removes the timeline and shows
  // the main one again.
  a.undo();
  expect(store.getState().project.clips).toEqual(haupt);
  expect(store.getState().project.sequenzen?.some((eine) => eine.id === id) ?? false).toBe(false);
});

test('a short can be made while another timeline is being cut', () => {
  const { store, a, zone } = studio();
  const { clips } = store.getState().project;
  const id = a.shortAnlegen({ name: 'Short', clips: [zone('neu', 7, 0)] });
  const { project } = store.getState();
  expect(project.clips).toEqual(clips);
  expect(project.aktiveSequenz).not.toBe(id);
  // The new timeline is appended in the background, and its clip has moved from 7 to 0.
  expect(project.sequenzen!.at(-1)).toMatchObject({
    id,
    art: 'short',
    quelleSeqId: project.aktiveSequenz,
    clips: [{ id: 'neu', start: 0 }],
  });
});

test('a short has its subtitles where a phone shows all of them', () => {
  const { store, a, zone } = studio();
  const rahmen = { width: 1080, height: 1920 };
  const id = a.shortAnlegen({ name: 'Short', clips: [zone('neu', 7, 0)], rahmen });
  const zeilen = [{ start: 0, ende: 2, text: 'Eine Zeile\nund noch eine' }];
  expect(a.shortUntertiteln(id, () => zeilen, { size: 62, y: 0.82 })).toBe(1);
  const { project } = store.getState();
  // project.settings belongs to the open timeline, so the portrait frame of the short has to be
  // laid over it for the check. An empty list means that it has nothing to report.
  expect(textSicherheitPruefen(project, id, { ...project.settings, ...rahmen })).toEqual([]);
});

test('subtitles stay over the picture when it is laid out in more windows', () => {
  const { a, zone, lage } = studio();
  const titel = { ...textClip({ trackId: '', start: 1 }), id: 'titel', shortsZone: 1 };
  a.shortsInSequenz('Short', {}, [zone('a', 0, 0), titel], 2);
  const ids = a.shortsErsetzen(['a'], [zone('b', 0, 0), zone('c', 0, 1)], 2);
  // With one window the title lies on Video 2. The second window needs that track, so the title
  // moves up to Video 3; otherwise the picture would cover it.
  expect([ids, lage()]).toEqual([['b', 'c'], { titel: 'Video 3', b: 'Video 1', c: 'Video 2' }]);
  a.undo();
  expect(lage()).toEqual({ a: 'Video 1', titel: 'Video 2' });
});

test('a short taken over twice lies over the film, in its own order, as two groups; locked tracks stay', () => {
  const { store, a, zone, lage } = studio();
  const { tracks, aktiveSequenz } = store.getState().project;
  a.addClip('podcast', tracks[0]!.id, 0);
  const gruppe = { shortsGruppe: 'sg_1' };
  const short = a.shortAnlegen({
    name: 'Short',
    clips: [
      { ...zone('a', 20, 0), ...gruppe },
      { ...zone('b', 20, 1), ...gruppe, teiltMit: 'a' },
    ],
    zonen: 2,
  });
  // Locked after the short was made, so that copying has to pass over a track that would otherwise
  // have room.
  a.patchTrack(tracks[1]!.id, { locked: true });
  const vorher = store.getState().project.clips;
  expect(a.shortUebernehmen(short, 'abspielkopf')).toEqual({
    ok: true,
    text: '2 Clip(s), 5.0 s, ab dem Abspielkopf bei 0.0 s. 2 neue Spur(en).',
    warnungen: [],
  });
  a.shortUebernehmen(short, 'ende');
  const { clips } = store.getState().project;
  const kopien = clips.slice(vorher.length);
  expect(clips.slice(0, vorher.length)).toEqual(vorher);
  // At the playhead the recording fills Video 1 and Video 2 is locked, so two tracks are added. At
  // 60 the recording is over: Video 1 is free again, Video 2 is still passed over, and Video 3
  // takes the second window.
  expect(kopien.map(({ id }) => lage()[id])).toEqual(['Video 3', 'Video 4', 'Video 1', 'Video 3']);
  expect(kopien.map(({ start }) => start)).toEqual([0, 0, 60, 60]);
  // Both copies come from the group sg_1 but must not share it, or dissolving one would take the
  // other with it. In the same way teiltMit has to point to the partner in its own copy, not to
  // 'a'.
  expect(new Set(kopien.map(({ shortsGruppe }) => shortsGruppe)).size).toBe(2);
  expect([kopien[1]!.teiltMit, kopien[3]!.teiltMit]).toEqual([kopien[0]!.id, kopien[2]!.id]);
  expect(store.getState().project.aktiveSequenz ?? aktiveSequenz).not.toBe(short);
});

test('a short as a project of its own counts as unsaved, and has what it needs', () => {
  const { store, a, zone } = studio();
  a.addAsset(medium('roh', 'video'));
  a.addAsset(medium('fremd', 'video'));
  const id = a.shortAnlegen({ name: 'Kurz', clips: [{ ...zone('a', 0, 0), stabilOriginal: 'roh' }] });
  // The two media are the recording and 'roh', which the clip needs through stabilOriginal;
  // 'fremd' is used nowhere and stays behind. With pruefen the short is still there for the real
  // call that follows.
  expect(a.shortAlsProjekt(id, { pruefen: true })).toMatchObject({ ok: true, clips: 1, medien: 2 });
  a.shortAlsProjekt(id);
  const { project, dirty, past } = store.getState();
  expect([project.name, Object.keys(project.assets).sort(), dirty, past]).toEqual([
    'Kurz',
    ['podcast', 'roh'],
    true,
    [],
  ]);
});

test('a copied scene in two windows and its separated sound stand on their own', () => {
  const { store, a, legen, clip } = schnittplatz();
  const fenster = { shortsGruppe: 'sg', shortsStueck: 0, platz: { x: 0, y: 0, b: 1, h: 0.5 } };
  const oben = legen('v1', 0, { ...fenster, shortsZone: 0 });
  const unten = legen('v2', 0, { ...fenster, shortsZone: 1, teiltMit: oben, muted: true });
  a.select([oben, unten]);
  a.duplicateSelected();
  const kopien = store.getState().selectedClipIds.map(clip);
  expect(new Set(kopien.map(({ shortsGruppe }) => shortsGruppe)).size).toBe(1);
  a.shortsAufloesen(kopien[0]!.id);
  // The copies share a group with each other but not with the originals, so dissolving theirs
  // leaves both original windows in place.
  expect([oben, unten].map((id) => clip(id).platz)).toEqual([fenster.platz, fenster.platz]);

  a.audioTrennen(oben);
  const [ton] = store.getState().selectedClipIds;
  // Moved off the picture's start, so that the sound can be told from the clip that takes the
  // place of the windows.
  a.moveClip(ton!, clip(ton!).trackId, 1);
  a.shortsAufloesen(oben);
  // The two windows have become one clip on v1, which is appended behind the remaining clips and
  // so comes after the sound. The sound is no part of the group and keeps its start of 1. The
  // limit of 10 leaves out the duplicate.
  expect(store.getState().project.clips.filter(({ start }) => start < 10)).toMatchObject([
    { id: ton, start: 1, muted: false },
    { trackId: 'v1', start: 0 },
  ]);
});
