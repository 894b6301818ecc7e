import { clipMitId } from '../clip/finden.ts';
import { neueId } from '../projekt/id.ts';
import type { Clip, Projekt, Projekteinstellungen, Spur, Spurart, Uebergang } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { belegungVon, nummeriert, spurFinden, spurNeu } from '../zeitachse/platzierung.ts';
import {
  hauptSequenzSichern,
  type ProjektMitSequenzen,
  sequenzAnhaengen,
  type Zeitachseninhalt,
  zeitachseMit,
} from '../zeitachse/sequenzen.ts';

const NAHT = 0.001;

/** A timeline that a studio makes of clips. */
export interface Shortwunsch {
  name: string;
  /** Frame size; all else comes from the source's timeline. */
  rahmen?: Partial<Pick<Projekteinstellungen, 'width' | 'height'>>;
  /** Each lies on the track of its `shortsZone`, or of its place in the list. */
  clips: readonly Clip[];
  /** What is heard beside them. Those of one track share one here. */
  toene?: readonly Clip[];
  /** Tracks for zones. */
  zonen?: number;
  /** The timeline that it was cut from, else the open one. */
  quelle?: { quelleSeqId?: string; quelleName?: string };
  uebergaenge?: readonly Pick<Uebergang, 'aClipId' | 'bClipId' | 'type' | 'duration'>[];
}

/** The first tracks of a kind, the lowest first. Missing ones are added. */
function ersteSpuren(
  tracks: readonly Spur[],
  art: Spurart,
  anzahl: number,
): { tracks: Spur[]; spuren: Spur[] } {
  const alle = [...tracks];
  const spuren = alle.filter(({ kind }) => kind === art).sort((a, b) => a.index - b.index);
  while (spuren.length < anzahl) {
    const neue = spurNeu(alle, art);
    alle.push(neue);
    spuren.push(neue);
  }
  return { tracks: alle, spuren: spuren.slice(0, anzahl) };
}

/** Clips on the tracks of their zones; a zone beyond the last track lies on that. */
const aufZonen = (clips: readonly Clip[], spuren: readonly Spur[]): Clip[] =>
  clips.map((clip, i) => ({
    ...clip,
    trackId: spuren[Math.min(clip.shortsZone ?? i, spuren.length - 1)]!.id,
  }));

/** Sounds on tracks of their own, in the order in which they lay. */
function aufTonspuren(
  tracks: readonly Spur[],
  toene: readonly Clip[],
): { tracks: readonly Spur[]; toene: Clip[] } {
  const bisherige = [...new Set(toene.map(({ trackId }) => trackId))];
  const { tracks: alle, spuren } = ersteSpuren(tracks, 'audio', bisherige.length);
  return {
    tracks: alle,
    toene: toene.map((ton) => ({ ...ton, trackId: spuren[bisherige.indexOf(ton.trackId)]!.id })),
  };
}

/** The project with a new timeline at the end of the list, which begins with its first clip. The open one stays open. */
export function mitShort(
  projekt: Projekt,
  { name, rahmen, clips, toene = [], zonen = 1, quelle, uebergaenge = [] }: Shortwunsch,
): { projekt: ProjektMitSequenzen; id: string } {
  const bisher = hauptSequenzSichern(projekt);
  const quelleSeqId = quelle?.quelleSeqId ?? bisher.aktiveSequenz;
  const settings = { ...(zeitachseMit(bisher, quelleSeqId) ?? bisher).settings, ...rahmen };
  const quelleName = quelle?.quelleName ?? bisher.sequenzen.find(({ id }) => id === quelleSeqId)?.name;
  const mitLeerer = sequenzAnhaengen(bisher, { name, settings, quelleSeqId, quelleName });
  const leere = mitLeerer.sequenzen.at(-1)!;
  const { tracks: mitZonen, spuren } = ersteSpuren(leere.tracks, 'video', zonen);
  const ton = aufTonspuren(mitZonen, toene);
  const anfang = Math.min(...clips.map(({ start }) => start));
  const gelegt = [...aufZonen(clips, spuren), ...ton.toene].map((clip) => ({
    ...clip,
    start: clip.start - anfang,
  }));
  const spurVon = new Map(gelegt.map(({ id, trackId }) => [id, trackId]));
  const transitions = uebergaenge.flatMap((uebergang) => {
    const trackId = spurVon.get(uebergang.aClipId);
    if (!trackId || trackId !== spurVon.get(uebergang.bClipId)) return [];
    return { ...uebergang, id: neueId('tr'), trackId, assetId: null };
  });
  const neue = { ...leere, tracks: [...ton.tracks], clips: gelegt, transitions };
  return { projekt: { ...mitLeerer, sequenzen: mitLeerer.sequenzen.with(-1, neue) }, id: neue.id };
}

/**
 * Clips of zones in the place of others. What else lies on their tracks at that time, such as subtitles, moves up,
 * so that it stays over the picture; tracks on which only the old ones lay go with them.
 */
export function zonenErsetzt(
  { tracks, clips, transitions }: Zeitachseninhalt,
  alteIds: readonly string[],
  neue: readonly Clip[],
  zonen: number,
): Pick<Zeitachseninhalt, 'tracks' | 'clips' | 'transitions'> {
  const mitZonen = ersteSpuren(tracks, 'video', zonen);
  const gelegt = aufZonen(neue, mitZonen.spuren);
  const alte = new Set(alteIds);
  const bleibende = clips.filter(({ id }) => !alte.has(id));
  const imWeg = bleibende.filter((clip) =>
    gelegt.some(
      ({ trackId, start, ...rest }) =>
        trackId === clip.trackId && start < clipEnde(clip) && clip.start < clipEnde({ start, ...rest }),
    ),
  );
  const belegung = belegungVon(
    { tracks: mitZonen.tracks, clips: [...bleibende, ...gelegt] },
    imWeg.map(({ id }) => id),
  );
  const oberste = mitZonen.spuren[Math.max(0, zonen - 1)]!.id;
  const gehoben = new Map(
    imWeg.map((clip) => {
      const dauer = clipEnde(clip) - clip.start;
      const { spurId } = spurFinden(belegung, {
        art: 'video',
        wunschSpur: oberste,
        start: clip.start,
        dauer,
      });
      return [clip.id, { ...clip, trackId: spurId }];
    }),
  );
  const alle = [...bleibende.map((clip) => gehoben.get(clip.id) ?? clip), ...gelegt];
  const verlassene = new Set(clips.filter(({ id }) => alte.has(id)).map(({ trackId }) => trackId));
  for (const { trackId } of alle) verlassene.delete(trackId);
  return {
    tracks: nummeriert(
      belegung.tracks.filter(({ id }) => !verlassene.has(id)),
      new Set(['video']),
    ),
    clips: alle,
    transitions: transitions.filter(({ aClipId, bClipId }) => {
      if (!alte.has(aClipId) && !alte.has(bClipId)) return true;
      const [a, b] = [clipMitId(alle, aClipId), clipMitId(alle, bClipId)];
      return a && b && a.trackId === b.trackId && Math.abs(clipEnde(a) - b.start) < NAHT;
    }),
  };
}
