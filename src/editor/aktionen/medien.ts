import { felderSetzen } from '../../lib/projekt/felder.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Imported files. */
export function medienAktionen({ lesen, setzen, commit, nachtragen }: Schreibweg) {
  return {
    addAsset(medium: Medium) {
      commit((projekt) => {
        projekt.assets[medium.id] = medium;
      });
    },

    /** Adds what was measured or made of a file. Nobody edited anything, so there is nothing to undo or save. */
    updateAsset(assetId: string, felder: Partial<Medium>) {
      nachtragen((projekt) => {
        const medium = projekt.assets[assetId];
        if (medium) felderSetzen(medium, felder);
      });
    },

    /** Removes a file from the project and its clips from the open timeline. */
    removeAsset(assetId: string) {
      if (lesen().sourceAssetId === assetId) setzen({ sourceAssetId: null });
      commit((projekt) => {
        delete projekt.assets[assetId];
        projekt.clips = projekt.clips.filter((clip) => clip.assetId !== assetId);
      });
    },
  };
}
