import { aufBild } from '../../../lib/zeitachse/bildraster.ts';
import { einrasten, kantenEinrasten, type Rastung } from '../../../lib/zeitachse/einrasten.ts';
import { editorStore } from '../../store/store.ts';
import type { Achse } from '../achse.ts';

/**
 * Snaps a time to the playhead or one of the given targets, unless the magnet is off. Where it finds none it lands on a
 * frame of the film.
 */
export function rasten(
  { blick }: Achse,
  zeit: number,
  punkte: readonly number[],
  abspielkopf = editorStore.getState().playhead,
): Rastung {
  const { snapping, project } = editorStore.getState();
  const { fps } = project.settings;
  // One that stands on an edge means the edge.
  const kopf = punkte.includes(abspielkopf) ? abspielkopf : aufBild(abspielkopf, fps);
  const rastung = snapping ? einrasten(zeit, punkte, kopf, blick.zoom()) : { t: zeit, hit: null };
  return rastung.hit === null ? { t: aufBild(zeit, fps), hit: null } : rastung;
}

/** The same for what moves as a whole, with edges that lie `kanten` seconds behind the given time. */
export function ganzesRasten(
  achse: Achse,
  zeit: number,
  kanten: readonly number[],
  punkte: readonly number[],
): Rastung {
  const rastung = kantenEinrasten(zeit, kanten, (wann) => rasten(achse, wann, punkte));
  if (rastung.hit !== null) return rastung;
  return { ...rastung, t: aufBild(rastung.t, editorStore.getState().project.settings.fps) };
}
