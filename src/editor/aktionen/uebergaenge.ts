import { clipMitId } from '../../lib/clip/finden.ts';
import { felderSetzen } from '../../lib/projekt/felder.ts';
import { neueId } from '../../lib/projekt/id.ts';
import type { Uebergang } from '../../lib/projekt/typen.ts';
import { uebergangsDauerBegrenzen } from '../../lib/uebergaenge/dauer.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Transitions between neighbouring clips. */
export function uebergangsAktionen({ lesen, commit }: Schreibweg) {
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
      const { clips, transitions } = lesen().project;
      const bisher = transitions.find((uebergang) => uebergang.id === id);
      const neu = { ...bisher, ...felder };
      const a = clipMitId(clips, neu.aClipId ?? '');
      const b = clipMitId(clips, neu.bClipId ?? '');
      const duration = a && b && uebergangsDauerBegrenzen(neu.duration ?? 0, a, b);
      commit(
        (projekt) => {
          const uebergang = projekt.transitions.find((einer) => einer.id === id);
          if (uebergang) felderSetzen(uebergang, { ...felder, ...(duration && { duration }) });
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
