import { spurDarueber } from '../bild/spurmatte.ts';
import { spurmatteNach } from '../effekte/spurmatten.ts';
import { neueId } from '../projekt/id.ts';
import type { Projekt, Spur, Spurart } from '../projekt/typen.ts';
import { clipEnde, KLEINSTE_DAUER } from '../tempo/dauer.ts';
import { istMusikspur, spurKuerzel } from './masse.ts';

/** Seconds by which two clips of a track may overlap at an edge and still count as touching. */
export const SPUR_TOLERANZ = 0.01;

/** The same for clips that are there already: what was rounded since must not part them. */
export const BERUEHRUNG = SPUR_TOLERANZ + 0.001;

/** A stretch of time. */
export interface Spanne {
  start: number;
  ende: number;
}

/** What stands on which track. One occupancy serves a whole batch of placements and grows with it. */
export interface Belegung {
  tracks: Spur[];
  /** The taken stretches by track, in order. None overlaps the next, so that one look finds what is in the way. */
  belegt: Map<string, Spanne[]>;
  /** The stretches with titles, stickers and subtitles, by track: films stay under them. */
  beschriftet: Map<string, Spanne[]>;
  /** The stretches in which a track cuts out the picture under it, by track: whatever came there would do so, too. */
  matten: Map<string, Spanne[]>;
  /** Tracks with subtitles. Each is one language: whoever hides that must not lose a title with it. */
  sprachen: Set<string>;
  /** Tracks that placements on this occupancy created; the caller adds them to the project. */
  neue: Spur[];
}

/** A wish for a place on the timeline. */
export interface Platzanfrage {
  art: Spurart;
  wunschSpur?: string | null;
  /** The track that the clip comes from, if it has been on one. */
  eigeneSpur?: string | null;
  start: number;
  dauer: number;
  /** A film or picture: one that finds no room would hide the titles over it. */
  film?: boolean;
  /** Subtitles, which may join others. */
  untertitel?: boolean;
}

/** The place that a clip gets, and why it is that one. */
export interface Platzierung {
  spurId: string;
  /** What the track's head says: V2. */
  name: string;
  neu: boolean;
  grund: 'wunsch' | 'ausgewichen' | 'neu';
  start: number;
  dauer: number;
}

/** Occupancy of the open timeline without the clips that are about to be placed. */
export function belegungVon(
  { tracks, clips }: Pick<Projekt, 'tracks' | 'clips'>,
  ohne: readonly string[] = [],
): Belegung {
  const belegt = new Map<string, Spanne[]>();
  const beschriftet = new Map<string, Spanne[]>();
  const matten = new Map<string, Spanne[]>();
  const ausgelassen = new Set(ohne);
  for (const clip of clips) {
    if (ausgelassen.has(clip.id) || !spurmatteNach(clip.spurmatte)) continue;
    const matte = spurDarueber(tracks, clip.trackId);
    if (matte) belegen({ belegt: matten }, matte.id, clip.start, clipEnde(clip));
  }
  for (const clip of clips.toSorted((a, b) => a.start - b.start)) {
    if (ausgelassen.has(clip.id)) continue;
    const ende = clipEnde(clip);
    belegen({ belegt }, clip.trackId, clip.start, ende);
    // A track that came under a matte would part it from its picture.
    if (clip.type !== 'media' && !matten.has(clip.trackId))
      belegen({ belegt: beschriftet }, clip.trackId, clip.start, ende);
  }
  const sprachen = new Set(
    clips.flatMap(({ id, trackId, istUntertitel }) => (istUntertitel && !ausgelassen.has(id) ? trackId : [])),
  );
  return { tracks: [...tracks], belegt, beschriftet, matten, sprachen, neue: [] };
}

/** Enters a stretch of a track; those that it overlaps become one with it. */
export function belegen(
  { belegt }: Pick<Belegung, 'belegt'>,
  spurId: string,
  start: number,
  ende: number,
): void {
  const spannen = belegt.get(spurId) ?? [];
  belegt.set(spurId, spannen);
  const bis = anzahlVor(spannen, ende);
  let von = bis;
  while (von > 0 && spannen[von - 1]!.ende > start) von--;
  const ueberlappte = spannen.slice(von, bis);
  spannen.splice(von, bis - von, {
    start: Math.min(start, ueberlappte[0]?.start ?? start),
    ende: Math.max(ende, ueberlappte.at(-1)?.ende ?? ende),
  });
}

