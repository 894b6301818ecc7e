import { clipMitId } from '../../lib/clip/finden.ts';
import { felderSetzen } from '../../lib/projekt/felder.ts';
import { neueId } from '../../lib/projekt/id.ts';
import type { Uebergang } from '../../lib/projekt/typen.ts';
import { uebergangsDauerBegrenzen } from '../../lib/uebergaenge/dauer.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Transitions between neighbouring clips. */
export function uebergangsAktionen({ commit }: Schreibweg) {
  return {
    /** Adds a transition in the place of the one that the two clips may have. */
    addTransition(
      trackId: string,
      aClipId: string,
      bClipId: string,
      type: string,
      duration: number,
      assetId: string | null = null,
    ): string {
      const neu: Uebergang = { id: neueId('tr'), trackId, aClipId, bClipId, type, duration, assetId };
      commit((projekt) => {
        const andere = projekt.transitions.filter((u) => u.aClipId !== aClipId || u.bClipId !== bClipId);
        projekt.transitions = [...andere, neu];
      });
      return neu.id;
    },

    /** Changes a transition; its duration stays within what its clips allow. */
    patchTransition(id: string, felder: Partial<Uebergang>) {
      commit(
        ({ clips, transitions }) => {
          const uebergang = transitions.find((einer) => einer.id === id);
          if (!uebergang) return;
          felderSetzen(uebergang, felder);
          const a = clipMitId(clips, uebergang.aClipId);
          const b = clipMitId(clips, uebergang.bClipId);
          if (a && b) uebergang.duration = uebergangsDauerBegrenzen(uebergang.duration, a, b);
        },
        `uebergang:${id}:${Object.keys(felder).join(',')}`,
      );
    },

    removeTransition(id: string) {
      commit((projekt) => {
        projekt.transitions = projekt.transitions.filter((uebergang) => uebergang.id !== id);
      });
    },
  };
}
