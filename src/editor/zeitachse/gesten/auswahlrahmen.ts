/*
 * Turns a drag that begins beside the clips into a selection rectangle. Each move past the
 * threshold redraws the rectangle in the shared display state and updates the selection at once.
 * The release takes the rectangle away and, after a plain click without `dazu`, empties the
 * selection.
 */
import { editorStore } from '../../store/store.ts';
import type { Achse } from '../achse.ts';
import { clipsImRahmen, rahmenZwischen } from '../geometrie/auswahlrahmen.ts';
import type { Druck, Zug } from './zug.ts';

const SCHWELLE = 4;

/** Draws a rectangle over the lanes and selects what it touches, `dazu` beside what already is. */
export function auswahlRahmenZug(achse: Achse, druck: Druck, dazu: boolean): Zug {
  // Kept as a place on the lanes, not in window pixels, so this corner stays put while the lanes
  // scroll.
  const anfang = achse.blick.ort(druck);
  const { select, selectedClipIds: bisher } = editorStore.getState();
  const bleibend = dazu ? bisher : [];
  let gezogen = false;
  return {
    rollt: 'frei',
    bewegen(jetzt) {
      const weit = (a: number, b: number) => Math.abs(a - b) >= SCHWELLE;
      gezogen ||= weit(jetzt.clientX, druck.clientX) || weit(jetzt.clientY, druck.clientY);
      if (!gezogen) return;
      const rahmen = rahmenZwischen(anfang, achse.blick.ort(jetzt));
      achse.anzeige.setState({ rahmen });
      const { project, selectedClipIds } = editorStore.getState();
      const darin = clipsImRahmen(project.clips, achse.bahnen, rahmen, achse.blick.zoom());
      // The set drops doubles: [a, b] kept and [b, c] touched give [a, b, c].
      const getroffen = [...new Set([...bleibend, ...darin])];
      const gleich =
        getroffen.length === selectedClipIds.length && getroffen.every((id, i) => id === selectedClipIds[i]);
      if (!gleich) select(getroffen);
    },
    beenden() {
      achse.anzeige.setState({ rahmen: null });
      if (!gezogen && !dazu) select([]);
    },
  };
}
