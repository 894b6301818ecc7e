/*
 * Adds, renames and removes folders of the project and sorts media into them. What belongs to the
 * project changes through commit; which folder is open lies outside it and is set separately
 * afterwards.
 */
import { neueId } from '../../lib/projekt/id.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Folders of the media pool. */
export function ordnerAktionen({ lesen, setzen, commit }: Schreibweg) {
  return {
    /** Adds a folder, opens it and gives its id. */
    addFolder(name = 'Neuer Ordner'): string {
      const id = neueId('f');
      commit((projekt) => {
        projekt.folders.push({ id, name });
      });
      setzen({ activeFolder: id });
      return id;
    },

    renameFolder(id: string, name: string) {
      commit((projekt) => {
        const ordner = projekt.folders.find((einer) => einer.id === id);
        if (ordner) ordner.name = name;
      });
    },

    /** Removes a folder; its media move to the top level. */
    removeFolder(id: string) {
      // Collected from the state before the commit; inside it, only the ids are used to find the
      // media in the draft.
      const darin = Object.values(lesen().project.assets).filter((medium) => medium.folderId === id);
      commit((projekt) => {
        projekt.folders = projekt.folders.filter((ordner) => ordner.id !== id);
        // Otherwise these media would still name a folder that no longer exists.
        for (const { id: mediumId } of darin) projekt.assets[mediumId]!.folderId = null;
      });
      // The open folder must not be one that is gone.
      if (lesen().activeFolder === id) setzen({ activeFolder: null });
    },

    moveAssetToFolder(assetId: string, folderId: string | null) {
      commit((projekt) => {
        const medium = projekt.assets[assetId];
        if (medium) medium.folderId = folderId;
      });
    },
  };
}
