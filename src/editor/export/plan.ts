import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import { type Exportplaneintrag, stehtAus } from '../../lib/export/plan.ts';
import { editorStore } from '../store/store.ts';

/** The host's list of exports, as it is now. */
export const exportplanStore = createStore<readonly Exportplaneintrag[]>()(() => []);

/** Whether nothing of this page waits for an export. An earlier page may have left one that it had started at once. */
export const laeuftAllein = ({ direkt, zeit }: Exportplaneintrag): boolean =>
  !direkt || zeit < performance.timeOrigin;

/** Says in the status line that a film is there. */
export function fertigMelden({ pfad, hinweis = '' }: { pfad: string; hinweis?: string | undefined }): void {
  editorStore.getState().setStatus(hinweis ? `${hinweis} Fertig: ${pfad}` : `Export fertig: ${pfad}`);
}

function endeMelden(eintrag: Exportplaneintrag): void {
  if (eintrag.stand === 'fertig') fertigMelden(eintrag);
  if (eintrag.stand !== 'fehler') return;
  const grund = eintrag.fehler.split('\n')[0];
  editorStore.getState().setFehler(`„${eintrag.name}" wurde nicht exportiert. ${grund}`);
}

function setzen(liste: readonly Exportplaneintrag[]): void {
  const offene = new Set(
    exportplanStore
      .getState()
      .filter(stehtAus)
      .map(({ id }) => id),
  );
  exportplanStore.setState(liste, true);
  for (const eintrag of liste.filter(laeuftAllein))
    if (offene.has(eintrag.id) && !stehtAus(eintrag)) endeMelden(eintrag);
}

velmo?.onExportPlan(setzen);
void velmo?.exportPlan().then(setzen, () => {});
