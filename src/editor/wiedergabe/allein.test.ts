/*
 * Takes `alleinHoeren` through one sequence on the real store, with mocks as the ways to stop.
 */
import { expect, test, vi } from 'vitest';
import { editorStore } from '../store/store.ts';
import { alleinHoeren } from './allein.ts';
import { spielerAnmelden } from './spieler.ts';

test('the film, a file in the source monitor and one that is tried are never heard together', () => {
  const film = { abspielen: vi.fn(), anhalten: vi.fn() };
  spielerAnmelden(film);
  const [quelle, probe] = [vi.fn(), vi.fn()];
  alleinHoeren(quelle);
  expect(film.anhalten).toHaveBeenCalledTimes(1);
  alleinHoeren(probe);
  expect([quelle, probe].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  editorStore.setState({ playing: true });
  editorStore.setState({ playing: false });
  editorStore.setState({ playing: true });
  // Still one call for `probe`: the first start of the film used it up, so the second finds
  // nothing to stop.
  expect([quelle, probe].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});
