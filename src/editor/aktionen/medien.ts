import { quellFarbeAus } from '../../lib/medien/quellfarbe.ts';
import type { Quellfarbe } from '../../lib/projekt/farbtypen.ts';
import { felderSetzen } from '../../lib/projekt/felder.ts';
import type { Medium, Projekt } from '../../lib/projekt/typen.ts';
import { aufnahmenErkennen } from '../../lib/zeitachse/aufnahmen.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** What was found out about a file, or made of it. */
export interface Medienbefund {
  id: string;
  /** Where the file lay that was read. */
  path: string;
  felder: Partial<Medium>;
}

/** Imported files. */
export function medienAktionen({ lesen, setzen, commit, nachtragen }: Schreibweg) {
  function ergaenzen(befunde: readonly Medienbefund[]) {
    const { assets } = lesen().project;
    // The program makes everything else anew by itself; for these the user has waited.
    const sichern = befunde.some(({ id, felder }) => 'beats' in felder && felder.beats !== assets[id]?.beats);
    const mitBefunden = (assets: Projekt['assets']) => {
      const neue: Projekt['assets'] = {};
      for (const { id, path, felder } of befunde) {
        const medium = neue[id] ?? assets[id];
        // A state that reads it elsewhere shows another file.
        if (medium?.path !== path) continue;
        neue[id] = { ...medium };
        felderSetzen(neue[id], felder);
      }
      return Object.keys(neue).length ? { ...assets, ...neue } : assets;
    };
    nachtragen('assets', mitBefunden, sichern);
  }

  return {
    addAsset(medium: Medium) {
      commit((projekt) => {
        projekt.assets[medium.id] = medium;
      });
    },

    /**
     * Adds what was measured or made of a file. Nobody edited that, so there is nothing to undo, and only beats are worth a
     * save. A source colour that was chosen by hand is an edit. What took long names the path of the file that it is about.
     */
    updateAsset(assetId: string, felder: Partial<Medium>, path = lesen().project.assets[assetId]?.path) {
      if (felder.farbe?.vonHand) {
        commit((projekt) => {
          const medium = projekt.assets[assetId];
          if (medium) felderSetzen(medium, felder);
        }, `medium:${assetId}:farbe`);
        return;
      }
      if (path !== undefined) ergaenzen([{ id: assetId, path, felder }]);
    },

    /** Reads the colours of files as the user says, in one step for all. */
    quellfarbeSetzen(assetIds: ReadonlySet<string>, felder: Partial<Quellfarbe>) {
      commit(
        (projekt) => {
          for (const id of assetIds) {
            const medium = projekt.assets[id];
            if (medium) medium.farbe = { ...(medium.farbe ?? quellFarbeAus(null)), ...felder, vonHand: true };
          }
        },
        `quellfarbe:${Array.from(assetIds)}`,
      );
    },

    /** The same for many files at once: each write costs as much as the project has files. */
    medienErgaenzen: ergaenzen,

    /** Notes which files were recorded together, as long as their clips tell. */
    aufnahmenMerken() {
      const erkannte = Array.from(aufnahmenErkennen(lesen().project));
      if (erkannte.length)
        ergaenzen(erkannte.map(([{ id, path }, aufnahme]) => ({ id, path, felder: { aufnahme } })));
    },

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
