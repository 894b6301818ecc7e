import type { Clip, Spur } from '../projekt/typen.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { belegungVon, spurFinden, spurFrei } from './platzierung.ts';
import type { Verbleib } from './zurueckgeblieben.ts';

/**
 * All clips after a change without closing. Subtitles that went along with their speaker go on a free track above their own
 * where they would now lie on something else.
 */
export function ausgewichene(
  tracks: readonly Spur[],
  verbleib: readonly Verbleib[],
): { neue: Spur[]; clips: Clip[] } {
  const clips = verbleib.flatMap(({ danach }) => danach);
  const bewegte = verbleib.flatMap(({ art, danach }) => (art === 'ganz' ? danach : []));
  if (!bewegte.length) return { neue: [], clips };
  const belegung = (liste: readonly Clip[]) => belegungVon({ tracks: [...tracks], clips: [...liste] });
  const feste = belegung(verbleib.flatMap(({ art, danach }) => (art === 'ganz' ? [] : danach)));
  const imWeg = bewegte.filter((clip) => !spurFrei(feste, clip.trackId, clip.start, clipEnde(clip)));
  if (!imWeg.length) return { neue: [], clips };

  const alle = belegung(clips);
  const verlegt = new Map(
    imWeg.map((clip) => {
      const eigene = { wunschSpur: clip.trackId, eigeneSpur: clip.trackId };
      const platz = spurFinden(alle, { art: 'video', ...eigene, start: clip.start, dauer: clipDauer(clip) });
      return [clip, { ...clip, trackId: platz.spurId }];
    }),
  );
  return { neue: alle.neue, clips: clips.map((clip) => verlegt.get(clip) ?? clip) };
}
