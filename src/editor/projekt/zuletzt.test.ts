import { expect, test, vi } from 'vitest';
import type { RecentsEintrag } from '../../lib/einstellungen/typen.ts';
import { zuletztEintragen, zuletztStore } from './zuletzt.ts';

const velmo = vi.hoisted(() => ({
  /** The pictures of an older save take the longest. */
  recentsThumb: async (pfad: string) => {
    if (pfad === '/alt.velmoproj') await new Promise((weiter) => setTimeout(weiter, 20));
    return [];
  },
  recentsAdd: async (eintrag: RecentsEintrag) => [eintrag, ...(zuletztStore.getState() ?? [])],
}));
vi.mock('../../bruecke/zugang.ts', () => ({ velmo }));

test('the project that was saved last stands first', async () => {
  vi.stubGlobal('window', {});
  await Promise.all(['/alt.velmoproj', '/neu.velmoproj'].map((pfad) => zuletztEintragen(pfad)));
  expect(zuletztStore.getState()?.map(({ path }) => path)).toEqual(['/neu.velmoproj', '/alt.velmoproj']);
});
