import { clipverzeichnis } from '../../lib/clip/finden.ts';
import { clipSignatur, spieltDasselbe } from '../../lib/clip/signatur.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { sperrgrund } from '../../lib/zeitachse/sperre.ts';
import { editorStore } from '../store/store.ts';

/** What was open when a long computation began: values, never references into the project. */
export interface LaufSchnappschuss {
  marke: symbol;
  pfad: string | null;
  /** The open timeline, see `sequenzVon`; null when it doesn't matter which one that is. */
  sequenz: string | null;
  /** What each clip played that it works on; null for one that wasn't there. */
  clips: ReadonlyMap<string, string | null>;
}

/** The first timeline counts without its id: as long as no file has that, it gets another one with each opening. */
const sequenzVon = ({ sequenzen, aktiveSequenz = '' }: Projekt) =>
  aktiveSequenz === sequenzen?.[0]?.id ? '' : aktiveSequenz;

/** Remembers what a computation works on; taken before its first step. */
export function laufStand(clipIds: readonly string[], jedeZeitachse = false): LaufSchnappschuss {
  const { project, projektMarke } = editorStore.getState();
  return {
    marke: projektMarke,
    pfad: project.filePath,
    sequenz: jedeZeitachse ? null : sequenzVon(project),
    clips: new Map(clipIds.map((id) => [id, clipSignatur(project, id)])),
  };
}

/** Whether its project is open. The same file opened again is the same project, too. */
export function projektGleich({ marke, pfad }: LaufSchnappschuss): boolean {
  const { project, projektMarke } = editorStore.getState();
  return projektMarke === marke || (pfad !== null && project.filePath === pfad);
}

/** Why a result for a clip isn't right in a state of the project; empty when it is. */
function clipGrund({ clips, sequenz }: LaufSchnappschuss, projekt: Projekt, clipId: string): string {
  const jetzt = clipSignatur(projekt, clipId, sequenz);
  if (jetzt === null) return 'Der Clip, auf den sich der Lauf bezog, ist nicht mehr da.';
  return spieltDasselbe(clips.get(clipId) ?? '', jetzt)
    ? ''
    : 'Der Clip wurde verändert (andere Datei, anderer Ausschnitt oder anderes Tempo).';
}

/** Whether a state of the open project has these clips as they were. */
export const passtZu = (stand: LaufSchnappschuss, projekt: Projekt, clipIds: readonly string[]): boolean =>
  clipIds.every((id) => !clipGrund(stand, projekt, id));

/** Why a result for a clip can't be written now. */
function hindernis(stand: LaufSchnappschuss, clipId: string): string {
  const { project } = editorStore.getState();
  return (
    clipGrund(stand, project, clipId) ||
    sperrgrund(project.tracks, clipverzeichnis(project.clips).get(clipId))
  );
}

/** Those clips that are still what they were. */
export const passendeClips = (stand: LaufSchnappschuss, clipIds: readonly string[]): string[] =>
  clipIds.filter((id) => !hindernis(stand, id));

/** Why a result for these clips may no longer be written; empty when it may, for one of them at least. */
export function verwerfGrund(stand: LaufSchnappschuss, clipIds: readonly string[] = []): string {
  if (!projektGleich(stand)) return 'Es ist ein anderes Projekt offen.';
  const offene = sequenzVon(editorStore.getState().project);
  if (stand.sequenz !== null && stand.sequenz !== offene) return 'Es ist eine andere Zeitachse offen.';
  const gruende = clipIds.map((id) => hindernis(stand, id));
  return gruende.every(Boolean) ? (gruende[0] ?? '') : '';
}
