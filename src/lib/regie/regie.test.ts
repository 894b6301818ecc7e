/*
 * Pins down two readers: one takes a role from the folders of a path, the other brings stored plan
 * log entries into one uniform shape and drops unusable ones.
 */
import { expect, test } from 'vitest';
import { rolleAusPfad } from './bausteine.ts';
import { planLogEntfernen, planLogLesen } from './planlog.ts';

// The innermost folder that matches wins: CTA/Haupt gives mainpart, while Tag 1 matches nothing,
// so Szenen above it decides. The name must match as a whole, and the last path part is the file,
// not a folder.
test.each([
  ['/medien/Hook/clip.mp4', 'hook'],
  ['C:\\Material\\B_Roll\\a.mov', 'broll'],
  ['/medien/b  roll/a.mov', 'broll'],
  ['/Szenen/Tag 1/a.mov', 'broll'],
  ['/Hook Videos/a.mov', null],
  ['/CTA/Haupt/a.mov', 'mainpart'],
  ['/medien/hook', null],
])('%s files as %s', (pfad, rolle) => {
  expect(rolleAusPfad(pfad)).toBe(rolle);
});

test('a plan log of any age reads in today’s form', () => {
  const stelle = { assetId: 'A', von: 0.04, bis: 3.06 };
  // Bounds are rounded to tenths, 0.04 to 3.06 becoming 0 to 3.1; a place that ends at 0 is
  // dropped.
  const log = planLogLesen([
    {
      planId: 'ad-1',
      abdruck: 'a=Name/A:0.0-3.1',
      stellen: [
        { ...stelle, quellStand: 'x' },
        { ...stelle, bis: 0 },
      ],
    },
    {
      planId: 'ad-2',
      abdruck: 's=x',
      segmentIds: ['s1', 4],
      stand: 'exportiert',
      hookSegmentId: 's1',
      zeit: 7,
    },
    { planId: '', abdruck: 's=x' },
    null,
  ]);
  expect(log).toEqual([
    {
      planId: 'ad-1',
      abdruck: 's=A:0.0-3.1',
      ansatz: '',
      segmentIds: [],
      stellen: [{ assetId: 'A', von: 0, bis: 3.1, quellStand: 'x' }],
      hookSegmentId: null,
      stand: 'erzeugt',
      zeit: 0,
    },
    {
      planId: 'ad-2',
      abdruck: 's=x',
      ansatz: '',
      segmentIds: ['s1'],
      stellen: [],
      hookSegmentId: 's1',
      stand: 'exportiert',
      zeit: 7,
    },
  ]);
  expect(planLogEntfernen(log, 'ad-1').map(({ planId }) => planId)).toEqual(['ad-2']);
  expect(planLogLesen('kein Log')).toEqual([]);
});
