import { passtZurSuche } from '../../lib/medien/text.ts';
import { offenerOrdner } from '../medien/offenerordner.ts';
import { useEditor } from '../store/useEditor.ts';

/** The files that the search finds, and those of them that lie in the open media folder. */
export function useMedien(suche: string) {
  const assets = useEditor((stand) => stand.project.assets);
  const offener = useEditor(offenerOrdner);
  const gefunden = Object.values(assets).filter(({ name }) => passtZurSuche(name, suche));
  const imOrdner = offener === null ? gefunden : gefunden.filter(({ folderId }) => folderId === offener);
  return { gefunden, imOrdner };
}
