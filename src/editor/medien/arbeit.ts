import { createStore } from 'zustand/vanilla';

/** Files that are worked on: how many are done, and of how many. */
export interface Arbeitsstand {
  fertig: number;
  von: number;
}

type Arbeit = 'lesen' | 'kopieren';

const NICHTS: Arbeitsstand = { fertig: 0, von: 0 };

/** What the host does with the user's files right now: reading them, and making working copies. */
export const arbeitStore = createStore<Record<Arbeit, Arbeitsstand>>()(() => ({
  lesen: NICHTS,
  kopieren: NICHTS,
}));

/** Counts files that are going to be worked on. Call what it gives once for each that is done. */
export function arbeitAnmelden(arbeit: Arbeit, anzahl = 1): (anzahl?: number) => void {
  const zaehlen = (fertig: number, von: number) =>
    arbeitStore.setState((alt) => {
      const neu = { fertig: alt[arbeit].fertig + fertig, von: alt[arbeit].von + von };
      return { [arbeit]: neu.fertig < neu.von ? neu : NICHTS };
    });
  zaehlen(0, anzahl);
  return (fertig = 1) => zaehlen(fertig, 0);
}
