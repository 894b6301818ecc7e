import { panelWert } from '../store/panelmasse.ts';
import { type EditorStore, editorStore } from '../store/store.ts';
import type { Panelmasse } from '../store/zustand.ts';

/** The columns beside the picture, under the key that says that they are folded. */
export type Spalte = 'zuLib' | 'zuInsp';

/** In a low window there is room for one of them only; on the cut workbench for one of them or the picture. */
const niedrig = globalThis.matchMedia?.('(height < 600px)');
niedrig?.addEventListener('change', () => editorStore.getState().setPanel({}));

const zugeklappt = (stand: EditorStore, spalte: Spalte) =>
  Boolean(panelWert(stand.panel, spalte, stand.bereich));

/** Whether a column of the open work area is folded. */
export const spalteZu = (spalte: Spalte) => (stand: EditorStore) =>
  zugeklappt(stand, spalte) || (spalte === 'zuInsp' && !!niedrig?.matches && !zugeklappt(stand, 'zuLib'));

function setze(zu: Partial<Record<Spalte, boolean>>): void {
  const { bereich, setPanel } = editorStore.getState();
  const felder = Object.entries(zu).map(([spalte, wert]) => [`${spalte}:${bereich}`, wert]);
  setPanel(Object.fromEntries(felder) as Panelmasse);
}

/** Folds a column or shows it again. */
export function spalteUmschalten(spalte: Spalte): void {
  const stand = editorStore.getState();
  const zu = !spalteZu(spalte)(stand);
  const andere = spalte === 'zuLib' ? 'zuInsp' : 'zuLib';
  setze({ [spalte]: zu, ...(niedrig?.matches && { [andere]: !zu || spalteZu(andere)(stand) }) });
}

/** Shows a tab of the library panel, from wherever the user is. */
export function bibliothekZeigen(reiter: string): void {
  const { setBereich, setLeftTab } = editorStore.getState();
  setBereich('schnitt');
  setLeftTab(reiter);
  if (spalteZu('zuLib')(editorStore.getState())) spalteUmschalten('zuLib');
}

/** Shows one column alone, or the picture alone. */
export const alleinZeigen = (spalte: Spalte | null): void =>
  setze({ zuLib: spalte !== 'zuLib', zuInsp: spalte !== 'zuInsp' });

/** Whether the picture has the whole width. */
export const beideZu = (stand: EditorStore) => spalteZu('zuLib')(stand) && spalteZu('zuInsp')(stand);

/** Under which key the timeline's height stands: beside the large monitor it has one of its own. */
export const achsenfeld = (gross: boolean) => (gross ? 'tlGross' : 'tl');

/** Gives the picture the whole width and more height, or the columns and the timeline their places again. */
export function grosserMonitor(): void {
  const zu = !beideZu(editorStore.getState());
  setze({ zuLib: zu, zuInsp: zu });
}
