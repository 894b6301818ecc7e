/*
 * Runs clipStabilisieren against the real editor store and a fake host. Each test starts a run,
 * may change the project while it is pending, then settles it through host.fertig and awaits it
 * before looking at the store. The store and stabilisierung are shared by all tests; beforeEach
 * loads a new project but leaves stabilisierung as it was.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { quellFarbeAus } from '../../lib/medien/quellfarbe.ts';
import { neuesProjekt } from '../../lib/projekt/neu.ts';
import { editorStore } from '../store/store.ts';
import { clipStabilisieren, stabilisierung } from './stabilisieren.ts';

/**
 * The asset ruhig has this path already, so a run finds it among the project's assets and needn't
 * read the file in.
 */
const RUHIG = '/videos/Velmo/Stabilisiert/film_stabil.mp4';

/** A host that stabilises for as long as the test wants. */
const host = vi.hoisted(() => ({
  fertig: (_: { ok: true; pfad: string; groesser: number } | { ok: false; fehler: string }) => {},
}));
vi.mock('../../bruecke/zugang.ts', () => ({
  velmo: {
    onStabFortschritt: () => () => {},
    stabilisierenAbbrechen: () => host.fertig({ ok: false, fehler: 'abgebrochen' }),
    stabilisieren: () =>
      new Promise((fertig) => {
        // Tests settle a run without awaiting first, so clipStabilisieren must get here
        // synchronously; otherwise they would call the previous run's resolver.
        host.fertig = fertig;
      }),
  },
}));

/**
 * Only the actions of this snapshot are used; its data goes stale, which is why clip() asks the
 * store anew.
 */
const a = editorStore.getState();
const clip = () => editorStore.getState().project.clips[0];
let clipId: string;

beforeEach(() => {
  const assets = { wild: medium('wild', 'video'), ruhig: medium('ruhig', 'video', { path: RUHIG }) };
  a.loadProject({ ...neuesProjekt('Film'), assets }, null);
  clipId = a.addClip('wild', 'v1', 0)!;
});

test('the clip plays its stabilised file, and the next run starts from the original again', async () => {
  const lauf = clipStabilisieren(clipId, 0.5);
  expect(stabilisierung.getState().phase).toBe('laeuft');
  host.fertig({ ok: true, pfad: RUHIG, groesser: 12 });
  await lauf;
  expect(clip()).toMatchObject({ assetId: 'ruhig', stabilOriginal: 'wild', stabilGroesser: 12 });

  // The clip plays ruhig by now, so the source comes from stabilOriginal; taking assetId would
  // record ruhig as the original.
  const nochmal = clipStabilisieren(clipId, 0.8);
  host.fertig({ ok: true, pfad: RUHIG, groesser: 12 });
  await nochmal;
  expect(clip()).toMatchObject({ assetId: 'ruhig', stabilOriginal: 'wild' });
});

test('all pieces of a clip that was cut and trimmed meanwhile are calm, also after each undo', async () => {
  const lauf = clipStabilisieren(clipId, 0.5);
  a.select([clipId]);
  a.setPlayhead(4);
  a.splitAtPlayhead();
  a.trimClip(clipId, 'left', 1);
  host.fertig({ ok: true, pfad: RUHIG, groesser: 12 });
  await lauf;
  const dateien = () => editorStore.getState().project.clips.map(({ assetId }) => assetId);
  expect(dateien()).toEqual(['ruhig', 'ruhig']);
  // Two undos take back trim and cut, the third the stabilisation: it counts as done before the
  // edits made during the run.
  a.undo();
  a.undo();
  expect(dateien()).toEqual(['ruhig']);
  a.undo();
  expect(dateien()).toEqual(['wild']);
});

test('the stabilised file is read as the user has told for the original', async () => {
  a.updateAsset('wild', { farbe: { ...quellFarbeAus(null), transfer: 'slog3', vonHand: true } });
  const lauf = clipStabilisieren(clipId, 0.5);
  host.fertig({ ok: true, pfad: RUHIG, groesser: 12 });
  await lauf;
  expect(editorStore.getState().project.assets.ruhig?.farbe).toMatchObject({
    transfer: 'slog3',
    vonHand: true,
  });
});

test('a project that was opened meanwhile stays untouched, down to its files', async () => {
  const lauf = clipStabilisieren(clipId, 0.5);
  // The other project holds a clip with the same id, so finding the id isn't enough to allow
  // writing.
  const anderes = { ...neuesProjekt('Film'), clips: [clip()!] };
  a.loadProject(anderes, null);
  const vorher = editorStore.getState().project;
  host.fertig({ ok: true, pfad: RUHIG, groesser: 12 });
  await lauf;
  expect(editorStore.getState().project).toBe(vorher);
  expect(stabilisierung.getState().fehler).toContain('von Hand einfügen');
});

test.each([
  ['Die Platte ist voll.', 'Die Platte ist voll.'],
  ['', 'Stabilisieren ist fehlgeschlagen.'],
])('a failure is told (%s), a stop isn’t', async (fehler, text) => {
  const lauf = clipStabilisieren(clipId, 0.5);
  host.fertig({ ok: false, fehler });
  await lauf;
  expect(stabilisierung.getState().fehler).toBe(text);

  const angehalten = clipStabilisieren(clipId, 0.5);
  stabilisierung.getState().lauf?.abbrechen();
  await angehalten;
  expect(stabilisierung.getState()).toMatchObject({ phase: 'einstellen', fehler: '' });
});
