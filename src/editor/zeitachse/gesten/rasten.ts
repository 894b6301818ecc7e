import { einrasten, type Rastung } from '../../../lib/zeitachse/einrasten.ts';
import { editorStore } from '../../store/store.ts';
import type { Achse } from '../achse.ts';

/** Snaps a time to the playhead or one of the given targets, unless the magnet is off. */
export function rasten({ blick }: Achse, zeit: number, punkte: readonly number[]): Rastung {
  const { snapping, playhead } = editorStore.getState();
  return snapping ? einrasten(zeit, punkte, playhead, blick.zoom()) : { t: zeit, hit: null };
}
