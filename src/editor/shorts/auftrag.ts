import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { laeuftNoch } from '../../lib/shorts/auftrag.ts';
import type { ShortsAuftrag } from '../../lib/shorts/typen.ts';
import { laufplatz } from '../lauf/lauf.ts';
import { editorStore } from '../store/store.ts';

/** The studio's run from its wish to its end, as its card shows it. It stays there until the next one. */
export const auftragStore = createStore<{ auftrag: ShortsAuftrag | null }>()(() => ({ auftrag: null }));

export const useAuftrag = (): ShortsAuftrag | null => useStore(auftragStore, ({ auftrag }) => auftrag);

// Its shorts lie in the former project.
editorStore.subscribe((neu, alt) => {
  if (neu.projektMarke !== alt.projektMarke) auftragStore.setState({ auftrag: null });
});

/** Takes the run one step further, unless it is over or another one has begun. */
export function auftragFuehren(id: string, schritt: (auftrag: ShortsAuftrag) => ShortsAuftrag): void {
  auftragStore.setState(({ auftrag }) =>
    auftrag?.id === id && laeuftNoch(auftrag) ? { auftrag: schritt(auftrag) } : {},
  );
}

/** Where its work runs. */
export const shortslaufplatz = laufplatz<null>();

/** Ends it and whatever it waits for; the shorts that are built stay. */
export const auftragAbbrechen = (): void => shortslaufplatz.getState().lauf?.abbrechen();

/** Forgets a run that is over. */
export const auftragSchliessen = (): void =>
  auftragStore.setState(({ auftrag }) => (auftrag && laeuftNoch(auftrag) ? {} : { auftrag: null }));
