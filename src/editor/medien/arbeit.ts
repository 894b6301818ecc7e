import { createStore } from 'zustand/vanilla';
import { editorStore } from '../store/store.ts';

/** Files that are worked on: how many are done, and of how many. */
export interface Arbeitsstand {
  fertig: number;
  von: number;
}

type Arbeit = 'lesen' | 'kopieren';

const NICHTS: Arbeitsstand = { fertig: 0, von: 0 };

/** What the host does with the files of the open project right now: reading them, and making working copies. */
export const arbeitStore = createStore<Record<Arbeit, Arbeitsstand>>()(() => ({
  lesen: NICHTS,
  kopieren: NICHTS,
}));

editorStore.subscribe((neu, alt) => {
  if (neu.projektMarke !== alt.projektMarke) arbeitStore.setState(arbeitStore.getInitialState(), true);
});

/** Counts files that are going to be worked on. Call what it gives once for each that is done. */
export function arbeitAnmelden(arbeit: Arbeit, anzahl = 1): (anzahl?: number) => void {
  const { projektMarke, fuerProjekt } = editorStore.getState();
  const zaehlen = (fertig: number, von: number) =>
    void fuerProjekt(projektMarke, () =>
      arbeitStore.setState((alt) => {
        const neu = { fertig: alt[arbeit].fertig + fertig, von: alt[arbeit].von + von };
        return { [arbeit]: neu.fertig < neu.von ? neu : NICHTS };
      }),
    );
  zaehlen(0, anzahl);
  return (fertig = 1) => zaehlen(fertig, 0);
}
