/*
 * Runs the change of format against the real editor store, with the picture and the model behind
 * the subject search replaced. A test puts into `unterwegs.tun` what is to happen in the middle of
 * that search, then checks what the run made of the project.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { medium } from '../../../tests/schnittplatz.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { AUSGABEFORMATE } from '../../lib/projekt/ausgabeformate.ts';
import { neuesProjekt, vorgabeEinstellungen } from '../../lib/projekt/neu.ts';
import { editorStore } from '../store/store.ts';

/** What happens while the first picture is looked at. */
const unterwegs = vi.hoisted(() => ({ tun: () => {} }));
vi.mock('../medien/dateibild.ts', () => ({ dateibild: async () => ({}) }));
vi.mock('../../modelle/hintergrund.ts', () => ({
  ladeModell: async () => {},
  // Somebody who stands in the left half.
  maskeFuer: async () => {
    // Runs during the first mask only; the next line empties it, so later masks don't repeat the
    // action.
    unterwegs.tun();
    unterwegs.tun = () => {};
    // Only the second of four columns is filled, so the subject's centre lies at 1.5 / 4 = 0.375
    // of the width.
    return { breite: 4, hoehe: 1, alpha: Uint8ClampedArray.of(0, 255, 0, 0) };
  },
}));
const { formatlauf, formatwechselStarten } = await import('./formatwechsel.ts');

/**
 * Good for calling actions only: it is the state at load time, so its `project` goes stale.
 * `projekt()` reads the current one.
 */
const a = editorStore.getState();
const projekt = () => editorStore.getState().project;
const wunsch = {
  format: AUSGABEFORMATE[0],
  fuellen: true,
  ausrichten: true,
  folgen: true,
  variante: false,
};
let clipId: string;

beforeEach(() => {
  const assets = { v: medium('v', 'video') };
  a.loadProject({ ...neuesProjekt('Film'), settings: vorgabeEinstellungen(), assets }, null);
  clipId = a.addClip('v', 'v1', 0)!;
  a.addClip('v', 'v1', 10);
});

test('what the user does meanwhile stays, and one undo brings the old format back', async () => {
  // Adds a medium and deletes the first clip while the search still runs on the project as it was
  // before.
  unterwegs.tun = () => {
    a.addAsset(medium('neu', 'image'));
    a.select([clipId]);
    a.deleteSelected(false);
  };
  expect(await formatwechselStarten(wunsch)).toBe(true);
  expect(projekt()).toMatchObject({ settings: { width: 1080, height: 1920 }, assets: { neu: {} } });
  expect(projekt().clips).toHaveLength(1);
  // The subject stands left of the middle, so the enlarged picture has to move right to centre it.
  expect(projekt().clips[0]!.posX).toBeGreaterThan(0.3);
  // Takes back the format alone: the clip deleted before it stays deleted.
  a.undo();
  expect(projekt().settings.width).toBe(1920);
  expect(projekt().clips).toHaveLength(1);
});

test('another project that was opened meanwhile keeps its format', async () => {
  unterwegs.tun = () => a.loadProject(neuesProjekt('Anderer'), null);
  expect(await formatwechselStarten(wunsch)).toBe(false);
  expect(projekt().settings).toEqual(neuesProjekt().settings);
  expect(formatlauf.getState().fehler).toBe(
    'Verworfen: Es ist ein anderes Projekt offen. Es wurde nichts geändert. Bitte noch einmal starten.',
  );
});

test('a variant is a timeline of its own, also of locked tracks', async () => {
  // On a locked track the clips would keep their layout, but a variant lifts the locks for its
  // copy.
  a.patchTrack('v1', { locked: true });
  expect(await formatwechselStarten({ ...wunsch, variante: true })).toBe(true);
  // A 1920×1080 picture fitted into a width of 1080 is 607.5 high; filling 1920 takes a scale of
  // about 3.16.
  expect(clipMitId(projekt().clips, clipId)!.scale).toBeGreaterThan(3);
  // Opens the timeline that was left behind, to see that its size and clip are unchanged.
  a.inSchnittZeigen(projekt().sequenzen![0]!.id);
  expect(projekt().settings.width).toBe(1920);
  expect(clipMitId(projekt().clips, clipId)!.scale).toBe(1);
});
