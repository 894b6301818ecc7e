import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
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

/**
 * Places copies of the clips in the clipboard so that the earliest one starts at a time. Those from one track go to one, and
 * what lay above others still does. `herkunft` has the tracks that the clips were copied from, which this timeline may lack.
 */
export function einfuegen(
  projekt: Projekt,
  ablage: readonly Clip[],
  zeit: Sekunden<'film'>,
  herkunft: ReadonlyMap<string, Spur> = new Map(),
): Einfuegung {
  const bekannt = ablage.filter((clip) => !clip.assetId || projekt.assets[clip.assetId]);
  const anfang = Math.min(...bekannt.map((clip) => clip.start));
  const belegung = belegungVon(projekt);
  const hier = new Map(projekt.tracks.map((spur) => [spur.id, spur]));
  /** Where the last copy from each track has gone. */
  const ziele = new Map<string, Spur>();
  let oberstes: Spur | undefined;
  let ausgewichen = 0;

  const sortiert = bekannt.toSorted((a, b) => a.start - b.start);
  const kopien = clipKopien(sortiert).map((kopie, i) => ({
    kopie,
    quelle: hier.get(kopie.trackId) ?? herkunft.get(sortiert[i]!.id),
  }));
  const vonUnten = kopien.toSorted((a, b) => (a.quelle?.index ?? 0) - (b.quelle?.index ?? 0));
  for (const { kopie, quelle } of vonUnten) {
    const spur = hier.get(kopie.trackId);
    const medium = kopie.assetId ? projekt.assets[kopie.assetId] : undefined;
    const art = quelle?.kind ?? (medium ? spurartFuer(medium) : 'video');
    const sichtbar = art === 'video' && !spur?.hidden;
    const ueber = sichtbar && oberstes && oberstes.index > (spur?.index ?? -1) ? oberstes : spur;
    const wunschSpur = (ziele.get(kopie.trackId) ?? ueber)?.id;
    const platz = spurFinden(belegung, {
      art,
      wunschSpur,
      eigeneSpur: spur?.hidden ? wunschSpur : spur?.id,
      start: zeit + kopie.start - anfang,
      dauer: clipDauer(kopie),
      film: kopie.type === 'media',
    });
    const ziel = belegung.tracks.find(({ id }) => id === platz.spurId)!;
    ziele.set(kopie.trackId, ziel);
    if (sichtbar && ziel.index > (oberstes?.index ?? -1)) oberstes = ziel;
    if (spur && ziel.id !== spur.id) ausgewichen++;
    Object.assign(kopie, { trackId: ziel.id, start: platz.start });
  }

  const clips = kopien.map(({ kopie }) => kopie);
  return {
    projekt: mitNeuenClips(projekt, clips, belegung.neue),
    clips,
    ausgewichen,
    ohneMedium: ablage.length - bekannt.length,
  };
}
