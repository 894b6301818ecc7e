import { gruppeAufloesen, gruppeVon } from '../../lib/shorts/gruppe.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Recordings that are laid out in zones. */
export function shortsAktionen({ lesen, waehlen, commitProjekt }: Schreibweg) {
  return {
    /** Puts the whole picture back in the place of all clips that show zones of it together with this one. */
    shortsAufloesen(clipId: string) {
      const { project } = lesen();
      const gruppe = gruppeVon(project.clips, clipId);
      if (!gruppe.length) return;
      const ganze = gruppeAufloesen(gruppe);
      const ids = new Set(gruppe.map(({ id }) => id));
      commitProjekt({ ...project, clips: [...project.clips.filter(({ id }) => !ids.has(id)), ...ganze] });
      waehlen(ganze.map(({ id }) => id));
    },
  };
}
