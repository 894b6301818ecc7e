import { editorStore } from '../store/store.ts';

/** Milliseconds of rest after which the timeline is as the user wants it. */
const RUHE = 400;

/**
 * Notes which files were recorded together while they still play in step: once one is moved by mistake, nothing tells it any
 * more. Gives the way to end it.
 */
export function aufnahmenBeobachten(): () => void {
  let frist: ReturnType<typeof setTimeout> | undefined;
  const planen = () => {
    clearTimeout(frist);
    frist = setTimeout(() => editorStore.getState().aufnahmenMerken(), RUHE);
  };
  planen();
  const abmelden = editorStore.subscribe(({ project: neu }, { project: alt }) => {
    if (neu.assets !== alt.assets || neu.clips !== alt.clips) planen();
  });
  return () => {
    clearTimeout(frist);
    abmelden();
  };
}
