import { clipMitId } from '../../lib/clip/finden.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { istMusikspur } from '../../lib/zeitachse/masse.ts';
import { istGesperrt } from '../../lib/zeitachse/sperre.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** What is selected. Clips and a transition are never selected together. */
export function auswahlAktionen({ lesen, setzen, melden, waehlen }: Schreibweg) {
  return {
    select: waehlen,

    selectTransition(id: string | null) {
      setzen({ selectedTransitionId: id, selectedClipIds: [] });
    },

    /** Selects every clip that isn't on a locked track. */
    selectAll() {
      const { clips, tracks } = lesen().project;
      const gesperrt = istGesperrt(tracks);
      waehlen(clips.filter((clip) => !gesperrt(clip)).map((clip) => clip.id));
    },

    /** Selects every clip that begins before the playhead or ends after it. Music that already plays goes on. */
    selectSeite(seite: 'links' | 'rechts') {
      const { project, playhead } = lesen();
      const musik = new Set(project.tracks.filter(istMusikspur).map(({ id }) => id));
      const rechts = (clip: Clip) =>
        musik.has(clip.trackId) ? clip.start >= playhead : clipEnde(clip) > playhead;
      const gewaehlte = project.clips.filter((clip) =>
        seite === 'links' ? clip.start < playhead : rechts(clip),
      );
      waehlen(gewaehlte.map((clip) => clip.id));
      melden(`${gewaehlte.length} Clip(s) ${seite} ausgewählt.`);
    },

    /** The selected clip when it is the only one. */
    selectedClip(): Clip | null {
      const { project, selectedClipIds } = lesen();
      const [id] = selectedClipIds;
      return (id && selectedClipIds.length === 1 && clipMitId(project.clips, id)) || null;
    },
  };
}
