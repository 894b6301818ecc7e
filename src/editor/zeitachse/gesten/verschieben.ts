/*
 * Moves one clip or the selected group along the film and between tracks. `verschiebeZug` turns
 * the pointer into a wished track and a snapped start; a `Fracht` then works out the landing
 * places and writes them, so single clips and groups share the same path. Places on existing
 * tracks are written during the drag, those that need a new track at the release. Distances are
 * measured from the clips as they were at the press, so repeated writes do not add up.
 */
import { clipMitId } from '../../../lib/clip/finden.ts';
import { clipsMitIds } from '../../../lib/clip/patchen.ts';
import type { Clip, Projekt } from '../../../lib/projekt/typen.ts';
import { clipDauer, letztesEnde } from '../../../lib/tempo/dauer.ts';
import { rastPunkte } from '../../../lib/zeitachse/einrasten.ts';
import { bahnBei, spurKuerzel } from '../../../lib/zeitachse/masse.ts';
import { belegungVon, spurFinden } from '../../../lib/zeitachse/platzierung.ts';
import { tonversatzText } from '../../../lib/zeitachse/tonversatz.ts';
import { zeitMinSek } from '../../../lib/zeitachse/zeittext.ts';
import { editorStore } from '../../store/store.ts';
import { ZIEHSCHWELLE } from '../../ziehen/zeiger.ts';
import type { Achse, Landeplatz } from '../achse.ts';
import { gesteAnzeigen, gesteVerbergen } from './anzeigen.ts';
import { ganzesRasten } from './rasten.ts';
import type { Druck, Zug } from './zug.ts';

/** What moves, one clip or a group. */
interface Fracht {
  /** Merge key of the writes. */
  schluessel: string;
  /** Where the clips would go, the one under the hand first. */
  ziele: (spurId: string, start: number) => [Landeplatz, ...Landeplatz[]];
  /**
   * Takes the start of the clip under the hand; a group derives its common shift from it.
   */
  schreiben: (spurId: string, start: number) => void;
}

/** Moves the clip under the hand with all of the selection, which it is a part of. */
export function verschiebeZug(achse: Achse, druck: Druck, clip: Clip): Zug {
  const { project, selectedClipIds, select, gesteStarten, gesteBeenden } = editorStore.getState();
  const gesperrt = new Set(project.tracks.filter(({ locked }) => locked).map(({ id }) => id));
  // `clipGreifen` has selected this clip and refused locked tracks before, so the group holds at
  // least one clip. An empty one would make `Math.min` below return Infinity.
  const gruppe = clipsMitIds(project, selectedClipIds).filter(({ trackId }) => !gesperrt.has(trackId));
  const art = project.tracks.find((spur) => spur.id === clip.trackId)?.kind ?? 'video';

  const anfang = achse.blick.ort(druck);
  const punkte = rastPunkte(project, { clips: new Set(gruppe.map(({ id }) => id)) });
  // Two clips are put together by either edge, and so are whole groups.
  const kanten = [
    0,
    clipDauer(clip),
    Math.min(...gruppe.map(({ start }) => start)) - clip.start,
    letztesEnde(gruppe) - clip.start,
  ];
  // Selected clips on locked tracks are already out, so one movable clip among them travels as a
  // single one.
  const fracht = gruppe.length > 1 ? gruppenfracht(clip, gruppe) : einzelfracht(clip, art);
  const vonEinerSpur = gruppe.every(({ trackId }) => trackId === clip.trackId);
  let spurId = clip.trackId;
  let bewegt = false;
  let seitlich = false;
  let geschrieben = false;
  /** A place that needs a new track. The track is made when the hand lets go, so that passing by leaves none. */
  let offen: (() => void) | null = null;

  function schreiben(tun: () => void) {
    // The gesture opens with the first write, so a click or a drag that returns before writing
    // starts none.
    if (!geschrieben) gesteStarten(fracht.schluessel);
    geschrieben = true;
    tun();
  }

  return {
    rollt: 'frei',
    bewegen(jetzt) {
      const ort = achse.blick.ort(jetzt);
      seitlich ||= Math.abs(jetzt.clientX - druck.clientX) > ZIEHSCHWELLE;
      bewegt ||= seitlich || Math.abs(jetzt.clientY - druck.clientY) > ZIEHSCHWELLE;
      // Until the hand has gone sideways the start stays exact, so a change of lane alone does not
      // shift the clip in time. Edges are tried relative to its start: a clip at 5 s, 2 s long, in
      // a group from 3 s to 9 s gives 0, 2, -2 and 4.
      const rastung = seitlich
        ? ganzesRasten(achse, Math.max(0, clip.start + ort.zeit - anfang.zeit), kanten, punkte)
        : { t: clip.start, hit: null };

      // Clips of several tracks keep them. Over the lane that is only proposed, a clip goes on wishing the one beside it.
      const unter = vonEinerSpur ? bahnBei(achse.bahnen, ort.y)?.spur : undefined;
      // A lane of another kind or a locked one sends the clip back to its own track. Where no lane
      // lies under the pointer, an open proposal keeps the last wish.
      if (unter || !offen) spurId = unter?.kind === art && !unter.locked ? unter.id : clip.trackId;
      // Nothing to do at the origin before the first write. After it, the way back must be written
      // too, since the store already holds the moved clips.
      if (!geschrieben && spurId === clip.trackId && rastung.t === clip.start) {
        offen = null;
        gesteVerbergen(achse);
        return;
      }

      const ziele = fracht.ziele(spurId, rastung.t);
      const hin = () => fracht.schreiben(spurId, rastung.t);
      // One new track among the places holds back the write for the whole group; until then the
      // clips stay where they were last written.
      offen = ziele.some(({ neu }) => neu) ? hin : null;
      if (!offen) schreiben(hin);
      gesteAnzeigen(achse, jetzt, `${zeitMinSek(ziele[0].start)} · ${ziele[0].name}`, {
        rastlinie: rastung.hit,
        ablageZiele: offen ? ziele : [],
      });
    },
    beenden(verworfen) {
      // Comes before `gesteBeenden`, so that making the track belongs to the same gesture.
      if (offen && !verworfen) schreiben(offen);
      gesteVerbergen(achse);
      gesteBeenden();
      if (!bewegt) select([clip.id]);
      else if (geschrieben && !verworfen) tonversatzMelden(project);
    },
  };
}

