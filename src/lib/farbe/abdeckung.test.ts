/*
 * Checks that blurred windows covering part of a clip outlive a change of its grade and don't pile
 * up when the change is repeated. The table holds ways to give a clip another grade, all run on
 * the same pair of clips in a test store. The last test turns the roles round: the covered clip is
 * the source, and its target has to follow later changes.
 */
import { expect, test } from 'vitest';
import { schnittplatz } from '../../../tests/schnittplatz.ts';
import type { EditorStore } from '../../editor/store/store.ts';
import { deckendeSchritte } from './abdeckung.ts';
import { neuerKnoten } from './schritte.ts';
import { wirkungPatches } from './uebertragen.ts';

/**
 * Blur and a switched-on window together make a step count as covering; `x` only tells the windows
 * apart in the results.
 */
const abdeckung = (x: number) => ({ weich: 1, fenster: { an: true, x } });

test.each<[string, (a: EditorStore, bunter: string, gedeckter: string) => void]>([
  [
    'the grade of another clip',
    (a, bunter) => {
      const quelle = a.project.clips.find(({ id }) => id === bunter)!;
      a.patchClips(wirkungPatches(a.project, quelle, 'sequenz', [], 'alles'));
    },
  ],
  [
    'the steps of another clip',
    (a, bunter) => {
      const quelle = a.project.clips.find(({ id }) => id === bunter)!;
      a.patchClips(wirkungPatches(a.project, quelle, 'sequenz', [], 'knoten'));
    },
  ],
  ['a filter of the user’s own', (a, _, gedeckter) => a.eigenenFilterAnwenden([gedeckter], 'f')],
  [
    'its other variant',
    (a, _, gedeckter) => {
      a.setPlayhead(12);
      a.select([gedeckter]);
      a.setFarbVariante('b');
    },
  ],
])('what is covered in a clip stays so, once, when it gets %s', (_, tun) => {
  const { store, a, legen, clip } = schnittplatz();
  const filter = { grade: { sat: 0 }, gradeKnoten: [neuerKnoten({ id: 'f1' })] };
  a.setEigeneFilter([{ id: 'f', name: 'Grau', ...filter }]);
  const bunter = legen('v1', 0, filter);
  // The saturation step covers nothing, so it has to go with the old grade while the windows at
  // 0.2 and 0.7 stay.
  const gedeckter = legen('v1', 10, {
    grade: abdeckung(0.2),
    gradeKnoten: [neuerKnoten({ werte: abdeckung(0.7) }), neuerKnoten({ werte: { sat: 2 } })],
  });
  // The second round meets a clip that already holds the kept steps, where a window kept twice
  // would show up.
  for (let i = 0; i < 2; i++) {
    tun(store.getState(), bunter, gedeckter);
    const gedeckt = deckendeSchritte(clip(gedeckter)).map(({ werte }) => werte.fenster?.x);
    expect(gedeckt).toEqual([0.2, 0.7]);
    expect(clip(gedeckter).gradeKnoten!.some(({ werte }) => werte.sat === 2)).toBe(false);
  }
});

test('a covered clip hands its windows on as they are now, also when it does so again', () => {
  const { store, a, legen, clip } = schnittplatz();
  const schritt = neuerKnoten({ id: 'k', werte: abdeckung(0.7) });
  const quelle = legen('v1', 0, { grade: abdeckung(0.2), gradeKnoten: [schritt] });
  const ziel = legen('v1', 10);
  // Expects windows at 0.35 and 0.7, then at 0.4 and 0.8. The step keeps its id `k`, the match by
  // which `deckendeNebenKopie` tells an earlier copy from a window of the target's own.
  for (const x of [0.7, 0.8]) {
    a.patchClip(quelle, { grade: abdeckung(x / 2), gradeKnoten: [{ ...schritt, werte: abdeckung(x) }] });
    const { project } = store.getState();
    a.patchClips(wirkungPatches(project, clip(quelle), 'sequenz', [], 'alles'));
    expect(deckendeSchritte(clip(ziel)).map(({ werte }) => werte.fenster?.x)).toEqual([x / 2, x]);
  }
});
