import { type Clipkante, kantenzeit, mitQuellbereich } from '../clip/trimmen.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { dateiversatz, gleichesTempo, quelleZuClipZeit } from '../tempo/zeiten.ts';
import type { Begleitung } from './begleitung.ts';
import { bezugSuche } from './bezug.ts';
import type { Ersatz, Filmwechsel } from './filmwechsel.ts';
import { musikspuren } from './musikspuren.ts';
import { BERUEHRUNG } from './platzierung.ts';

/** Seconds by which two pieces of a recording may miss each other and still be one that was only cut. */
const NAHT = 0.02;

/** Seconds for which somebody is heard at most before he is seen, or goes on behind the next picture. */
export const LAENGSTER_VERSATZ = 5;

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

interface Filmkante {
  clip: Clip;
  kante: Clipkante;
}

/** The edge that was pulled, when nothing else was done to the film. */
function gezogeneKante(
  { clips }: Projekt,
  ersatz: Ersatz,
  { luecken: [luecke, ...weitere], zuwachs }: Filmwechsel,
): Filmkante | undefined {
  if (zuwachs) return zuwachs;
  const clip = clips.find(({ id }) => ersatz.get(id)?.[0]?.id === id);
  if (!clip || !luecke || weitere.length || ersatz.size > 1) return;
  if (Math.abs(luecke.start - clip.start) < BERUEHRUNG) return { clip, kante: 'left' };
  if (Math.abs(luecke.ende - clipEnde(clip)) < BERUEHRUNG) return { clip, kante: 'right' };
}

/** Both edges of what was deleted in one piece, when nothing else was done to the film. */
function geloeschteKanten(
  { tracks, clips }: Projekt,
  ersatz: Ersatz,
  { luecken: [luecke, ...weitere] }: Filmwechsel,
): [Filmkante, Filmkante] | undefined {
  if (!luecke || weitere.length || Array.from(ersatz.values()).some((stuecke) => stuecke.length)) return;
  for (const { id } of tracks) {
    const geloeschte = clips.filter((clip) => clip.trackId === id && ersatz.has(clip.id));
    const erster = geloeschte.find(({ start }) => Math.abs(luecke.start - start) < BERUEHRUNG);
    const letzter = geloeschte.find((clip) => Math.abs(luecke.ende - clipEnde(clip)) < BERUEHRUNG);
    if (erster && letzter)
      return [
        { clip: erster, kante: 'left' },
        { clip: letzter, kante: 'right' },
      ];
  }
}

/**
 * By how many seconds a track was cut later than the film at the edge that is pulled, or where something was deleted. Who
 * speaks is often heard before he is seen: each track then gets longer or shorter at its own cut, and he still is.
 */
export function schnittversaetze(
  projekt: Projekt,
  ersatz: Ersatz,
  wechsel: Filmwechsel,
  begleitung: (clip: Clip) => Begleitung,
): ReadonlyMap<string, number> {
  const gezogen = gezogeneKante(projekt, ersatz, wechsel);
  if (gezogen) return versaetzeAn(projekt, gezogen, begleitung);
  const geloescht = geloeschteKanten(projekt, ersatz, wechsel);
  // Pictures that nobody has heard together may be cut beside each other by chance.
  if (!geloescht?.every(({ clip }) => projekt.assets[clip.assetId ?? '']?.aufnahme)) return new Map();
  const [vorn, hinten] = geloescht.map((kante) => versaetzeAn(projekt, kante, begleitung));
  // Where the next one would meet the one before he keeps his first words.
  return new Map(Array.from(vorn!, ([id, versatz]) => [id, Math.min(versatz, hinten!.get(id) ?? 0)]));
}

/** By how many seconds each track was cut later than the film at one of its edges. */
function versaetzeAn(
  projekt: Projekt,
  filmkante: Filmkante,
  begleitung: (clip: Clip) => Begleitung,
): ReadonlyMap<string, number> {
  const versaetze = new Map<string, number>();
  const { clip: gezogener, kante } = filmkante;
  const { trackId } = gezogener;
  const zeit = kantenzeit(gezogener, kante);
  const reihe = (spurId: string) =>
    projekt.clips
      .filter((clip) => clip.trackId === spurId && clip.type === 'media')
      .sort((a, b) => a.start - b.start);
  const kanten = reihe(trackId).flatMap((clip) => [clip.start, clipEnde(clip)]);
  const beide = reihe(trackId).filter((clip) =>
    [clip.start, clipEnde(clip)].some((kante) => Math.abs(kante - zeit) < BERUEHRUNG),
  );
  const [davor, danach] = beide;
  // Where nothing goes on nothing was cut.
  if (!davor || !danach) return versaetze;
  const gehoertDazu = zugehoerig(projekt, beide);
  const musik = musikspuren(projekt);
  const bezug = bezugSuche(projekt);
  /** Whether only the file changes, as when a recorder begins a new one, and what is heard stays in step with the film. */
  const wechseltDatei = (a: Clip, b: Clip) => {
    const neben = b.start < zeit ? bezug(davor, b) : bezug(danach, a);
    return a.assetId !== b.assetId && (neben === 'gleich' || neben === 'verwandt');
  };
  const zugleich = (clip: Clip) =>
    Math.min(clipEnde(clip), clipEnde(gezogener)) - Math.max(clip.start, gezogener.start);
  /** Whether a piece is one with what plays beside the clip, and not what is left there of somebody who was deleted. */
  const gehoertZu = (eigener: Clip, stueck: Clip) =>
    eigener.assetId !== stueck.assetId || setztFort(eigener, stueck);
  /** Whether a cut belongs to this one, and not to another one of the film. */
  const gehoertHierher = (schnitt: number) => {
    const abstand = Math.abs(schnitt - zeit);
    return (
      abstand < LAENGSTER_VERSATZ && kanten.every((kante) => Math.abs(schnitt - kante) > abstand - BERUEHRUNG)
    );
  };
  for (const spur of projekt.tracks) {
    if (spur.id === trackId || spur.locked || musik.has(spur.id)) continue;
    const [eigener] = reihe(spur.id).sort((a, b) => zugleich(b) - zugleich(a));
    const schnitte = reihe(spur.id).flatMap((b, i, alle) => {
      const a = alle[i - 1];
      const beruehrt = a && Math.abs(clipEnde(a) - b.start) < BERUEHRUNG;
      return beruehrt &&
        gehoertHierher(b.start) &&
        !setztFort(a, b) &&
        !wechseltDatei(a, b) &&
        gehoertZu(eigener!, kante === 'right' ? a : b) &&
        [a, b].every((clip) => gehoertDazu(clip) && begleitung(clip) === 'geschnitten')
        ? [b.start - zeit]
        : [];
    });
    const [naechster = 0] = schnitte.sort((a, b) => Math.abs(a) - Math.abs(b));
    if (Math.abs(naechster) > BERUEHRUNG) versaetze.set(spur.id, naechster);
  }
  return versaetze;
}
