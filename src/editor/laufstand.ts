import { clipSignatur } from '../lib/clip/signatur.ts';
import type { Projekt } from '../lib/projekt/typen.ts';
import { editorStore } from './store/store.ts';

/** What was open when a long computation began. */
export interface LaufSchnappschuss {
  marke: symbol;
  pfad: string | null;
  sequenz: string;
  /** The clip that it works on; missing for one over several clips or the whole project. */
  clipId?: string | undefined;
  clip: string | null;
}

/** The first timeline has no id as long as it is the only one. */
const sequenzVon = ({ sequenzen, aktiveSequenz }: Projekt) =>
  aktiveSequenz && aktiveSequenz !== sequenzen?.[0]?.id ? aktiveSequenz : '';

/** Remembers what a computation works on; taken before its first step. */
export function laufStand(clipId?: string): LaufSchnappschuss {
  const { project, projektMarke } = editorStore.getState();
  return {
    marke: projektMarke,
    pfad: project.filePath,
    sequenz: sequenzVon(project),
    clipId,
    clip: clipId === undefined ? null : clipSignatur(project, clipId),
  };
}

/** Why a result may no longer be written; empty when it may. */
export function verwerfGrund(stand: LaufSchnappschuss, umfang: 'clip' | 'projekt' = 'clip'): string {
  const { project, projektMarke } = editorStore.getState();
  // The same file opened again is the same project, too.
  const selbes = projektMarke === stand.marke || (stand.pfad !== null && project.filePath === stand.pfad);
  if (!selbes) return 'Es ist ein anderes Projekt offen.';
  if (sequenzVon(project) !== stand.sequenz) return 'Es ist eine andere Zeitachse offen.';
  if (umfang === 'projekt' || stand.clipId === undefined) return '';
  const jetzt = clipSignatur(project, stand.clipId);
  if (jetzt === null) return 'Der Clip, auf den sich der Lauf bezog, ist nicht mehr da.';
  if (jetzt !== stand.clip)
    return 'Der Clip wurde verändert (andere Datei, anderer Ausschnitt oder anderes Tempo).';
  return '';
}

/** Writes a result if it still belongs to what is open, else says why not. Tells whether it did. */
export function laufAnwenden(
  stand: LaufSchnappschuss,
  was: string,
  anwenden: () => void,
  umfang?: 'clip' | 'projekt',
): boolean {
  const grund = verwerfGrund(stand, umfang);
  if (grund) editorStore.getState().setStatus(`${was} wurde verworfen: ${grund}`);
  else anwenden();
  return !grund;
}
