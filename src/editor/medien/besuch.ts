import { editorStore } from '../store/store.ts';
import { aufbereiten } from './aufbereiten.ts';

/**
 * Visits every asset whenever the project's files change, so that all of them have their previews and working
 * copies. Gives the way to end it.
 */
export function medienBesuch(): () => void {
  let geplant = false;

  const besuchen = () => {
    geplant = false;
    const { view, project } = editorStore.getState();
    if (view === 'editor') for (const medium of Object.values(project.assets)) aufbereiten(medium);
  };

  // Only after whoever changed the files is done: an import asks for its own and tells how that goes. And a long project
  // shows before thousands of files are looked through.
  const planen = () => {
    if (!geplant) setTimeout(besuchen);
    geplant = true;
  };

  planen();
  return editorStore.subscribe((neu, alt) => {
    if (neu.project.assets !== alt.project.assets || neu.view !== alt.view) planen();
  });
}
