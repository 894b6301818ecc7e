import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipDauer } from '../tempo/dauer.ts';
import {
  ausweichspur,
  type Belegung,
  belegungVon,
  darfAusweichen,
  mitNeuenSpuren,
  spurFinden,
  spurFrei,
  spurNeu,
  spurNutzbar,
  untersteBeschriftete,
} from '../zeitachse/platzierung.ts';

/** Start and track of some clips by clip id. */
export type Plaetze = ReadonlyMap<string, Pick<Clip, 'start' | 'trackId'>>;

/** The wished track if all clips fit on it, else the first one above where they do, else a new one. */
function gemeinsameSpur(
  belegung: Belegung,
  wunschSpur: string,
  plaetze: readonly { start: number; dauer: number; film: boolean }[],
): string {
  const { tracks, neue } = belegung;
  const wunsch = tracks.find(({ id }) => id === wunschSpur);
  // A group with titles of its own keeps them on top.
  const schrift = plaetze.every(({ film }) => film)
    ? plaetze
        .flatMap(({ start, dauer }) => untersteBeschriftete(belegung, wunsch, start, start + dauer) ?? [])
        .sort((a, b) => a.index - b.index)[0]
    : undefined;
  const freie = tracks.filter(
    (spur) =>
      spur.kind === wunsch?.kind &&
      spur.index >= wunsch.index &&
      (spur === wunsch || !schrift || spur.index < schrift.index) &&
      spurNutzbar(spur) &&
      darfAusweichen(wunsch, spur) &&
      plaetze.every(({ start, dauer }) =>
        (spur === wunsch ? spurFrei : ausweichspur)(belegung, spur.id, start, start + dauer),
      ),
  );
  const frei = freie.sort((a, b) => a.index - b.index)[0];
  if (frei) return frei.id;
  const spur = spurNeu(tracks, wunsch?.kind ?? 'video', schrift);
  tracks.push(spur);
  neue.push(spur);
  return spur.id;
}

/**
 * The project after some clips moved together by `versatz`, seen from where they stood before. The move
 * stops when the earliest one reaches 0. Clips on locked tracks stay, and the others make way for them.
 * With `wunschSpur` all of them leave their tracks for one that takes them together.
 */
export function gruppeVerschieben(
  projekt: Projekt,
  vorher: Plaetze,
  versatz: number,
  wunschSpur?: string,
): Projekt {
  const { tracks, clips } = projekt;
  const spuren = new Map(tracks.map((spur) => [spur.id, spur]));
  const bewegt = (clip: Clip) => vorher.has(clip.id) && !spuren.get(clip.trackId)?.locked;
  const weite = Math.max(versatz, -Math.min(...Array.from(vorher.values(), (platz) => platz.start)));
  const belegung = belegungVon(
    projekt,
    clips.filter(bewegt).map((clip) => clip.id),
  );

  const ziel =
    wunschSpur &&
    gemeinsameSpur(
      belegung,
      wunschSpur,
      clips.filter(bewegt).map((clip) => ({
        start: vorher.get(clip.id)!.start + weite,
        dauer: clipDauer(clip),
        film: clip.type === 'media',
      })),
    );

  const neueClips = clips.map((clip) => {
    const platz = vorher.get(clip.id);
    if (!platz || !bewegt(clip)) return clip;
    const { spurId, start } = spurFinden(belegung, {
      art: spuren.get(clip.trackId)?.kind ?? 'video',
      wunschSpur: ziel || platz.trackId,
      eigeneSpur: platz.trackId,
      start: platz.start + weite,
      dauer: clipDauer(clip),
      film: clip.type === 'media',
    });
    return { ...clip, trackId: spurId, start };
  });
  return { ...projekt, tracks: mitNeuenSpuren(tracks, belegung.neue), clips: neueClips };
}
