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

/** The project after clips were cut at a time, and the right part of each; the left one keeps the id. */
export function anZeitTeilen(
  projekt: Projekt,
  clips: readonly Clip[],
  zeit: Sekunden<'film'>,
): { projekt: Projekt; rechte: Clip[] } {
  const rechteIds = new Map(clips.map((clip) => [clip.id, neueId('clip')]));
  const stueck = Math.max(LETZTES_STUDIOSTUECK, ...projekt.clips.map((clip) => clip.shortsStueck ?? 0)) + 1;

  const teile = clips.map((clip) => {
    const schnitt = zeit - clip.start;
    const rechts = { ...clipStueck(clip, schnitt), id: rechteIds.get(clip.id)!, start: zeit };
    return { links: clipStueck(clip, 0, schnitt), rechts };
  });
  const rechte = teile.map(({ rechts }) => {
    // The zones of a short stay together: their right parts share one number and one video element.
    const partner = rechts.teiltMit && rechteIds.get(rechts.teiltMit);
    return {
      ...rechts,
      ...(partner && { teiltMit: partner }),
      ...(rechts.shortsStueck !== undefined && { shortsStueck: stueck }),
    };
  });

  const gekuerzt = clipsErsetzen(
    projekt,
    teile.map(({ links }) => links),
  );
  return {
    projekt: {
      ...gekuerzt,
      clips: [...gekuerzt.clips, ...rechte],
      // What leads out of a clip now leads out of its right part.
      transitions: projekt.transitions.map((uebergang) => {
        const aClipId = rechteIds.get(uebergang.aClipId);
        return aClipId ? { ...uebergang, aClipId } : uebergang;
      }),
    },
    rechte,
  };
}
