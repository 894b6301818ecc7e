import { clipsErsetzen } from '../clip/patchen.ts';
import { type Clipkante, kantenzeit, trimmen } from '../clip/trimmen.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { begleitungSuche } from './begleitung.ts';
import { bilderWeiter } from './bildraster.ts';
import { filmzeiten } from './filmzeit.ts';
import { freiraum } from './freiraum.ts';
import { markerDanach } from './marker.ts';
import { istMusikspur } from './masse.ts';
import { anKante, trifft, verlaengert } from './mitgehen.ts';
import { ersetzen, type Nachgerueckt } from './nachruecken.ts';
import { BERUEHRUNG } from './platzierung.ts';
import { setztFort, zugehoerig } from './schnittversatz.ts';

/** What an edge that was pulled makes of the film. */
export interface Kantenzug {
  projekt: Projekt;
  /** What became of the rest of the film, where that made room. */
  nachgerueckt?: Nachgerueckt;
  /** What holds the edge, though its file goes on: the next clip, or the film beside it, which goes on with another moment. */
  anstoss?: 'clip' | 'film';
}

/** Seconds by which the hand may want more than it gets without being told. */
const UNMERKLICH = 0.001;

/** Whether a clip is the film at one of its edges, and not something over it or beside it. */
export function istFilmAnKante(projekt: Projekt, clip: Clip, kante: Clipkante): boolean {
  const zeit = kantenzeit(clip, kante);
  const zeiten = filmzeiten(projekt, new Set([clip])).get(clip) ?? [];
  return zeiten.some(({ start, ende }) => Math.abs((kante === 'left' ? start : ende) - zeit) < BERUEHRUNG);
}

/**
 * Whether the gap beside a clip belongs to another moment of the film: no recording that plays beside the clip goes on there
 * as it would, but another one does.
 */
function springtDaneben(projekt: Projekt, clip: Clip, kante: Clipkante): boolean {
  const zeit = kantenzeit(clip, kante);
  const { von, bis } = freiraum(projekt.clips, clip);
  const luecke = kante === 'left' ? { start: von, ende: zeit } : { start: zeit, ende: bis };
  const begleitung = begleitungSuche(projekt, [clip]);
  const gehoertDazu = zugehoerig(projekt, [clip]);
  const aufnahmen = (gilt: (einer: Clip) => boolean) =>
    projekt.clips.filter(
      (einer) =>
        einer.type === 'media' &&
        einer.trackId !== clip.trackId &&
        gilt(einer) &&
        gehoertDazu(einer) &&
        begleitung(einer) === 'geschnitten',
    );
  const dort = aufnahmen((einer) => trifft([luecke], einer));
  if (!dort.length) return false;
  const daneben = aufnahmen((einer) => anKante({ clip, kante }, einer));
  return !dort.some((einer) =>
    daneben.some((davor) => davor === einer || (davor.trackId === einer.trackId && setztFort(davor, einer))),
  );
}

/** Seconds that the clips behind another one on its track leave to it, when they close ranks up to the first that has to stay. */
function schiebeweg(reihe: readonly Clip[], ab: number, bleibt: (clip: Clip) => boolean): number {
  const halt = reihe.findIndex(bleibt);
  if (halt < 0) return Number.POSITIVE_INFINITY;
  const dauer = reihe.slice(0, halt).reduce((summe, clip) => summe + clipDauer(clip), 0);
  return reihe[halt]!.start - ab - dauer;
}

/**
 * Makes room on the clip's own track: songs are in time with each other only, and so are pictures that lie over a film. What
 * belongs to the film beside it stays.
 */
function reiheSchieben(projekt: Projekt, clip: Clip, kante: Clipkante, sekunden: number): Kantenzug {
  const { tracks, clips, assets } = projekt;
  const musik = istMusikspur(tracks.find(({ id }) => id === clip.trackId)!);
  const begleitung = begleitungSuche(projekt, [clip]);
  const bleibt = (einer: Clip) => einer.type !== 'media' || (!musik && begleitung(einer) === 'geschnitten');
  const ende = clipEnde(clip);
  const reihe = clips
    .filter((einer) => einer !== clip && einer.trackId === clip.trackId && einer.start >= ende - BERUEHRUNG)
    .sort((a, b) => a.start - b.start);
  const platz = bleibt(clip) ? 0 : schiebeweg(reihe, ende, bleibt);
  const weite = Math.max(0, Math.min(sekunden, platz));
  const neu = { ...verlaengert(clip, assets[clip.assetId ?? ''], kante, weite) };
  if (kante === 'left') neu.start = clip.start;
  let frei = clipEnde(neu);
  const verschobene = reihe.map((einer) => {
    const start = Math.max(einer.start, frei);
    frei = start + clipDauer(einer);
    return start > einer.start ? { ...einer, start } : einer;
  });
  const starts = new Map(verschobene.map(({ id, start }) => [id, start]));
  const markers = markerDanach(
    projekt,
    (zeit) => zeit,
    ({ id, start }) => (starts.get(id) ?? start) - start,
  );
  return {
    projekt: { ...clipsErsetzen(projekt, [neu, ...verschobene]), markers },
    ...(weite < sekunden - UNMERKLICH && { anstoss: 'clip' }),
  };
}

/**
 * Moves an edge of a clip by seconds on the timeline, outwards at most to the next clip. With `aufruecken` that one and the
 * whole film behind it make room, also where the clip has a gap beside it in which it would be out of step.
 */
export function kanteZiehen(
  projekt: Projekt,
  clip: Clip,
  kante: Clipkante,
  sekunden: number,
  aufruecken: boolean,
): Kantenzug {
  const medium = projekt.assets[clip.assetId ?? ''];
  const richtung = kante === 'left' ? -1 : 1;
  const hinaus = sekunden * richtung;
  const { von, bis } = freiraum(projekt.clips, clip);
  const luecke = Math.abs((kante === 'left' ? von : bis) - kantenzeit(clip, kante));
  const springt = aufruecken && hinaus > 0 && luecke > BERUEHRUNG && springtDaneben(projekt, clip, kante);
  const offen = springt ? 0 : luecke;
  const naeher = trimmen(clip, medium, kante, richtung * Math.min(hinaus, offen));
  const danach = clipsErsetzen(projekt, [naeher]);

  const rest = hinaus - offen;
  const ganzer = rest > UNMERKLICH ? verlaengert(naeher, medium, kante, rest) : naeher;
  const gewinn = clipDauer(ganzer) - clipDauer(naeher);
  if (gewinn < UNMERKLICH) return { projekt: danach };
  if (!aufruecken) return { projekt: danach, ...((kante === 'right' || von > 0) && { anstoss: 'clip' }) };
  if (!istFilmAnKante(danach, naeher, kante)) {
    const gereiht = reiheSchieben(danach, naeher, kante, rest);
    return springt && gereiht.anstoss ? { ...gereiht, anstoss: 'film' } : gereiht;
  }

  // Where its file ends the rest of the film still begins with a frame.
  const weite = gewinn < rest - UNMERKLICH ? bilderWeiter(gewinn, 0, projekt.settings.fps) : rest;
  const laenger = verlaengert(naeher, medium, kante, weite);
  const stueck = kante === 'left' ? { ...laenger, start: laenger.start - weite } : laenger;
  const nachgerueckt = ersetzen(danach, new Map([[clip.id, [stueck]]]), true);
  return { projekt: nachgerueckt.projekt, nachgerueckt };
}
