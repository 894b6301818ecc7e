import type { Clip, Projekt } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { belegungVon, spurFinden } from '../zeitachse/platzierung.ts';
import { spurartFuer } from './bauen.ts';
import { clipKopien } from './kopieren.ts';
import { mitNeuenClips } from './patchen.ts';

/** The project after pasting, and what became of the clips. */
export interface Einfuegung {
  projekt: Projekt;
  clips: Clip[];
  /** Clips that found their own track taken. */
  ausgewichen: number;
  /** Clips left out because this project doesn't know their medium. */
  ohneMedium: number;
}

/** Places copies of the clips in the clipboard so that the earliest one starts at a time. */
export function einfuegen(
  projekt: Projekt,
  ablage: readonly Clip[],
  zeit: Sekunden<'film'>,
  vonTonspur: ReadonlySet<string> = new Set(),
): Einfuegung {
  const bekannt = ablage.filter((clip) => !clip.assetId || projekt.assets[clip.assetId]);
  const anfang = Math.min(...bekannt.map((clip) => clip.start));
  const belegung = belegungVon(projekt);
  let ausgewichen = 0;

  const sortiert = bekannt.toSorted((a, b) => a.start - b.start);
  const clips = clipKopien(sortiert).map((kopie, i) => {
    const spur = projekt.tracks.find((eine) => eine.id === kopie.trackId);
    const medium = kopie.assetId ? projekt.assets[kopie.assetId] : undefined;
    const platz = spurFinden(belegung, {
      art: spur?.kind ?? (vonTonspur.has(sortiert[i]!.id) ? 'audio' : medium ? spurartFuer(medium) : 'video'),
      wunschSpur: spur?.id ?? null,
      eigeneSpur: spur?.id ?? null,
      start: zeit + kopie.start - anfang,
      dauer: clipDauer(kopie),
      film: kopie.type === 'media',
    });
    if (spur && platz.grund !== 'wunsch') ausgewichen++;
    return { ...kopie, trackId: platz.spurId, start: platz.start };
  });

  return {
    projekt: mitNeuenClips(projekt, clips, belegung.neue),
    clips,
    ausgewichen,
    ohneMedium: ablage.length - bekannt.length,
  };
}
