import { velmo } from '../../bruecke/zugang.ts';
import { dateienEinfuegen } from '../medien/einfuegen.ts';
import { editorStore } from '../store/store.ts';
import { setShortsEntwurf } from './entwurf.ts';
import { aufnahmeZeigen } from './zeitachsen.ts';

/** Lays recordings behind all others on the timeline that shorts come from, and makes shorts of the first from now on. */
export async function aufnahmenEinfuegen(
  pfade: readonly string[] | Promise<readonly string[]>,
): Promise<void> {
  aufnahmeZeigen();
  const { project, duration, setStatus } = editorStore.getState();
  const spur = project.tracks.find(({ kind, locked }) => kind === 'video' && !locked);
  if (!spur) {
    setStatus('Alle Videospuren sind gesperrt. Entsperr eine, dann passt das Video hinein.');
    return;
  }
  setShortsEntwurf({ quelleClipId: null });
  await dateienEinfuegen(pfade, spur.id, duration());
}

export async function videoWaehlen(): Promise<void> {
  const pfade = await velmo?.importMedia();
  if (pfade?.length) await aufnahmenEinfuegen(pfade);
}
