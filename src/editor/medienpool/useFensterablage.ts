import { useEffect, useState } from 'react';
import { IM_DIALOG } from '../dialoge.ts';
import { dateienAblegen } from '../medien/ablegen.ts';
import { bringtDateien, dateipfade } from '../medien/dateipfade.ts';
import { offenerOrdner } from '../medien/offenerordner.ts';
import { abgelegtesProjektOeffnen } from '../projekt/oeffnen.ts';
import { editorStore } from '../store/store.ts';

/** Whether a drag brings files that nothing else has taken, and no dialog lies there. */
export const nimmtDateien = (zug: Pick<DragEvent, 'defaultPrevented' | 'dataTransfer' | 'target'>): boolean =>
  !zug.defaultPrevented && bringtDateien(zug) && !(zug.target as Element).closest?.(IM_DIALOG);

/**
 * Takes in files that are dropped anywhere in the window where nothing else takes them. Tells whether the pointer
 * brings some right now.
 */
export function useFensterablage(): boolean {
  const [kommen, setKommen] = useState(false);

  useEffect(() => {
    const ueber = (zug: DragEvent) => {
      const frei = nimmtDateien(zug);
      setKommen(frei);
      if (!frei) return;
      zug.preventDefault();
      zug.dataTransfer!.dropEffect = 'copy';
    };
    const hinaus = (zug: DragEvent) => zug.relatedTarget === null && setKommen(false);
    const ablegen = async (zug: DragEvent) => {
      setKommen(false);
      if (!nimmtDateien(zug)) return;
      zug.preventDefault();
      if (abgelegtesProjektOeffnen(zug.dataTransfer!)) return;
      const stand = editorStore.getState();
      stand.setLeftTab('medien');
      await dateienAblegen(dateipfade(zug.dataTransfer!), offenerOrdner(stand) ?? undefined);
    };
    // On the document: panels have had their say by then, and the window refuses what is still left.
    document.addEventListener('dragover', ueber);
    document.addEventListener('dragleave', hinaus);
    document.addEventListener('drop', ablegen);
    return () => {
      document.removeEventListener('dragover', ueber);
      document.removeEventListener('dragleave', hinaus);
      document.removeEventListener('drop', ablegen);
    };
  }, []);

  return kommen;
}
