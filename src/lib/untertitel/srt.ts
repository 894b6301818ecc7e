import { bildspuren } from '../bild/bildspuren.ts';
import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { KEINE_MARKE } from './lesen.ts';

/** The subtitles of one track, by time. */
interface Untertitelspur {
  spur: Spur;
  clips: Clip[];
}

/**
 * The subtitles that belong beside a film, by track, since each holds a language: those that it shows. Where it shows none,
 * those of hidden tracks: then the file is all that the viewers get.
 */
export function untertitelspuren({ clips, tracks }: Pick<Projekt, 'clips' | 'tracks'>): Untertitelspur[] {
  const spuren = tracks
    .map((spur) => ({
      spur,
      clips: clips
        .filter(({ trackId, istUntertitel, disabled, text }) => {
          return trackId === spur.id && istUntertitel && !disabled && text?.content.trim();
        })
        .sort((a, b) => a.start - b.start),
    }))
    .filter((eine) => eine.clips.length > 0);
  const imBild = new Set(bildspuren({ tracks }));
  const gezeigte = spuren.filter(({ spur }) => imBild.has(spur));
  return gezeigte.length ? gezeigte : spuren;
}

function zeitstempel(sekunden: number): string {
  const ms = Math.max(0, Math.round(sekunden * 1000));
  const teil = (einheit: number, grenze: number) =>
    String(Math.floor(ms / einheit) % grenze).padStart(2, '0');
  return `${teil(3_600_000, 100)}:${teil(60_000, 60)}:${teil(1000, 60)},${String(ms % 1000).padStart(3, '0')}`;
}

/** Where players would see a mark, such as "<b>". */
const WIE_MARKE = /<(?=[/a-z])/gi;

/** The words of a cue as a file can hold them. A blank line would end it. */
const gesagt = (text: string): string =>
  text
    .split(/\r\n|\r|\n/)
    .filter((zeile) => zeile.trim())
    .join('\n')
    .replace(WIE_MARKE, `<${KEINE_MARKE}`);

/** Subtitles as a file that every player reads. */
export const untertitelSrt = (clips: readonly Clip[]): string =>
  clips
    .map(
      (clip, i) =>
        `${i + 1}\n${zeitstempel(clip.start)} --> ${zeitstempel(clipEnde(clip))}\n${gesagt(clip.text!.content)}\n`,
    )
    .join('\n');
