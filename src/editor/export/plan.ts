import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import type { Exportplaneintrag } from '../../lib/export/plan.ts';

/** The host's list of exports, as it is now. */
export const exportplanStore = createStore<readonly Exportplaneintrag[]>()(() => []);

const setzen = (liste: readonly Exportplaneintrag[]) => exportplanStore.setState(liste, true);

velmo?.onExportPlan(setzen);
void velmo?.exportPlan().then(setzen, () => {});