/** The last stretch of a track that reaches into the time from `von` to `bis`. */
export function hindernis(
  { belegt }: Pick<Belegung, 'belegt'>,
  spurId: string,
  von: number,
  bis: number,
): Spanne | null {
  const spannen = belegt.get(spurId) ?? [];
  const letzte = spannen[anzahlVor(spannen, bis) - 1];
  return letzte && letzte.ende > von ? letzte : null;
}

/** How many of the stretches begin before a time. */
export function anzahlVor(spannen: readonly Spanne[], zeit: number): number {
  let unten = 0;
  let oben = spannen.length;
  while (unten < oben) {
    const mitte = (unten + oben) >> 1;
    if (spannen[mitte]!.start < zeit) unten = mitte + 1;
    else oben = mitte;
  }
  return unten;
}

/** Whether placement may put clips on a track. */
export function spurNutzbar(spur: Spur): boolean {
  return !spur.locked && !spur.hidden;
}

/** Whether a clip may make way to a track: only music goes to a music track, which runs on when the film gets shorter. */
export const darfAusweichen = (wunsch: Spur | undefined, spur: Spur): boolean =>
  (wunsch && istMusikspur(wunsch)) || !istMusikspur(spur);

/** Whether a track is free from `von` to `bis`. */
export function spurFrei(
  belegung: Pick<Belegung, 'belegt'>,
  spurId: string,
  von: number,
  bis: number,
): boolean {
  return !hindernis(belegung, spurId, von + SPUR_TOLERANZ, bis - SPUR_TOLERANZ);
}

/** Whether a clip that finds its own track taken may go to another one. */
export const ausweichspur = (
  belegung: Belegung,
  spurId: string,
  von: number,
  bis: number,
  untertitel = false,
): boolean =>
  spurFrei(belegung, spurId, von, bis) &&
  spurFrei({ belegt: belegung.matten }, spurId, von, bis) &&
  (untertitel || !belegung.sprachen.has(spurId));

/** The highest track on which anything lies from `von` to `bis`: what is to be seen over it goes above. */
export function obersteBelegte(belegung: Belegung, art: Spurart, von: number, bis: number): string | null {
  const belegte = belegung.tracks.filter(({ id, kind }) => kind === art && !spurFrei(belegung, id, von, bis));
  return belegte.sort((a, b) => b.index - a.index)[0]?.id ?? null;
}

/**
 * The lowest track from `ab` up that shows titles or stickers from `von` to `bis`, or subtitles at any time. A film that
 * makes way goes under it.
 */
export function untersteBeschriftete(
  { tracks, beschriftet, sprachen }: Belegung,
  ab: Spur | undefined,
  von: number,
  bis: number,
): Spur | undefined {
  return tracks
    .filter(
      ({ id, kind, index }) =>
        kind === 'video' &&
        index >= (ab?.index ?? 0) &&
        (sprachen.has(id) || !spurFrei({ belegt: beschriftet }, id, von, bis)),
    )
    .sort((a, b) => a.index - b.index)[0];
}

/**
 * A new track above all others of its kind, or right under one of them. Neither its place nor its name repeats an
 * existing one.
 */
export function spurNeu(vorhandene: readonly Spur[], art: Spurart, ueber?: Spur): Spur {
  const gleiche = vorhandene.filter((spur) => spur.kind === art);
  const wort = art === 'video' ? 'Video' : 'Audio';
  const namen = new Set(gleiche.map((spur) => spur.name));
  let nummer = gleiche.length + 1;
  while (namen.has(`${wort} ${nummer}`)) nummer++;
  return {
    id: neueId(art === 'video' ? 'v' : 'a'),
    kind: art,
    name: `${wort} ${nummer}`,
    index: ueber ? platzUnter(gleiche, ueber) : Math.max(-1, ...gleiche.map((spur) => spur.index)) + 1,
    height: art === 'video' ? 64 : 56,
    muted: false,
    hidden: false,
    locked: false,
  };
}

