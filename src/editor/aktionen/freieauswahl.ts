import { clipsMitIds } from '../../lib/clip/patchen.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { istGesperrt } from '../../lib/zeitachse/sperre.ts';
import type { Editorzustand } from '../store/zustand.ts';

/** What stays since its track is locked, for a sentence that may go on. */
export function bleibenText(anzahl: number): string {
  if (anzahl === 1) return '1 Clip auf einer gesperrten Spur bleibt';
  return anzahl ? `${anzahl} Clips auf gesperrten Spuren bleiben` : '';
}

/**
 * The selected clips that may change, and what to say of those that stay as they are on locked tracks. `ziele` are all of
 * them when none is free: then the write is refused with the track's name.
 */
export function freieAuswahl({
  project,
  selectedClipIds,
}: Pick<Editorzustand, 'project'> & { selectedClipIds: readonly string[] }): {
  frei: Clip[];
  ziele: Clip[];
  rest: string;
} {
  const gesperrt = istGesperrt(project.tracks);
  const gewaehlte = clipsMitIds(project, selectedClipIds);
  const frei = gewaehlte.filter((clip) => !gesperrt(clip));
  return { frei, ziele: frei.length ? frei : gewaehlte, rest: bleibenText(gewaehlte.length - frei.length) };
}
