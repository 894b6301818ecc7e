import type { Clip, Projekt } from '../projekt/typen.ts';
import { alleSequenzen } from './sequenzen.ts';

/** What stands on some media, over all timelines of a project. */
export interface Verwendung {
  clips: number;
  /** Transitions that show one of them over a cut. */
  uebergaenge: number;
  /** Stabilised clips that could no longer go back to what was shot. */
  originale: number;
}

/** What would be missing without these media. */
export function verwendung(projekt: Projekt, assetIds: ReadonlySet<string>): Verwendung {
  const sequenzen = alleSequenzen(projekt);
  const gehen = (id: string | null | undefined) => assetIds.has(id ?? '');
  const clips = sequenzen.flatMap((sequenz) => sequenz.clips);
  return {
    clips: clips.filter(({ assetId }) => gehen(assetId)).length,
    uebergaenge: sequenzen.flatMap(({ transitions }) => transitions).filter(({ assetId }) => gehen(assetId))
      .length,
    originale: clips.filter(({ assetId, stabilOriginal }) => gehen(stabilOriginal) && !gehen(assetId)).length,
  };
}

const jeListe = new WeakMap<readonly Clip[], ReadonlySet<string | null>>();

/** Ids of the media in a list of clips, which must be frozen: every media card asks for them at every change. */
export function benutzteMedien(clips: readonly Clip[]): ReadonlySet<string | null> {
  const bekannte = jeListe.get(clips) ?? new Set(clips.map(({ assetId }) => assetId));
  jeListe.set(clips, bekannte);
  return bekannte;
}
