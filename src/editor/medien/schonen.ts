import { velmo } from '../../bruecke/zugang.ts';
import { editorStore } from '../store/store.ts';

const kopien = () => Object.values(editorStore.getState().project.assets).flatMap(({ proxy }) => proxy ?? []);

/**
 * Keeps the open project's working copies in the cache, however full that gets; without them its clips would turn
 * black. Gives the way to end it.
 */
export function kopienSchonen(): () => void {
  let bekannt = '';
  const melden = () => {
    const jetzt = kopien();
    if (jetzt.join('\n') === bekannt) return;
    bekannt = jetzt.join('\n');
    void velmo?.kopienSchonen(jetzt).catch(() => {});
  };
  melden();
  return editorStore.subscribe((neu, alt) => {
    if (neu.project.assets !== alt.project.assets) melden();
  });
}
