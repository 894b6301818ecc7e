import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';

test('a transition on a small gap closes it on all tracks, and what follows stays together', () => {
  const { store, a, clip, legen, status } = schnittplatz();
  const [vorn, hinten, letzter] = [
    legen('v1', 0, { out: 4 }),
    legen('v1', 4.3, { in: 4.3 }),
    legen('v1', 10, { out: 5 }),
  ];
  const ton = legen('a1', 4.3, { in: 4.3 });
  a.addTransition('v1', hinten, letzter, 'fade', 1);
  a.uebergangSetzen('video', { a: clip(vorn), b: clip(hinten) } as never, 'fade');
  expect([hinten, ton, letzter].map((id) => clip(id).start)).toEqual([4, 4, expect.closeTo(9.7)]);
  expect(store.getState().project.transitions).toHaveLength(2);
  expect(status()).toMatch(/^Übergang gesetzt/);
  a.undo();
  expect([hinten, ton, letzter].map((id) => clip(id).start)).toEqual([4.3, 4.3, 10]);
});
