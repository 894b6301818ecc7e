import { clipMitId } from '../../lib/clip/finden.ts';
import { clipSignatur } from '../../lib/clip/signatur.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { sperrgrund } from '../../lib/zeitachse/sperre.ts';
import { editorStore } from '../store/store.ts';

/** What was open when a long computation began: values, never references into the project. */
export interface LaufSchnappschuss {
  marke: symbol;
  pfad: string | null;
  /** Null when it doesn't matter which timeline is open. */
  sequenz: string | null;
  /** What each clip played that it works on; null for one that wasn't there. */
  clips: ReadonlyMap<string, string | null>;
}

/** The first timeline has no id as long as it is the only one. */
const sequenzVon = ({ sequenzen, aktiveSequenz }: Projekt) =>
  aktiveSequenz && aktiveSequenz !== sequenzen?.[0]?.id ? aktiveSequenz : '';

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

const zeitachseGleich = ({ sequenz }: LaufSchnappschuss, projekt: Projekt) =>
  sequenz === null || sequenz === sequenzVon(projekt);

/** Why a result for a clip isn't right in a state of the project; empty when it is. */
function clipGrund({ clips }: LaufSchnappschuss, projekt: Projekt, clipId: string): string {
  const jetzt = clipSignatur(projekt, clipId);
  if (jetzt === null) return 'Der Clip, auf den sich der Lauf bezog, ist nicht mehr da.';
  if (jetzt !== clips.get(clipId))
    return 'Der Clip wurde verändert (andere Datei, anderer Ausschnitt oder anderes Tempo).';
  return sperrgrund(projekt.tracks, clipMitId(projekt.clips, clipId));
}

/** Whether a state of the open project has the timeline, and these clips as they were. */
export const passtZu = (stand: LaufSchnappschuss, projekt: Projekt, clipIds: readonly string[]): boolean =>
  zeitachseGleich(stand, projekt) && clipIds.every((id) => !clipGrund(stand, projekt, id));

/** Those clips that are still what they were. */
export const passendeClips = (stand: LaufSchnappschuss, clipIds: readonly string[]): string[] =>
  clipIds.filter((id) => !clipGrund(stand, editorStore.getState().project, id));

/** Why a result for these clips may no longer be written; empty when it may, for one of them at least. */
export function verwerfGrund(stand: LaufSchnappschuss, clipIds: readonly string[] = []): string {
  if (!projektGleich(stand)) return 'Es ist ein anderes Projekt offen.';
  const { project } = editorStore.getState();
  if (!zeitachseGleich(stand, project)) return 'Es ist eine andere Zeitachse offen.';
  const gruende = clipIds.map((id) => clipGrund(stand, project, id));
  return gruende.every(Boolean) ? (gruende[0] ?? '') : '';
}
