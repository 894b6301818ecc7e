import { panelWert } from '../store/panelmasse.ts';
import { type EditorStore, editorStore } from '../store/store.ts';
import type { Panelmasse } from '../store/zustand.ts';

/** The columns beside the picture, under the key that says that they are folded. */
export type Spalte = 'zuLib' | 'zuInsp';

/** Whether a column of the open work area is folded. */
export const spalteZu = (spalte: Spalte) => (stand: EditorStore) =>
  Boolean(panelWert(stand.panel, spalte, stand.bereich));

function setze(zu: Partial<Record<Spalte, boolean>>): void {
  const { bereich, setPanel } = editorStore.getState();
  const felder = Object.entries(zu).map(([spalte, wert]) => [`${spalte}:${bereich}`, wert]);
  setPanel(Object.fromEntries(felder) as Panelmasse);
}

/** Folds a column or shows it again. */
export function spalteUmschalten(spalte: Spalte): void {
  setze({ [spalte]: !spalteZu(spalte)(editorStore.getState()) });
}

/** Whether the picture has the whole width. */
export const beideZu = (stand: EditorStore) => spalteZu('zuLib')(stand) && spalteZu('zuInsp')(stand);

/** Gives the picture the whole width, or the columns their places again. */
export function grosserMonitor(): void {
  const zu = !beideZu(editorStore.getState());
  setze({ zuLib: zu, zuInsp: zu });
}
