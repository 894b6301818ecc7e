import type { Clip, Projekt } from '../projekt/typen.ts';
import { alleSequenzen } from './sequenzen.ts';

/** Clips that use a medium, over all timelines of the project. */
export function verwendungen(projekt: Projekt, assetId: string): number {
  return alleSequenzen(projekt)
    .flatMap((sequenz) => sequenz.clips)
    .filter((clip) => clip.assetId === assetId).length;
}

const jeListe = new WeakMap<readonly Clip[], ReadonlySet<string | null>>();

/** Ids of the media in a list of clips, which must be frozen: every media card asks for them at every change. */
export function benutzteMedien(clips: readonly Clip[]): ReadonlySet<string | null> {
  const bekannte = jeListe.get(clips) ?? new Set(clips.map(({ assetId }) => assetId));
  jeListe.set(clips, bekannte);
  return bekannte;
}
