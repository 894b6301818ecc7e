import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { neuerEditorStore } from './store.ts';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('an undone folder comes back with redo and the snapshots share what nobody touched', () => {
  const store = neuerEditorStore();
  const vorher = store.getState().project;
  const id = store.getState().addFolder('Musik');
  expect(store.getState().project.folders).toEqual([{ id, name: 'Musik' }]);
  expect(store.getState().project.tracks).toBe(vorher.tracks);
  store.getState().undo();
  expect(store.getState().project).toBe(vorher);
  store.getState().redo();
  expect(store.getState().project.folders[0]?.name).toBe('Musik');
});
