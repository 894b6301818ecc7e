import { createStore } from 'zustand/vanilla';

/** Ids of the open project's files that aren't where it expects them. */
export const fehlendeStore = createStore<{ ids: ReadonlySet<string> }>()(() => ({ ids: new Set() }));

/** Notes that a file of the open project is gone. */
export function fehlendMerken(id: string): void {
  fehlendeStore.setState((stand) => (stand.ids.has(id) ? stand : { ids: new Set([...stand.ids, id]) }));
}
