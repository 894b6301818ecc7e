import { animationVoll } from '../animation/standard.ts';
import type { ClipAnimation, TextStil } from '../projekt/stile.ts';
import type { Clip, Spur, Untertitelzeile } from '../projekt/typen.ts';
import { belegungVon, obersteBelegte, spurFinden } from '../zeitachse/platzierung.ts';
import type { Zeitachseninhalt } from '../zeitachse/sequenzen.ts';
import { untertitelClip } from './clip.ts';

const obersteVideospur = (tracks: readonly Spur[]): string | null =>
  tracks.filter(({ kind }) => kind === 'video').sort((a, b) => b.index - a.index)[0]?.id ?? null;

/** The clips of subtitles, on one track above what they belong to, and all tracks, with a new one where none is free. */
export function untertitelLegen(
  { tracks, clips }: Pick<Zeitachseninhalt, 'tracks' | 'clips'>,
  zeilen: readonly Untertitelzeile[],
  stil: Partial<TextStil>,
  animation?: Partial<ClipAnimation>,
): { tracks: Spur[]; neue: Clip[] } {
  const belegung = belegungVon({ tracks, clips });
  const anfang = zeilen.reduce((frueh, zeile) => Math.min(frueh, zeile.start), Infinity);
  const ende = zeilen.reduce((spaet, zeile) => Math.max(spaet, zeile.ende), 0);
  const { spurId } = spurFinden(belegung, {
    art: 'video',
    // The film that is still to come belongs under its subtitles.
    wunschSpur: clips.length ? obersteBelegte(belegung, 'video', anfang, ende) : obersteVideospur(tracks),
    start: anfang,
    dauer: ende - anfang,
  });
  const neue = zeilen
    .toSorted((a, b) => a.start - b.start)
    .map((zeile, i, alle) => {
      const clip = untertitelClip(zeile, spurId, stil, alle[i + 1]);
      return animation ? { ...clip, animation: animationVoll(animation) } : clip;
    });
  return { tracks: belegung.tracks, neue };
}
