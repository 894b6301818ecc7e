/*
 * Runs on the shared editor store: `quelleZeigen` brings the source monitor to the front, a change
 * of tab leaves it there, and moving the playhead sends it back.
 */
import { expect, test } from 'vitest';
import { editorStore } from '../store/store.ts';
import { quelleVornStore, quelleZeigen } from './quelle.ts';

test('a file that was looked at never hides the film from who goes on with it, and the next click brings it back', () => {
  const { setPlayhead, setLeftTab } = editorStore.getState();
  quelleZeigen('film');
  setLeftTab('medien');
  expect(quelleVornStore.getState()).toBe(true);
  setPlayhead(2);
  expect(quelleVornStore.getState()).toBe(false);
  quelleZeigen('film');
  expect(quelleVornStore.getState()).toBe(true);
});
