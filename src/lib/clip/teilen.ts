import { neueId } from '../projekt/id.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { istGesperrt } from '../zeitachse/sperre.ts';
import { clipsErsetzen, clipsMitIds } from './patchen.ts';
import { clipStueck, SCHNITT_RAND } from './stuecke.ts';

/** Pieces that a cut makes of a shorts clip are numbered above those that the shorts studio made. */
const LETZTES_STUDIOSTUECK = 1000;

/** Whether a time lies inside a clip, by more than `rand` from both edges. */
export function liegtInnen(clip: Clip, zeit: Sekunden<'film'>, rand: number): boolean {
  return clip.start < zeit - rand && clipEnde(clip) > zeit + rand;
}

/**
 * The clips that a cut at a time meets: of the selected ones, or of all; never those on locked tracks. What was
 * undone stays selected for a redo, but counts for nothing here.
 */
export function schnittKandidaten(
  projekt: Projekt,
  auswahl: readonly string[],
  zeit: Sekunden<'film'>,
): Clip[] {
  const gesperrt = istGesperrt(projekt.tracks);
  const gewaehlte = clipsMitIds(projekt, auswahl);
  return (gewaehlte.length ? gewaehlte : projekt.clips).filter(
    (clip) => !gesperrt(clip) && liegtInnen(clip, zeit, SCHNITT_RAND),
  );
}

/** The project after clips were cut at times, and their right parts, the last first; the first part keeps the id. */
export function anZeitenTeilen(
  projekt: Projekt,
  clips: readonly Clip[],
  zeiten: readonly Sekunden<'film'>[],
): { projekt: Projekt; rechte: Clip[] } {
  const vomEnde = zeiten.toSorted((a, b) => b - a);
  const rechteIds = new Map(clips.map((clip) => [clip.id, vomEnde.map(() => neueId('clip'))]));
  const stueck = Math.max(LETZTES_STUDIOSTUECK, ...projekt.clips.map((clip) => clip.shortsStueck ?? 0)) + 1;

  const teile = clips.map((clip) => {
    let links = clip;
    const rechte = vomEnde.map((zeit, i): Clip => {
      const rechts = clipStueck(links, zeit - clip.start);
      links = clipStueck(links, 0, zeit - clip.start);
      // The zones of a short stay together: their right parts share one number and one video element.
      const partner = rechts.teiltMit && rechteIds.get(rechts.teiltMit)?.[i];
      return {
        ...rechts,
        id: rechteIds.get(clip.id)![i]!,
        start: zeit,
        ...(partner && { teiltMit: partner }),
        ...(rechts.shortsStueck !== undefined && { shortsStueck: stueck + i }),
      };
    });
    return { links, rechte };
  });
  const rechte = teile.flatMap((teil) => teil.rechte);

  const gekuerzt = clipsErsetzen(
    projekt,
    teile.map(({ links }) => links),
  );
  return {
    projekt: {
      ...gekuerzt,
      clips: [...gekuerzt.clips, ...rechte],
      // What leads out of a clip now leads out of its last part.
      transitions: projekt.transitions.map((uebergang) => {
        const aClipId = rechteIds.get(uebergang.aClipId)?.[0];
        return aClipId ? { ...uebergang, aClipId } : uebergang;
      }),
    },
    rechte,
  };
}
