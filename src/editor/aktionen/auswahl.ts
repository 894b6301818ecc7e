import { eingefasst } from '../../lib/clip/eingefasst.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipEnde } from '../../lib/tempo/dauer.ts';
import { musikspuren } from '../../lib/zeitachse/musikspuren.ts';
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
      const musik = musikspuren(project);
      // The playhead may stand a fraction of a frame beside the cut, at the edge of a subtitle.
      const halbesBild = 0.5 / project.settings.fps;
      const rechts = (clip: Clip) =>
        musik.has(clip.trackId) ? clip.start > playhead - halbesBild : clipEnde(clip) > playhead + halbesBild;
      const links = (clip: Clip) =>
        musik.has(clip.trackId) ? clipEnde(clip) < playhead + halbesBild : clip.start < playhead - halbesBild;
      const gewaehlte = project.clips.filter(seite === 'links' ? links : rechts);
      waehlen(gewaehlte.map((clip) => clip.id));
      melden(`${gewaehlte.length} Clip(s) ${seite} ausgewählt.`);
    },

    /** The selected clip when it is the only one, as who edits it sees it. */
    selectedClip(): Clip | null {
      const { project, selectedClipIds } = lesen();
      const [id] = selectedClipIds;
      const clip = id && selectedClipIds.length === 1 && clipMitId(project.clips, id);
      return clip ? eingefasst(clip) : null;
    },
  };
}
