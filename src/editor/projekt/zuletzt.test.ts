/*
 * Checks against a fake host that a newly entered project heads the recent list before its picture
 * arrives. The fake keeps the picture request open until the test calls `velmo.bilder`, so both
 * states can be seen in turn.
 */
import { expect, test, vi } from 'vitest';
import type { RecentsEintrag } from '../../lib/einstellungen/typen.ts';
import { zuletztEintragen, zuletztStore } from './zuletzt.ts';

const velmo = vi.hoisted(() => ({
  bilder: (_bilder: string[]) => {},
  recentsThumb: () =>
    new Promise<string[]>((fertig) => {
      velmo.bilder = fertig;
    }),
  recentsAdd: async (eintrag: RecentsEintrag) => [eintrag, ...(zuletztStore.getState() ?? [])],
  recentsSetThumb: async () => true,
}));
vi.mock('../../bruecke/zugang.ts', () => ({ velmo }));
// Slot 0 is the monitor's picture, null here because the stubbed window has no `__velmoFrame`;
// [null, 'bild'] therefore yields 'bild'.
vi.mock('./bildhelligkeit.ts', () => ({
  hellstesBild: async ([, bild]: string[]) => (bild ? { bild, wert: 99 } : null),
}));

test('the project that was saved last stands first at once, and gets its picture when that is there', async () => {
  vi.stubGlobal('window', {});
  const karten = () => zuletztStore.getState()?.map(({ path, thumb }) => [path, thumb]);
  // Not awaited: its picture request is never answered, so this promise stays pending and the old
  // card keeps null.
  void zuletztEintragen('/alt.velmoproj');
  await vi.waitFor(() => expect(karten()).toHaveLength(1));
  const fertig = zuletztEintragen('/neu.velmoproj');
  await vi.waitFor(() =>
    expect(karten()).toEqual([
      ['/neu.velmoproj', null],
      ['/alt.velmoproj', null],
    ]),
  );
  velmo.bilder(['bild']);
  await fertig;
  expect(karten()).toEqual([
    ['/neu.velmoproj', 'bild'],
    ['/alt.velmoproj', null],
  ]);
});