/** Names sound that no longer lies at its picture. */
function tonversatzMelden(vorher: Projekt): void {
  const { project, setStatus } = editorStore.getState();
  const text = tonversatzText(vorher, project);
  if (text) setStatus(text);
}

function einzelfracht(clip: Clip, art: Landeplatz['art']): Fracht {
  return {
    schluessel: `move:${clip.id}`,
    ziele(wunschSpur, start) {
      // Read anew for each move, because earlier writes of this drag have changed the project.
      const belegung = belegungVon(editorStore.getState().project, [clip.id]);
      const anfrage = { art, wunschSpur, eigeneSpur: clip.trackId, start, dauer: clipDauer(clip) };
      const film = clip.type === 'media';
      return [{ ...spurFinden(belegung, { ...anfrage, film }), art }];
    },
    schreiben: (spurId, start) => editorStore.getState().moveClip(clip.id, spurId, start, clip.trackId),
  };
}

function gruppenfracht(clip: Clip, gruppe: readonly Clip[]): Fracht {
  // The starts at the press. With the clip taken at 5 s, moves to 7 s and then 8 s pass shifts of
  // 2 and 3, not 2 and 1.
  const starts = Object.fromEntries(gruppe.map(({ id, start }) => [id, start]));
  const heimat = new Map(gruppe.map(({ id, trackId }) => [id, trackId]));
  const andereSpur = (spurId: string) => (spurId === clip.trackId ? undefined : spurId);
  return {
    schluessel: `moveMehrere:${Object.keys(starts).join(',')}`,
    ziele(spurId, start) {
      const { project, moveClipsPlanen } = editorStore.getState();
      // The plan is compared with the current tracks below, so new ones can be shown before
      // anything is written.
      const danach = moveClipsPlanen(starts, start - clip.start, andereSpur(spurId));
      const ziel = (einer: Clip): Landeplatz => {
        const spur = danach.tracks.find(({ id }) => id === einer.trackId)!;
        const neu = !project.tracks.some(({ id }) => id === spur.id);
        // A new track outranks the other reasons; the rest depends on whether the clip lies on the
        // track it had at the press.
        const grund = neu ? 'neu' : spur.id === heimat.get(einer.id) ? 'wunsch' : 'ausgewichen';
        const { id: spurId, kind: art } = spur;
        return {
          spurId,
          name: spurKuerzel(spur),
          art,
          neu,
          grund,
          start: einer.start,
          dauer: clipDauer(einer),
        };
      };
      const inDerHand = clipMitId(danach.clips, clip.id) ?? clip;
      // Nobody looks at the places of the others while all of them fit.
      const andere = danach.tracks.length > project.tracks.length ? danach.clips : [];
      // The clip under the hand must be first, as the label beside the pointer is taken from it.
      // The others follow only when the plan adds tracks, limited to members of the group.
      return [
        ziel(inDerHand),
        ...andere.filter((einer) => einer !== inDerHand && heimat.has(einer.id)).map(ziel),
      ];
    },
    schreiben: (spurId, start) =>
      editorStore.getState().moveClips(starts, start - clip.start, andereSpur(spurId)),
  };
}