/**
 * The tracks of a timeline with new ones among them. Where one of those came between two others, the tracks of its kind
 * are numbered anew: their numbers are what the user calls them by.
 */
export function mitNeuenSpuren(tracks: readonly Spur[], neue: readonly Spur[]): Spur[] {
  const alle = [...tracks, ...neue];
  const dazwischen = new Set(
    neue.filter(({ index }) => index < 0 || !Number.isInteger(index)).map(({ kind }) => kind),
  );
  return nummeriert(alle, dazwischen);
}

/** Numbers the tracks of these kinds without a gap, in their order. */
export function nummeriert(tracks: readonly Spur[], arten: ReadonlySet<Spurart>): Spur[] {
  const folge = tracks.toSorted((a, b) => a.index - b.index);
  return tracks.map((spur) =>
    arten.has(spur.kind)
      ? { ...spur, index: folge.filter(({ kind }) => kind === spur.kind).indexOf(spur) }
      : spur,
  );
}

/** What the head of a track will say when the new ones are there. */
function kuerzelDanach({ tracks, neue }: Pick<Belegung, 'tracks' | 'neue'>, spur: Spur): string {
  const alte = tracks.filter((eine) => !neue.includes(eine));
  return spurKuerzel(neue.length ? mitNeuenSpuren(alte, neue).find(({ id }) => id === spur.id)! : spur);
}

/** Between two others, or right under the lowest one; `mitNeuenSpuren` makes whole numbers of it. */
function platzUnter(spuren: readonly Spur[], { index }: Spur): number {
  const darunter = spuren.map((spur) => spur.index).filter((anderer) => anderer < index);
  return (Math.max(index - 2, ...darunter) + index) / 2;
}

/**
 * Finds a track for a clip and enters the clip into the occupancy: the wished track, else the first free one above it, else
 * a new one; a film stays under the titles there, and none becomes a matte unasked. Tracks below the wished one are never
 * taken: there the clip would disappear behind others. A clip that stays on a hidden track stays out of the film, also
 * where it must make way.
 */
export function spurFinden(
  belegung: Belegung,
  { art, wunschSpur, eigeneSpur, start, dauer, film, untertitel }: Platzanfrage,
): Platzierung {
  const von = Math.max(0, start);
  const lang = Math.max(KLEINSTE_DAUER, dauer);
  const bis = von + lang;
  const gleiche = belegung.tracks.filter((spur) => spur.kind === art).sort((a, b) => a.index - b.index);
  const wunsch = gleiche.find((spur) => spur.id === wunschSpur);
  const verborgen = wunsch?.id === eigeneSpur && Boolean(wunsch?.hidden);
  const passt = (spur: Spur, frei = ausweichspur) =>
    !spur.locked && spur.hidden === verborgen && frei(belegung, spur.id, von, bis, untertitel);

  const schrift = film && art === 'video' ? untersteBeschriftete(belegung, wunsch, von, bis) : undefined;
  const obergrenze = schrift?.index ?? Number.POSITIVE_INFINITY;

  let grund: Platzierung['grund'] = 'wunsch';
  let spur = wunsch && passt(wunsch, spurFrei) ? wunsch : undefined;
  if (!spur) {
    grund = 'ausgewichen';
    spur = gleiche.find(
      (eine) =>
        eine.index > (wunsch?.index ?? -1) &&
        eine.index < obergrenze &&
        darfAusweichen(wunsch, eine) &&
        passt(eine),
    );
  }
  if (!spur) {
    grund = 'neu';
    spur = { ...spurNeu(belegung.tracks, art, schrift), hidden: verborgen };
    belegung.tracks.push(spur);
    belegung.neue.push(spur);
  }
  belegen(belegung, spur.id, von, bis);
  return {
    spurId: spur.id,
    name: kuerzelDanach(belegung, spur),
    neu: grund === 'neu',
    grund,
    start: von,
    dauer: lang,
  };
}
