/*
 * Checks when the late result of a computation may still be written. Each case takes a snapshot
 * with `laufStand`, changes the store and compares the reason that `verwerfGrund` gives; an empty
 * one means that the result is welcome. The last test takes the whole way through `laufAnwenden`,
 * down to the status message.
 */
import { beforeEach, expect, test } from 'vitest';
import { medium } from '../../tests/schnittplatz.ts';
import { neuesProjekt } from '../lib/projekt/neu.ts';
import { laufAnwenden, laufStand, verwerfGrund } from './laufstand.ts';
import { editorStore } from './store/store.ts';

/**
 * Serves for calling actions only. Its data stays as it was at load, so the tests read results
 * through a new `getState()`.
 */
const a = editorStore.getState();
let clipId: string;

beforeEach(() => {
  a.loadProject({ ...neuesProjekt('Film'), assets: { v: medium('v', 'video') } }, null);
  clipId = a.addClip('v', 'v1', 0)!;
});

test.each<[was: string, tun: () => void, grund: RegExp | null]>([
  [
    'moved, louder and saved',
    () => {
      a.patchClip(clipId, { start: 3, volume: 2 });
      a.markSaved('/filme/film.velmoproj', editorStore.getState().projektMarke);
    },
    null,
  ],
  ['trimmed', () => a.patchClip(clipId, { out: 5 }), /verändert/],
  ['with another file under the same name', () => a.updateAsset('v', { inhaltAbdruck: 'neu' }), /verändert/],
  [
    'deleted',
    () => {
      a.select([clipId]);
      a.deleteSelected(false);
    },
    /nicht mehr da/,
  ],
  ['on a timeline that isn’t open', () => a.formatVariante('Hochkant', {}, [], [], []), /andere Zeitachse/],
  [
    'in a project of the same name that came after it',
    () => a.loadProject(neuesProjekt('Film'), null),
    /anderes Projekt/,
  ],
])('a late result for a clip that is %s', (_, tun, grund) => {
  // The snapshot has to come before the change, or there would be no difference to find.
  const stand = laufStand(clipId);
  tun();
  if (grund) expect(verwerfGrund(stand)).toMatch(grund);
  else expect(verwerfGrund(stand)).toBe('');
});

test('a refused result writes nothing and says so', () => {
  const stand = laufStand(clipId);
  a.patchClip(clipId, { speed: 2 });
  expect(laufAnwenden(stand, 'Die Maske', () => a.patchClip(clipId, { kiMaske: {} }))).toBe(false);
  expect(editorStore.getState().project.clips[0]?.kiMaske).toBeUndefined();
  expect(editorStore.getState().statusMessage).toMatch(
    /^Die Maske wurde verworfen: Der Clip wurde verändert/,
  );
});
