import { sichtbareClips } from '../export/filmclips.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';

/** The subtitles that a film shows, in their order. */
export const untertitelClips = (projekt: Pick<Projekt, 'clips' | 'tracks'>): Clip[] =>
  sichtbareClips(projekt)
    .filter(({ istUntertitel, text }) => istUntertitel && text?.content)
    .sort((a, b) => a.start - b.start);

function zeitstempel(sekunden: number): string {
  const ms = Math.max(0, Math.round(sekunden * 1000));
  const teil = (einheit: number, grenze: number) =>
    String(Math.floor(ms / einheit) % grenze).padStart(2, '0');
  return `${teil(3_600_000, 100)}:${teil(60_000, 60)}:${teil(1000, 60)},${String(ms % 1000).padStart(3, '0')}`;
}

/** The subtitles of a timeline as a file that every player reads. */
export const untertitelSrt = (projekt: Pick<Projekt, 'clips' | 'tracks'>): string =>
  untertitelClips(projekt)
    .map(
      (clip, i) =>
        `${i + 1}\n${zeitstempel(clip.start)} --> ${zeitstempel(clipEnde(clip))}\n${clip.text!.content}\n`,
    )
    .join('\n');
