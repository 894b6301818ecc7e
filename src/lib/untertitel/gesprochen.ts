import type { Clip, Projekt, Untertitelzeile } from '../projekt/typen.ts';
import { ohneWiederholung, type Sprachzeile } from '../sprache/zeilen.ts';
import { quelleZuClipZeit } from '../tempo/zeiten.ts';
import { istHoerbar } from '../ton/stumm.ts';

/** What a clip says. It keeps the seconds of its file, so that it stays with its words until it is inserted. */
export interface Clipzeile extends Sprachzeile {
  clipId: string;
  assetId: string;
}

/** Volume up to which nothing is heard. */
const UNHOERBAR = 0.01;
/** Seconds of its file below which the rest of a line says nothing. */
const KUERZESTER_REST = 0.15;

/**
 * The clips whose speech becomes captions, by time: the selected ones that are heard, else those on video tracks, else
 * all.
 */
export function sprechendeClips(
  projekt: Pick<Projekt, 'clips' | 'tracks' | 'assets'>,
  auswahl: readonly string[],
): Clip[] {
  const hoerbar = projekt.clips.filter(istHoerbar(projekt)).filter(({ volume }) => volume > UNHOERBAR);
  const gewaehlte = new Set(auswahl);
  const videospuren = new Set(projekt.tracks.filter(({ kind }) => kind === 'video').map(({ id }) => id));
  const [erste = hoerbar] = [
    hoerbar.filter(({ id }) => gewaehlte.has(id)),
    hoerbar.filter(({ trackId }) => videospuren.has(trackId)),
  ].filter((liste) => liste.length > 0);
  return erste.toSorted((a, b) => a.start - b.start);
}

/** The lines that clips still play, each where its clip says it now, by time. */
export function zeilenImFilm(
  zeilen: readonly Clipzeile[],
  clips: readonly Clip[],
): (Sprachzeile<'film'> & { zeile: Clipzeile })[] {
  const nachId = new Map(clips.map((clip) => [clip.id, clip]));
  return zeilen
    .flatMap((zeile) => {
      const clip = nachId.get(zeile.clipId);
      if (!clip || clip.assetId !== zeile.assetId) return [];
      const [von, bis] = [Math.max(zeile.von, clip.in), Math.min(zeile.bis, clip.out)];
      if (bis - von < KUERZESTER_REST) return [];
      return {
        von: clip.start + quelleZuClipZeit(clip, von),
        bis: clip.start + quelleZuClipZeit(clip, bis),
        text: zeile.text,
        zeile,
      };
    })
    .sort((a, b) => a.von - b.von);
}

/** The lines without those that several clips say at once, such as two cameras. */
export const ohneDoppelte = (zeilen: readonly Clipzeile[], clips: readonly Clip[]): Clipzeile[] =>
  ohneWiederholung(zeilenImFilm(zeilen, clips)).map(({ zeile }) => zeile);

/** The subtitles that the lines become. */
export const alsUntertitel = (zeilen: readonly Clipzeile[], clips: readonly Clip[]): Untertitelzeile[] =>
  zeilenImFilm(zeilen, clips).flatMap(({ von, bis, text }) =>
    text.trim() ? { start: von, ende: bis, text: text.trim() } : [],
  );
