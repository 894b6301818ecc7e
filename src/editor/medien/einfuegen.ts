import type { Sekunden } from '../../lib/sekunden.ts';
import { editorStore } from '../store/store.ts';
import { dateienFinden } from './ablegen.ts';
import { importieren } from './einlesen.ts';
import { offenerOrdner } from './offenerordner.ts';

/**
 * Imports files and whole folders that were dropped on the timeline and lays them there one behind the other. Their paths may still be
 * on the way; another project waits for them.
 */
export async function dateienEinfuegen(
  pfade: readonly string[] | Promise<readonly string[]>,
  trackId: string,
  zeit: Sekunden<'film'>,
): Promise<void> {
  const stand = editorStore.getState();
  const ordner = offenerOrdner(stand);
  const dateien = async () =>
    (await dateienFinden(pfade)).map(({ pfad }) => ({ pfad, ordner: () => ordner }));
  await importieren({
    dateien: dateien(),
    danach({ ids, alles }, lauf) {
      if (!ids.length) return;
      if (lauf.woanders()) {
        const { setFehler } = editorStore.getState();
        setFehler('Inzwischen ist eine andere Zeitachse offen. Die Dateien liegen im Medien-Pool.');
        return;
      }
      lauf.schreiben(() => {
        const { project, addClip, select, setStatus } = editorStore.getState();
        const clips: string[] = [];
        let start = zeit;
        for (const id of ids) {
          const clip = addClip(id, trackId, start) ?? addClip(id, null, start);
          if (!clip) continue;
          clips.push(clip);
          start += project.assets[id]?.duration ?? 0;
        }
        if (!clips.length) return;
        select(clips);
        if (alles) setStatus(`${clips.length} Datei(en) eingefügt.`);
      });
    },
  });
}
