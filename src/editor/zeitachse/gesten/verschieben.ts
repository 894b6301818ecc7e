import { gruppeVerschieben } from '../../../lib/clip/gruppe.ts';
import type { Clip } from '../../../lib/projekt/typen.ts';
import { clipDauer } from '../../../lib/zeitachse/dauer.ts';
import { rastPunkte } from '../../../lib/zeitachse/einrasten.ts';
import { bahnBei } from '../../../lib/zeitachse/masse.ts';
import { belegungVon, spurFinden } from '../../../lib/zeitachse/platzierung.ts';
import { zeitMinSek } from '../../../lib/zeitachse/zeittext.ts';
import { editorStore } from '../../store/store.ts';
import type { Ablageziel, Achse } from '../achse.ts';
import { gesteAnzeigen, gesteVerbergen } from './anzeigen.ts';
import { rasten } from './rasten.ts';
import { type Druck, ZIEHSCHWELLE, type Zug } from './zug.ts';

/** What moves, and how far it may be dropped where the pointer is now. */
interface Fracht {
  /** Merge key of the writes. */
  schluessel: string;
  /** Where the clip under the hand would go. */
  ziel: (spurId: string, start: number) => Ablageziel;
  schreiben: (spurId: string, start: number) => void;
}

/** Moves the clip under the hand, and with it the selection that it belongs to. */
export function verschiebeZug(achse: Achse, druck: Druck, clip: Clip): Zug {
  const { project, selectedClipIds, select, gesteStarten, gesteBeenden } = editorStore.getState();
  const gewaehlt = selectedClipIds.includes(clip.id);
  if (!gewaehlt) select([clip.id]);
  const gruppe = gewaehlt ? selectedClipIds : [clip.id];
  const art = project.tracks.find((spur) => spur.id === clip.trackId)?.kind ?? 'video';

  const anfang = achse.blick.ort(druck);
  const punkte = rastPunkte(project, { clips: new Set(gruppe) });
  const fracht = gruppe.length > 1 ? gruppenfracht(clip, gruppe) : einzelfracht(clip, art);
  let seitlich = false;
  let geschrieben = false;
  /** A place that needs a new track. The track is made when the hand lets go, so that passing by leaves none. */
  let offen: (() => void) | null = null;

  function schreiben(tun: () => void) {
    if (!geschrieben) gesteStarten(fracht.schluessel);
    geschrieben = true;
    tun();
  }

  return {
    bewegen(jetzt) {
      const ort = achse.blick.ort(jetzt);
      seitlich ||= Math.abs(jetzt.clientX - druck.clientX) > ZIEHSCHWELLE;
      const rastung = seitlich
        ? rasten(achse, Math.max(0, clip.start + ort.zeit - anfang.zeit), punkte)
        : { t: clip.start, hit: null };

      // A group keeps its tracks.
      const unter = gruppe.length === 1 ? bahnBei(achse.bahnen, ort.y)?.spur : undefined;
      const spurId = unter?.kind === art && !unter.locked ? unter.id : clip.trackId;
      if (!geschrieben && spurId === clip.trackId && rastung.t === clip.start) {
        offen = null;
        gesteVerbergen(achse);
        return;
      }

      const ziel = fracht.ziel(spurId, rastung.t);
      const hin = () => fracht.schreiben(spurId, rastung.t);
      offen = ziel.neu ? hin : null;
      if (!offen) schreiben(hin);
      gesteAnzeigen(achse, jetzt, `${zeitMinSek(ziel.start)} · ${ziel.name}`, {
        rastlinie: rastung.hit,
        ablageZiel: offen && ziel,
      });
    },
    beenden() {
      if (offen) schreiben(offen);
      gesteVerbergen(achse);
      gesteBeenden();
      if (!geschrieben) select([clip.id]);
    },
  };
}

function einzelfracht(clip: Clip, art: Ablageziel['art']): Fracht {
  return {
    schluessel: `move:${clip.id}`,
    ziel(wunschSpur, start) {
      const belegung = belegungVon(editorStore.getState().project, [clip.id]);
      return { ...spurFinden(belegung, { art, wunschSpur, start, dauer: clipDauer(clip) }), art };
    },
    schreiben: (spurId, start) => editorStore.getState().moveClip(clip.id, spurId, start),
  };
}

function gruppenfracht(clip: Clip, ids: readonly string[]): Fracht {
  const { clips } = editorStore.getState().project;
  const gruppe = clips.filter((einer) => ids.includes(einer.id));
  const starts = Object.fromEntries(gruppe.map(({ id, start }) => [id, start]));
  const plaetze = new Map(gruppe.map(({ id, start, trackId }) => [id, { start, trackId }]));
  return {
    schluessel: `moveMehrere:${Object.keys(starts).join(',')}`,
    ziel(_, start) {
      const { project } = editorStore.getState();
      const danach = gruppeVerschieben(project, plaetze, start - clip.start);
      const neuer = danach.clips.find((einer) => einer.id === clip.id) ?? clip;
      const neueSpur = danach.tracks[project.tracks.length];
      const spur = neueSpur ?? danach.tracks.find((eine) => eine.id === neuer.trackId);
      return {
        spurId: spur?.id ?? neuer.trackId,
        name: spur?.name ?? '',
        art: spur?.kind ?? 'video',
        neu: neueSpur !== undefined,
        grund: neueSpur ? 'neu' : 'wunsch',
        start: neuer.start,
        dauer: clipDauer(clip),
      };
    },
    schreiben: (_, start) => editorStore.getState().moveClips(starts, start - clip.start),
  };
}
