import { type Clipkante, kantenzeit, mitQuellbereich } from '../clip/trimmen.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { dateiversatz, gleichesTempo, quelleZuClipZeit } from '../tempo/zeiten.ts';
import type { Begleitung } from './begleitung.ts';
import type { Ersatz, Filmwechsel } from './filmwechsel.ts';
import { musikspuren } from './musikspuren.ts';
import { BERUEHRUNG } from './platzierung.ts';

/** Seconds by which two pieces of a recording may miss each other and still be one that was only cut. */
const NAHT = 0.02;

/** Seconds for which somebody is heard at most before he is seen, or goes on behind the next picture. */
const LAENGSTER_VERSATZ = 5;

/** Whether one piece of a recording plays what another one would, if nobody had cut between them. */
export function setztFort(a: Clip, b: Clip): boolean {
  if (a.assetId !== b.assetId) return false;
  const ganz = mitQuellbereich(a, { in: Math.min(a.in, b.in), out: Math.max(a.out, b.out) });
  const ungeschnitten = { ...ganz, start: a.start - quelleZuClipZeit(ganz, a.in) };
  return gleichesTempo(ungeschnitten, b) && dateiversatz(ungeschnitten, b) < NAHT;
}

/** Tells of a recording whether it may belong to one of some clips: it was made with that, or nobody knows yet. */
export function zugehoerig({ assets }: Projekt, clips: readonly Clip[]): (clip: Clip) => boolean {
  const aufnahme = ({ assetId }: Clip) => assets[assetId ?? '']?.aufnahme;
  const ihre = new Set(clips.map(aufnahme));
  return (clip) => ihre.has(undefined) || ihre.has(aufnahme(clip));
}

/** The edge that was pulled, when nothing else was done to the film. */
function gezogeneKante(
  { clips }: Projekt,
  ersatz: Ersatz,
  { luecken: [luecke, ...weitere], zuwachs }: Filmwechsel,
): { clip: Clip; kante: Clipkante } | undefined {
  if (zuwachs) return zuwachs;
  const clip = clips.find(({ id }) => ersatz.get(id)?.[0]?.id === id);
  if (!clip || !luecke || weitere.length || ersatz.size > 1) return;
  if (Math.abs(luecke.start - clip.start) < BERUEHRUNG) return { clip, kante: 'left' };
  if (Math.abs(luecke.ende - clipEnde(clip)) < BERUEHRUNG) return { clip, kante: 'right' };
}

/**
 * By how many seconds a track was cut later than the film at the edge that is pulled. Who speaks is often heard before he is
 * seen: each track then gets longer or shorter at its own cut, and he still is.
 */
export function schnittversaetze(
  projekt: Projekt,
  ersatz: Ersatz,
  wechsel: Filmwechsel,
  begleitung: (clip: Clip) => Begleitung,
): ReadonlyMap<string, number> {
  const versaetze = new Map<string, number>();
  const gezogen = gezogeneKante(projekt, ersatz, wechsel);
  if (!gezogen) return versaetze;
  const { trackId } = gezogen.clip;
  const zeit = kantenzeit(gezogen.clip, gezogen.kante);
  const reihe = (spurId: string) =>
    projekt.clips
      .filter((clip) => clip.trackId === spurId && clip.type === 'media')
      .sort((a, b) => a.start - b.start);
  const kanten = reihe(trackId).flatMap((clip) => [clip.start, clipEnde(clip)]);
  const beide = reihe(trackId).filter((clip) =>
    [clip.start, clipEnde(clip)].some((kante) => Math.abs(kante - zeit) < BERUEHRUNG),
  );
  // Where nothing goes on nothing was cut.
  if (beide.length < 2) return versaetze;
  const gehoertDazu = zugehoerig(projekt, beide);
  const musik = musikspuren(projekt);
  /** Whether a cut belongs to this one, and not to another one of the film. */
  const gehoertHierher = (schnitt: number) => {
    const abstand = Math.abs(schnitt - zeit);
    return (
      abstand < LAENGSTER_VERSATZ && kanten.every((kante) => Math.abs(schnitt - kante) > abstand - BERUEHRUNG)
    );
  };
  for (const spur of projekt.tracks) {
    if (spur.id === trackId || spur.locked || musik.has(spur.id)) continue;
    const schnitte = reihe(spur.id).flatMap((b, i, alle) => {
      const a = alle[i - 1];
      const beruehrt = a && Math.abs(clipEnde(a) - b.start) < BERUEHRUNG;
      return beruehrt &&
        gehoertHierher(b.start) &&
        !setztFort(a, b) &&
        [a, b].every((clip) => gehoertDazu(clip) && begleitung(clip) === 'geschnitten')
        ? [b.start - zeit]
        : [];
    });
    const [naechster = 0] = schnitte.sort((a, b) => Math.abs(a) - Math.abs(b));
    if (Math.abs(naechster) > BERUEHRUNG) versaetze.set(spur.id, naechster);
  }
  return versaetze;
}
