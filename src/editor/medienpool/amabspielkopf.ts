import { editorStore } from '../store/store.ts';

/** Lets a new clip come in at the playhead and selects it; where every video track is locked, it says so. */
export function amAbspielkopf(einsetzen: (zeit: number) => string, meldung: string): void {
  const { project, playhead, select, setStatus } = editorStore.getState();
  if (!project.tracks.some(({ kind, locked }) => kind === 'video' && !locked)) {
    setStatus('Keine Videospur vorhanden.');
    return;
  }
  select([einsetzen(playhead)]);
  setStatus(meldung);
}
