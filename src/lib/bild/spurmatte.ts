import { spurmatteNach } from '../effekte/spurmatten.ts';
import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { bildspuren } from './bildspuren.ts';
import { clipsUnterKopf } from './unterkopf.ts';

type Schnitt = Pick<Projekt, 'clips' | 'tracks'>;

/** The next video track above another; none above the highest one. */
export function spurDarueber(tracks: readonly Spur[], trackId: string): Spur | undefined {
  const spuren = tracks.filter(({ kind }) => kind === 'video').toSorted((a, b) => a.index - b.index);
  const eigene = spuren.findIndex(({ id }) => id === trackId);
  return eigene < 0 ? undefined : spuren[eigene + 1];
}

/** The clip on the next video track above that cuts out the given one at a time; null when it shows whole. */
export function matteFuer({ clips, tracks }: Schnitt, clip: Clip, zeit: Sekunden<'film'>): Clip | null {
  if (!spurmatteNach(clip.spurmatte)) return null;
  const darueber = spurDarueber(tracks, clip.trackId);
  const dort = darueber ? clipsUnterKopf({ clips }, darueber.id, zeit) : [];
  return (dort.length > 1 ? clips.find((matte) => dort.includes(matte)) : dort[0]) ?? null;
}

/** Ids of the clips that cut out what the film shows at a time; they don't show themselves. */
export function matteClips(schnitt: Schnitt, zeit: Sekunden<'film'>): Set<string> {
  const ids = new Set<string>();
  for (const { id } of bildspuren(schnitt))
    for (const clip of clipsUnterKopf(schnitt, id, zeit)) {
      const matte = matteFuer(schnitt, clip, zeit);
      if (matte) ids.add(matte.id);
    }
  return ids;
}

/** The clips that don't show, since their track is hidden, and yet cut out what the film shows. */
export function versteckteMatten({ clips, tracks }: Schnitt): Clip[] {
  return bildspuren({ tracks }).flatMap((spur) => {
    const darueber = spurDarueber(tracks, spur.id);
    if (!darueber?.hidden) return [];
    const geschnittene = clips.filter(
      ({ trackId, disabled, spurmatte }) => trackId === spur.id && !disabled && spurmatteNach(spurmatte),
    );
    return clips.filter(
      (matte) =>
        matte.trackId === darueber.id &&
        !matte.disabled &&
        geschnittene.some((clip) => clip.start < clipEnde(matte) && matte.start < clipEnde(clip)),
    );
  });
}
