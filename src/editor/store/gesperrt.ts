import type { Clip } from '../../lib/projekt/typen.ts';
import { sperrText } from '../../lib/zeitachse/sperre.ts';
import { editorStore } from './store.ts';

/** Whether the track of a clip is locked; then the user is told, and nothing may change the clip. */
export function gesperrtMelden({ trackId }: Pick<Clip, 'trackId'>): boolean {
  const { project, setFehler } = editorStore.getState();
  const spur = project.tracks.find(({ id }) => id === trackId);
  if (!spur?.locked) return false;
  setFehler(sperrText(spur));
  return true;
}
