import { clipsMitIds } from '../../lib/clip/patchen.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { istGesperrt } from '../../lib/zeitachse/sperre.ts';
import type { Editorzustand } from '../store/zustand.ts';

function bleibenText(anzahl: number): string {
  if (anzahl === 1) return '1 Clip auf einer gesperrten Spur bleibt';
  return anzahl ? `${anzahl} Clips auf gesperrten Spuren bleiben` : '';
}

/** The selected clips that may change, and what to say of those that stay as they are on locked tracks. */
export function freieAuswahl({
  project,
  selectedClipIds,
}: Pick<Editorzustand, 'project' | 'selectedClipIds'>): { frei: Clip[]; rest: string } {
  const gesperrt = istGesperrt(project.tracks);
  const gewaehlte = clipsMitIds(project, selectedClipIds);
  const frei = gewaehlte.filter((clip) => !gesperrt(clip));
  return { frei, rest: bleibenText(gewaehlte.length - frei.length) };
}
