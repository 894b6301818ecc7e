import { eingefasst } from '../../lib/clip/eingefasst.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { clipsDerSeite } from '../../lib/zeitachse/seitenwahl.ts';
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

    /** Selects what lies before the playhead or behind it. */
    selectSeite(seite: 'links' | 'rechts') {
      const { project, playhead } = lesen();
      const gewaehlte = clipsDerSeite(project, playhead, seite);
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
