import { felderSetzen } from '../../lib/projekt/felder.ts';
import { neueId } from '../../lib/projekt/id.ts';
import type { Spur, Spurart } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { textStilNormal } from '../../lib/text/stil.ts';
import { ausweichweg } from '../../lib/untertitel/hoehe.ts';
import { spurNeu } from '../../lib/zeitachse/platzierung.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Tracks and markers of the open timeline. */
export function spurAktionen({ commit, melden }: Schreibweg) {
  /** No frame has two. */
  const markerSetzen = (zeiten: readonly Sekunden<'film'>[]) =>
    commit((projekt) => {
      const bild = (zeit: number) => Math.round(zeit * projekt.settings.fps);
      const belegt = new Set(projekt.markers.map(({ time }) => bild(time)));
      for (const time of zeiten) {
        if (belegt.has(bild(time))) continue;
        belegt.add(bild(time));
        projekt.markers.push({ id: neueId('m'), time, label: 'Marker', color: '#f0a02c' });
      }
    });

  return {
    /** Adds a track above all others of its kind. */
    addTrack(art: Spurart, neue?: Spur) {
      commit((projekt) => {
        projekt.tracks.push(neue ?? spurNeu(projekt.tracks, art));
      });
    },

    /** Changes a track. Subtitles that it shows again make way to those that are in sight. */
    patchTrack(id: string, felder: Partial<Spur>) {
      let weg = 0;
      commit((projekt) => {
        const spur = projekt.tracks.find((eine) => eine.id === id);
        if (!spur) return;
        const verborgen = spur.hidden;
        felderSetzen(spur, felder);
        weg = verborgen && !spur.hidden && !spur.locked ? ausweichweg(projekt, id) : 0;
        if (!weg) return;
        for (const { trackId, istUntertitel, text } of projekt.clips)
          if (trackId === id && istUntertitel && text) text.y = textStilNormal(text).y + weg;
      });
      if (weg) melden('Diese Untertitel stehen jetzt über denen, die schon zu sehen waren.');
    },

    /** Removes a track with all its clips. */
    removeTrack(id: string) {
      commit((projekt) => {
        const weg = new Set(projekt.clips.filter((clip) => clip.trackId === id).map((clip) => clip.id));
        projekt.tracks = projekt.tracks.filter((spur) => spur.id !== id);
        projekt.clips = projekt.clips.filter((clip) => !weg.has(clip.id));
        projekt.transitions = projekt.transitions.filter((u) => !weg.has(u.aClipId) && !weg.has(u.bClipId));
      });
    },

    addMarker: (zeit: Sekunden<'film'>) => markerSetzen([zeit]),

    /** Sets a marker at each of these times, in one step. */
    addMarkers: markerSetzen,

    removeMarker(id: string) {
      commit((projekt) => {
        projekt.markers = projekt.markers.filter((marker) => marker.id !== id);
      });
    },
  };
}
