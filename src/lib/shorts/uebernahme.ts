import { clipKopien } from '../clip/kopieren.ts';
import { gleich } from '../projekt/gleich.ts';
import type { Clip, Projekt, Sequenz, Spur } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { letztesEnde } from '../tempo/dauer.ts';
import { type Belegung, belegungVon, obersteBelegte, spurFrei, spurNeu } from '../zeitachse/platzierung.ts';
import { inAnderemRahmen } from './imfilm.ts';

/** Where a short goes in the open timeline: behind everything, at the playhead, or there on tracks of its own. */
export type Uebernahmeart = 'ende' | 'abspielkopf' | 'neueSpur';

const WO: Readonly<Record<Uebernahmeart, string>> = {
  ende: 'hinter allem Bestehenden',
  abspielkopf: 'ab dem Abspielkopf',
  neueSpur: 'auf neuen Spuren ab dem Abspielkopf',
};

/**
 * A track for each of the short's, in their order, so that what lay on top stays there. One that is locked, hidden or
 * taken at that time is passed over.
 */
function zielspuren(
  belegung: Belegung,
  { tracks }: Sequenz,
  clips: readonly Clip[],
  art: Uebernahmeart,
): ReadonlyMap<string, string> {
  const ziele = new Map<string, string>();
  for (const kind of ['video', 'audio'] as const) {
    // Under a picture that is there already nobody would see the short.
    const anfang = Math.min(...clips.map(({ start }) => start));
    const darunter = kind === 'video' ? obersteBelegte(belegung, kind, anfang, letztesEnde(clips)) : null;
    let unten = belegung.tracks.find(({ id }) => id === darunter)?.index ?? -1;
    const belegte = tracks.filter(
      (spur) => spur.kind === kind && clips.some(({ trackId }) => trackId === spur.id),
    );
    for (const { id } of belegte.sort((a, b) => a.index - b.index)) {
      const eigene = clips.filter(({ trackId }) => trackId === id);
      const [von, bis] = [Math.min(...eigene.map(({ start }) => start)), letztesEnde(eigene)];
      const passt = (spur: Spur) =>
        spur.kind === kind &&
        spur.index > unten &&
        !spur.locked &&
        !spur.hidden &&
        spurFrei(belegung, spur.id, von, bis);
      let ziel =
        art === 'neueSpur' ? undefined : belegung.tracks.filter(passt).sort((a, b) => a.index - b.index)[0];
      if (!ziel) {
        ziel = spurNeu(belegung.tracks, kind);
        belegung.tracks.push(ziel);
        belegung.neue.push(ziel);
      }
      unten = ziel.index;
      ziele.set(id, ziel.id);
    }
  }
  return ziele;
}

/** What of a recording a clip shows; where that lies depends on the frame. */
const gezeigtes = ({ assetId, in: von, out: bis, zuschnitt, platz }: Clip) => ({
  assetId,
  von,
  bis,
  zuschnitt,
  fuellen: platz?.fuellen ?? false,
});

/** Whether a timeline has a short already, with the same parts of the recording. */
export function hatShort({ clips }: Pick<Projekt, 'clips'>, short: Pick<Sequenz, 'clips'>): boolean {
  const da = clips.filter(({ shortsGruppe }) => shortsGruppe).map(gezeigtes);
  const eigene = short.clips.filter(({ shortsGruppe }) => shortsGruppe).map(gezeigtes);
  return eigene.length > 0 && eigene.every((eines) => da.some((anderes) => gleich(anderes, eines)));
}

/** The project with a copy of a short in its open timeline, and what happened in words; null for an empty short. */
export function shortUebernommen(
  projekt: Projekt,
  short: Sequenz,
  art: Uebernahmeart,
  playhead: Sekunden<'film'>,
): { projekt: Projekt; text: string } | null {
  if (!short.clips.length) return null;
  const beginn = art === 'ende' ? letztesEnde(projekt.clips) : Math.max(0, playhead);
  const versatz = beginn - Math.min(...short.clips.map(({ start }) => start));
  const gelegt = inAnderemRahmen(clipKopien(short.clips), short.settings, projekt.settings);
  const kopien = gelegt.map((clip) => ({ ...clip, start: clip.start + versatz }));
  const belegung = belegungVon(projekt);
  const ziele = zielspuren(belegung, short, kopien, art);
  const clips = kopien.map((clip) => ({ ...clip, trackId: ziele.get(clip.trackId)! }));

  const laenge = letztesEnde(clips) - beginn;
  const neue = belegung.neue.length;
  const text = `${clips.length} Clip(s), ${laenge.toFixed(1)} s, ${WO[art]} bei ${beginn.toFixed(1)} s.`;
  return {
    projekt: { ...projekt, tracks: belegung.tracks, clips: [...projekt.clips, ...clips] },
    text: neue ? `${text} ${neue} neue Spur(en).` : text,
  };
}
