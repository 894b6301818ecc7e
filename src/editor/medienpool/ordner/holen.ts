import type { DragEvent } from 'react';
import type { Bibliothekseintrag } from '../../../lib/bibliothek/typen.ts';
import { importPfade } from '../../medien/einlesen.ts';
import { editorStore } from '../../store/store.ts';
import { ziehenStarten } from '../../ziehen/halter.ts';

/** Brings a file of the library into the open project. */
export async function inDenPool({ pfad, name }: Bibliothekseintrag): Promise<void> {
  const ids = await importPfade([pfad]);
  if (ids.length)
    editorStore.getState().setStatus(`„${name}" ist im Medien-Pool. Von dort auf die Zeitachse ziehen.`);
}

/** Starts the drag of a file of the library; other programs get its path. */
export function dateiZiehen(zug: DragEvent, { pfad, dauer, hatBild, hatTon }: Bibliothekseintrag): void {
  ziehenStarten(zug, { kind: 'datei', pfad, dauer, hatBild, hatTon });
  zug.dataTransfer.setData('application/velmo-bibliothek', pfad);
  zug.dataTransfer.setData('text/plain', pfad);
}
