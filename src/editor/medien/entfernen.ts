import { verwendungen } from '../../lib/zeitachse/verwendung.ts';
import { jaFragen } from '../store/fragen.ts';
import { inEinemSchritt } from '../store/schritt.ts';
import { editorStore } from '../store/store.ts';

/** Takes files out of the project, after a question when clips use them. The files on the disk stay. */
export async function medienEntfernen(assetIds: readonly string[]): Promise<void> {
  const { project, projektMarke, fuerProjekt, removeAsset, setStatus } = editorStore.getState();
  const medien = assetIds.flatMap((id) => project.assets[id] ?? []);
  const [erstes] = medien;
  if (!erstes) return;

  const was = medien.length === 1 ? `„${erstes.name}"` : `${medien.length} Medien`;
  const anzahl = medien.reduce((summe, { id }) => summe + verwendungen(project, id), 0);
  const weg =
    !anzahl ||
    (await jaFragen(`${was} entfernen?`, {
      text: `Wird in ${anzahl} ${anzahl === 1 ? 'Clip' : 'Clips'} der Timeline benutzt – die werden mit entfernt. Die Datei auf deiner Festplatte bleibt. Strg+Z holt alles zurück.`,
      jaWort: 'Entfernen',
      gefahr: true,
    }));
  if (!weg) return;
  fuerProjekt(projektMarke, () => {
    inEinemSchritt(() => {
      for (const { id } of medien) removeAsset(id);
    });
    setStatus(medien.length === 1 ? `${was} aus dem Projekt entfernt.` : `${was} entfernt.`);
  });
}
