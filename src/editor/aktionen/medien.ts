import { felderSetzen } from '../../lib/projekt/felder.ts';
import type { Medium } from '../../lib/projekt/typen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Imported files. */
export function medienAktionen({ lesen, setzen, commit, nachtragen }: Schreibweg) {
  const ergaenzen = (funde: ReadonlyMap<string, Partial<Medium>>) =>
    nachtragen('assets', (assets) => {
      const neue = [...funde].flatMap(([id, felder]) => {
        if (!assets[id]) return [];
        const medium = { ...assets[id] };
        felderSetzen(medium, felder);
        return [[id, medium]];
      });
      return neue.length ? { ...assets, ...Object.fromEntries(neue) } : assets;
    });

  return {
    addAsset(medium: Medium) {
      commit((projekt) => {
        projekt.assets[medium.id] = medium;
      });
    },

    /**
     * Adds what was measured or made of a file. Nobody edited that, so there is nothing to undo or to save. Only
     * a source colour that was chosen by hand is an edit.
     */
    updateAsset(assetId: string, felder: Partial<Medium>) {
      if (felder.farbe?.vonHand) {
        commit((projekt) => {
          const medium = projekt.assets[assetId];
          if (medium) felderSetzen(medium, felder);
        }, `medium:${assetId}:farbe`);
        return;
      }
      ergaenzen(new Map([[assetId, felder]]));
    },

    /** The same for many files at once: each write costs as much as the project has files. */
    medienErgaenzen: ergaenzen,

    /** Lets files be read from other places, given by their ids. Their previews are made anew. */
    medienVerlegen(pfade: ReadonlyMap<string, string>) {
      commit((projekt) => {
        for (const [id, path] of pfade) {
          const medium = projekt.assets[id];
          if (medium) felderSetzen(medium, { path, proxy: null, cacheV: 0 });
        }
      });
    },

    /** Marks a video as a transition of the user's own, or takes the mark off. */
    alsUebergangMerken(assetId: string, an: boolean) {
      commit((projekt) => {
        const medium = projekt.assets[assetId];
        if (medium) felderSetzen(medium, { isTransition: an || undefined });
      });
    },

    /** Removes a file from the project, and from every timeline its clips and all transitions that need them or it. */
    removeAsset(assetId: string) {
      commit((projekt) => {
        delete projekt.assets[assetId];
        for (const zeitachse of [projekt, ...(projekt.sequenzen ?? [])]) {
          const weg = new Set(zeitachse.clips.filter((clip) => clip.assetId === assetId).map(({ id }) => id));
          if (weg.size) zeitachse.clips = zeitachse.clips.filter(({ id }) => !weg.has(id));
          zeitachse.transitions = zeitachse.transitions.filter(
            (uebergang) =>
              uebergang.assetId !== assetId && !weg.has(uebergang.aClipId) && !weg.has(uebergang.bClipId),
          );
        }
      });
      if (lesen().sourceAssetId === assetId) setzen({ sourceAssetId: null });
    },
  };
}
