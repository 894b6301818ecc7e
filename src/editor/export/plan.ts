import { createStore } from 'zustand/vanilla';
import { velmo } from '../../bruecke/zugang.ts';
import { type Exportplaneintrag, kurzerGrund, stehtAus } from '../../lib/export/plan.ts';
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

function gescheitertMelden(eintraege: readonly Exportplaneintrag[]): void {
  const [erster] = eintraege;
  if (!erster) return;
  const was = eintraege.length === 1 ? `„${erster.name}" wurde` : `${eintraege.length} Filme wurden`;
  editorStore.getState().setFehler(`${was} nicht exportiert. ${kurzerGrund(erster)}`);
}

function setzen(liste: readonly Exportplaneintrag[]): void {
  const bisher = new Map(exportplanStore.getState().map((eintrag) => [eintrag.id, stehtAus(eintrag)]));
  exportplanStore.setState(liste, true);
  const beendete = liste.filter((eintrag) => laeuftAllein(eintrag) && !stehtAus(eintrag));
  for (const eintrag of beendete)
    if (eintrag.stand === 'fertig' && bisher.get(eintrag.id)) fertigMelden(eintrag);
  // Also those that had failed before this page came: an earlier run of the program may have left them.
  gescheitertMelden(beendete.filter(({ id, stand }) => stand === 'fehler' && bisher.get(id) !== false));
}

velmo?.onExportPlan(setzen);
void velmo?.exportPlan().then(setzen, () => {});
