import { clipStuecke, type Quellbereich } from '../clip/stuecke.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { ersetzen, type Nachgerueckt } from './nachruecken.ts';

/** What stays of clips, in seconds of their files, by their ids. */
export type Behaltenes = ReadonlyMap<string, readonly Quellbereich[]>;

/** Takes everything but these stretches out of clips, and out of all that belongs to them; gives their pieces. */
export function nurBehalten(
  projekt: Projekt,
  behaltenes: Behaltenes,
  abstand?: number,
): Nachgerueckt & { ganze: Clip[]; stuecke: Clip[] } {
  const ganze = projekt.clips.filter(({ id, type }) => type === 'media' && behaltenes.get(id)?.length);
  const ersatz = new Map(ganze.map((clip) => [clip.id, clipStuecke(clip, behaltenes.get(clip.id)!)]));
  return { ...ersetzen(projekt, ersatz, true, abstand), ganze, stuecke: [...ersatz.values()].flat() };
}
