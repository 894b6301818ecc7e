import { clipsErsetzen } from '../clip/patchen.ts';
import { type Clipkante, kantenzeit, trimmen } from '../clip/trimmen.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { begleitungSuche } from './begleitung.ts';
import { bilderWeiter } from './bildraster.ts';
import { filmzeiten } from './filmzeit.ts';
import { freiraum } from './freiraum.ts';
import { markerDanach } from './marker.ts';
import { verlaengert } from './mitgehen.ts';
import { musikspuren } from './musikspuren.ts';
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

/** Seconds for which two recordings must run beside each other before one leads up to the other, and isn't only cut a frame off. */
const UEBERLEITUNG = 0.1;

/** Whether a clip is the film at one of its edges, and not something over it or beside it. */
export function istFilmAnKante(projekt: Projekt, clip: Clip, kante: Clipkante): boolean {
  const zeit = kantenzeit(clip, kante);
  const zeiten = filmzeiten(projekt, new Set([clip])).get(clip) ?? [];
  return zeiten.some(({ start, ende }) => Math.abs((kante === 'left' ? start : ende) - zeit) < BERUEHRUNG);
}

/**
 * Seconds that a clip could go on beyond its edge until it would play another moment than the recordings there: up to where
 * one of them was cut, or one begins that nobody leads up to.
 */
function imTaktBis(projekt: Projekt, clip: Clip, kante: Clipkante): number {
  const begleitung = begleitungSuche(projekt, [clip]);
  // Who is in time with nobody can go anywhere.
  if (begleitung(clip) !== 'geschnitten') return Number.POSITIVE_INFINITY;
  const gehoertDazu = zugehoerig(projekt, [clip]);
  /** A clip as it is met on the way from the edge outwards. */
  const unterwegs = (einer: Clip) =>
    kante === 'right'
      ? { einer, ab: einer.start, bis: clipEnde(einer) }
      : { einer, ab: -clipEnde(einer), bis: -einer.start };
  const rand = unterwegs(clip).bis;
  const aufnahmen = projekt.clips
    .filter(({ type, trackId }) => type === 'media' && trackId !== clip.trackId)
    .map(unterwegs)
    .filter(
      ({ einer, bis }) =>
        bis > rand - BERUEHRUNG && gehoertDazu(einer) && begleitung(einer) === 'geschnitten',
    )
    .sort((a, b) => a.ab - b.ab);
  const letzte = new Map<string, Clip>();
  let gedeckt = rand;
  for (const { einer, ab, bis } of aufnahmen) {
    const davor = letzte.get(einer.trackId);
    const gehtWeiter = davor ? setztFort(davor, einer) : ab < gedeckt - UEBERLEITUNG;
    if (!gehtWeiter) return Math.max(0, ab - rand);
    letzte.set(einer.trackId, einer);
    gedeckt = Math.max(gedeckt, bis);
  }
  return Number.POSITIVE_INFINITY;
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
  const { clips, assets } = projekt;
  const musik = musikspuren(projekt).has(clip.trackId);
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
  const imTakt = aufruecken && hinaus > 0 && luecke > BERUEHRUNG ? imTaktBis(projekt, clip, kante) : luecke;
  const offen = Math.min(luecke, imTakt);
  const naeher = trimmen(clip, medium, kante, richtung * Math.min(hinaus, offen));
  const danach = clipsErsetzen(projekt, [naeher]);

  const rest = hinaus - offen;
  const ganzer = rest > UNMERKLICH ? verlaengert(naeher, medium, kante, rest) : naeher;
  const gewinn = clipDauer(ganzer) - clipDauer(naeher);
  if (gewinn < UNMERKLICH) return { projekt: danach };
  if (!aufruecken) return { projekt: danach, ...((kante === 'right' || von > 0) && { anstoss: 'clip' }) };
  if (!istFilmAnKante(danach, naeher, kante)) {
    const gereiht = reiheSchieben(danach, naeher, kante, rest);
    return imTakt < luecke && gereiht.anstoss ? { ...gereiht, anstoss: 'film' } : gereiht;
  }

  // Where its file ends the rest of the film still begins with a frame.
  const weite = gewinn < rest - UNMERKLICH ? bilderWeiter(gewinn, 0, projekt.settings.fps) : rest;
  const laenger = verlaengert(naeher, medium, kante, weite);
  const stueck = kante === 'left' ? { ...laenger, start: laenger.start - weite } : laenger;
  const nachgerueckt = ersetzen(danach, new Map([[clip.id, [stueck]]]), true);
  return { projekt: nachgerueckt.projekt, nachgerueckt };
}
