import type { EditorStore } from '../store/store.ts';

/** The media folder that the pool shows, null for all files. An undo may have taken the folder that was opened. */
export function offenerOrdner({ activeFolder, project }: EditorStore): string | null {
  return project.folders.some(({ id }) => id === activeFolder) ? activeFolder : null;
}
