/*
 * Runs `folgeAblegen` against a mocked host, with a drawing function that gives the same picture
 * for all four frames.
 */
import { expect, test, vi } from 'vitest';
import type { Clip } from '../../lib/projekt/typen.ts';
import { folgeAblegen } from './ablegen.ts';
import type { Zeichenauftrag } from './schritt.ts';

test('a title that stands still goes to the host once, and the user sees how far it is all the same', async () => {
  const velmo = { maskenOrdner: async () => 'folge', maskenBild: vi.fn(async () => true) };
  const melden = vi.fn();
  const auftrag = { velmo, ordner: 'export-1', signal: new AbortController().signal, melden };
  await folgeAblegen(
    auftrag as unknown as Zeichenauftrag,
    { id: 'titel' } as Clip,
    4,
    () => 'data:image/png;base64,iVBORw0KGgo=',
  );
  // One call covers the frames from 0 up to, but not including, 4. It is made after the last
  // frame, when the end of the still stretch is known.
  expect(velmo.maskenBild.mock.calls).toEqual([['export-1', 'folge', 0, expect.any(Uint8Array), 4]]);
  expect(melden.mock.calls.map(([frame]) => frame)).toEqual([1, 2, 3, 4]);
});
