import { begrenzt } from '../../lib/begrenzt.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { clipEnde, letztesEnde } from '../../lib/tempo/dauer.ts';
import { kleinsterZoom, ZOOM_MAX } from '../../lib/zeitachse/masse.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Pixels per second that the store takes at most; the panel's own controls stop at `ZOOM_MAX`. */
const GROESSTER_ZOOM = 600;

/** Where the user is in the open timeline, and how much of it he sees. */
export function zeitleistenAktionen({ lesen, setzen }: Schreibweg) {
  /** Length of the open timeline: the end of its last clip. */
  function duration(): number {
    return letztesEnde(lesen().project.clips);
  }

  return {
    duration,

    /** Clips of a track in the order in which they play. */
    clipsOfTrack(trackId: string): Clip[] {
      return lesen()
        .project.clips.filter((clip) => clip.trackId === trackId)
        .sort((a, b) => a.start - b.start);
    },

    setPlayhead(zeit: Sekunden<'film'>) {
      setzen({ playhead: Math.max(0, zeit) });
    },

    /** Jumps to the nearest clip edge before the playhead (`richtung` below 0) or after it. */
    gotoCut(richtung: number) {
      const { project, playhead } = lesen();
      const kanten = [0, ...project.clips.flatMap((clip) => [clip.start, clipEnde(clip)])];
      const ziel =
        richtung < 0
          ? kanten.reduce((nah, kante) => (kante < playhead - 0.01 ? Math.max(nah, kante) : nah), -Infinity)
          : kanten.reduce((nah, kante) => (kante > playhead + 0.01 ? Math.min(nah, kante) : nah), Infinity);
      if (Number.isFinite(ziel)) setzen({ playhead: ziel });
    },

    setZoom(zoom: number) {
      setzen({ zoom: begrenzt(zoom, kleinsterZoom(duration()), GROESSTER_ZOOM) });
    },

    /** Shows the whole timeline in `breite` pixels. */
    zoomToFit(breite: number) {
      const ende = duration();
      setzen({ zoom: begrenzt((breite - 40) / Math.max(1, ende), kleinsterZoom(ende), ZOOM_MAX) });
    },

    /** Scrolls the timeline; less than a pixel is no movement. */
    setScrollX(scrollX: number) {
      if (Math.abs(scrollX - lesen().scrollX) >= 1) setzen({ scrollX });
    },
  };
}
