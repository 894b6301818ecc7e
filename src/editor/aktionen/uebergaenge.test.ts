/*
 * Exercises `uebergangSetzen` on seams whose clips do not touch. The gap closes either by moving
 * the film up or by showing more of a clip's file, and each test tells the two apart by the start
 * times afterwards.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import { ausDemTakt, drehtag } from '../../../tests/zufall/drehtag.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { neuerEditorStore } from '../store/store.ts';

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
  // The gap is 4.3 - 4 = 0.3 s, so picture and sound both go to 4 and the last clip from 10 to
  // 9.7.
  expect([hinten, ton, letzter].map((id) => clip(id).start)).toEqual([4, 4, expect.closeTo(9.7)]);
  expect(store.getState().project.transitions).toHaveLength(2);
  expect(status()).toMatch(/^Übergang gesetzt/);
  // Closing the gap and setting the transition are one step, so a single undo restores all three
  // starts.
  a.undo();
  expect([hinten, ton, letzter].map((id) => clip(id).start)).toEqual([4.3, 4.3, 10]);
});

test('a transition on a gap of a second camera fills it from its files, so that it stays in step', () => {
  const store = neuerEditorStore();
  const jetzt = store.getState;
  jetzt().loadProject(drehtag(), null);
  const kamera = () =>
    jetzt()
      .project.clips.filter(({ trackId }) => trackId === 'v2')
      .sort((a, b) => a.start - b.start) as [Clip, Clip];
  jetzt().splitClipAt(kamera()[0].id, 40);
  // Opens a gap from 40 to 40.3; the 0.3 s trimmed here are still in the file and can fill it
  // again.
  jetzt().trimClip(kamera()[1].id, 'left', 0.3);
  const [a, b] = kamera();
  jetzt().uebergangSetzen('video', { a, b, zeit: b.start }, 'fade');
  expect(kamera()[1].start).toBeCloseTo(40);
  expect(ausDemTakt(jetzt().project)).toBeNull();
  expect(jetzt().project.transitions).toHaveLength(1);
});
