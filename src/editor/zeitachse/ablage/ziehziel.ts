import type { DragEvent } from 'react';
import { nahtSuchen } from '../../../lib/uebergaenge/naht.ts';
import { rastPunkte } from '../../../lib/zeitachse/einrasten.ts';
import { bahnBei } from '../../../lib/zeitachse/masse.ts';
import { spurNeu } from '../../../lib/zeitachse/platzierung.ts';
import { bringtDateien, dateipfade } from '../../medien/dateipfade.ts';
import { editorStore } from '../../store/store.ts';
import { dragPayloadLeeren, dragPayloadLesen } from '../../ziehen/halter.ts';
import { ziehdatenLesen } from '../../ziehen/ziehdaten.ts';
import { type Achse, clipUnter } from '../achse.ts';
import { ganzesRasten } from '../gesten/rasten.ts';
import { ablegen } from './ablegen.ts';
import { ablageDauer, ablageVorschau, istTon } from './vorschau.ts';

/** Takes files that were dropped on a track, at a time; `genau` there if the user has seen that they would. */
export type DateienAblegen = (
  pfade: string[] | Promise<string[]>,
  spurId: string,
  zeit: number,
  genau?: boolean,
) => void;

/** Height of the lowest lane's edge that counts as the room under it: where all are full, there is no other. */
const UNTERKANTE = 10;

const NICHTS = { ablageSpur: null, ablageZiele: [], nahtZiel: null };

/** The handlers that make the lanes a target for dragged tiles and files. */
export function ziehziel(achse: Achse, onDateien?: DateienAblegen) {
  const { blick, anzeige } = achse;

  function ortVon(ereignis: DragEvent) {
    if (!(ereignis.target as Element).closest('[data-bahnen]')) return null;
    const { y, zeit } = blick.ort(ereignis);
    // The lane that a drop would create is itself none, but the hand goes there gladly.
    const { ablageSpur, ablageZiele } = anzeige.getState();
    const bisher = ablageZiele[0]?.neu ? achse.bahnen.find(({ spur }) => spur.id === ablageSpur) : undefined;
    const { project } = editorStore.getState();
    const payload = bringtDateien(ereignis) ? null : dragPayloadLesen();
    // Sound that falls under the last track, or on its lower edge, gets one of its own.
    const letzte = achse.bahnen.at(-1);
    const unterAllen = letzte !== undefined && y > letzte.oben + letzte.hoehe - UNTERKANTE;
    const neueSpur =
      unterAllen && payload && istTon(project, payload) ? spurNeu(project.tracks, 'audio') : null;
    const ziel = neueSpur ?? (bahnBei(achse.bahnen, y) ?? bisher)?.spur;
    if (!ziel) return null;
    // Two clips are put together by either edge.
    const kanten = [0, payload ? ablageDauer(project, payload, ziel) : 0];
    const gerastet = ganzesRasten(achse, Math.max(0, zeit), kanten, rastPunkte(project)).t;
    return { spur: ziel, unterAllen: neueSpur !== null, zeit, gerastet, payload };
  }

  function zeigen(ereignis: DragEvent) {
    const ort = ortVon(ereignis);
    if (!ort) {
      anzeige.setState(NICHTS);
      return;
    }
    ereignis.preventDefault();
    ereignis.dataTransfer.dropEffect = 'copy';
    const { project } = editorStore.getState();
    const { payload } = ort;
    const tracks = ort.unterAllen ? [ort.spur] : project.tracks;
    const platz = payload && ablageVorschau({ ...project, tracks }, payload, ort.spur, ort.gerastet);
    const ziel = platz && { ...platz, neu: platz.neu || ort.unterAllen };
    const spurClips = project.clips.filter((clip) => clip.trackId === ort.spur.id);
    anzeige.setState({
      ablageSpur: ort.spur.id,
      ablageZiele: ziel ? [ziel] : [],
      nahtZiel: payload && ort.spur.kind === 'video' ? nahtSuchen(spurClips, ort.zeit, blick.zoom()) : null,
    });
  }

  return {
    onDragEnter: zeigen,
    onDragOver: zeigen,

    onDragLeave(ereignis: DragEvent) {
      if (
        !(ereignis.relatedTarget instanceof Node && ereignis.currentTarget.contains(ereignis.relatedTarget))
      )
        anzeige.setState(NICHTS);
    },

    onDrop(ereignis: DragEvent) {
      const ort = ortVon(ereignis);
      const { nahtZiel: naht } = anzeige.getState();
      anzeige.setState(NICHTS);
      dragPayloadLeeren();
      if (!ort) return;
      ereignis.preventDefault();

      const payload = ziehdatenLesen(ereignis.dataTransfer);
      const clipId = clipUnter(achse, ereignis)?.id ?? null;
      if (payload?.kind === 'datei') {
        if (ort.unterAllen) editorStore.getState().addTrack('audio', ort.spur);
        onDateien?.([payload.pfad], ort.spur.id, ort.gerastet, true);
      } else if (payload) ablegen(payload, { spur: ort.spur, zeit: ort.gerastet, clipId, naht });
      else if (bringtDateien(ereignis))
        onDateien?.(dateipfade(ereignis.dataTransfer), ort.spur.id, ort.gerastet);
    },
  };
}
