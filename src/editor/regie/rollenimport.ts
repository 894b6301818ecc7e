import { createStore } from 'zustand/vanilla';
import type { Bausteinrolle } from '../../lib/projekt/typen.ts';
import { REGIE_ROLLEN } from '../../lib/regie/bausteine.ts';
import { dateienAblegen } from '../medien/ablegen.ts';
import type { Importfortschritt } from '../medien/einlesen.ts';
import { editorStore } from '../store/store.ts';

/** How far the import into a role is; it goes on when the board is left. */
export interface Rollenimport {
  fertig: number;
  von: number;
  unlesbar: number;
  name: string;
  laeuft: boolean;
}

export const importStore = createStore<Partial<Record<Bausteinrolle, Rollenimport>>>()(() => ({}));

/** So long the result of an import stays readable, in milliseconds. */
const NACHLESEN = 6000;

/** Imports files and lays them into a role, and into no other one, whatever their folder is called. */
export async function inRolleImportieren(
  art: Bausteinrolle,
  pfade: readonly string[] | Promise<readonly string[]>,
): Promise<void> {
  const { name: rolle } = REGIE_ROLLEN.find((eine) => eine.art === art)!;
  const zeigen = (stand: Partial<Rollenimport>) =>
    importStore.setState((alle) => ({
      [art]: { fertig: 0, von: 0, unlesbar: 0, name: '', laeuft: true, ...alle[art], ...stand },
    }));
  zeigen({ fertig: 0, von: 0, unlesbar: 0, name: '', laeuft: true });
  let unlesbar = 0;
  const fortschritt: Importfortschritt = (fertig, von, name, assetId) => {
    if (!assetId) unlesbar++;
    zeigen({ fertig, von, name, unlesbar });
  };
  const ids = await dateienAblegen(pfade, { name: rolle }, fortschritt, { rolle: art });
  if (ids.length || unlesbar) zeigen({ fertig: ids.length, laeuft: false });
  else importStore.setState({ [art]: undefined });
  const letzter = importStore.getState()[art];
  setTimeout(() => {
    if (importStore.getState()[art] === letzter) importStore.setState({ [art]: undefined });
  }, NACHLESEN);
}

/** Imports recordings that still need a role. */
export async function ohneRolleImportieren(
  pfade: readonly string[] | Promise<readonly string[]>,
): Promise<void> {
  const ids = await dateienAblegen(pfade);
  const { project, setStatus } = editorStore.getState();
  const musik = ids.flatMap((id) => project.assets[id] ?? []).find(({ kind }) => kind === 'audio');
  if (musik)
    setStatus(`„${musik.name}" liegt im Medien-Pool: Musik kommt im Schnitt unter die fertige Anzeige.`);
}
