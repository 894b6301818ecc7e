import { ausgewichenText } from '../../lib/clip/ausweichtext.ts';
import { spurartFuer } from '../../lib/clip/bauen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { editorStore } from '../store/store.ts';
import { dateienFinden } from './ablegen.ts';
import { importieren } from './einlesen.ts';
import { offenerOrdner } from './offenerordner.ts';

/**
 * Imports files and whole folders that were dropped on the timeline and lays them there, picture behind picture and sound
 * behind sound. Their paths may still be on the way; another project waits for them. A first film begins at 0, wherever the
 * hand let go, unless it is to lie `genau` there: a tile has shown its place.
 */
export async function dateienEinfuegen(
  pfade: readonly string[] | Promise<readonly string[]>,
  trackId: string,
  zeit: Sekunden<'film'>,
  genau = false,
): Promise<void> {
  const stand = editorStore.getState();
  const ordner = offenerOrdner(stand);
  const dateien = async () => (await dateienFinden(pfade)).map((fund) => ({ ...fund, ordner: () => ordner }));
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
        const spurart = project.tracks.find(({ id }) => id === trackId)?.kind;
        // The subtitles of a first film may be there already.
        const anfang = genau || project.clips.some(({ istUntertitel }) => !istUntertitel) ? zeit : 0;
        const ende = { video: anfang, audio: anfang };
        for (const id of ids) {
          const medium = project.assets[id];
          if (!medium) continue;
          const art = spurartFuer(medium);
          // A single film on a sound track is meant as sound; a whole folder isn't.
          const spur = ids.length === 1 || art === spurart ? trackId : null;
          const clip = addClip(id, spur, ende[art]) ?? addClip(id, null, ende[art]);
          if (!clip) continue;
          clips.push(clip);
          ende[art] += medium.duration;
        }
        if (!clips.length) return;
        select(clips);
        const ausgewichen = ausgewichenText(editorStore.getState().project, clips, trackId);
        if (alles) setStatus(`${clips.length} Datei(en) eingefügt. ${ausgewichen}`.trim());
      });
    },
  });
}
