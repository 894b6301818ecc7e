import { animationVoll } from '../animation/standard.ts';
import { inSichererFlaeche } from '../bild/sichereflaeche.ts';
import { mitNeuenClips } from '../clip/patchen.ts';
import type { ClipAnimation, TextStil } from '../projekt/stile.ts';
import type { Clip, Projekt, Spur, Untertitelzeile } from '../projekt/typen.ts';
import { belegungVon, obersteBelegte, spurFinden, spurFrei } from '../zeitachse/platzierung.ts';
import { untertitelClip } from './clip.ts';
import { nieZugleich } from './gleichzeitig.ts';
import { freieHoehe } from './hoehe.ts';
import { untertitelUeberNamen } from './nebennamen.ts';

const obersteVideospur = (tracks: readonly Spur[]): string | null =>
  tracks.filter(({ kind }) => kind === 'video').sort((a, b) => b.index - a.index)[0]?.id ?? null;

/**
 * The project with subtitles where a phone shows all of them, on one track over the film; it is new where none is free.
 * `spur` has others in their language: they go between those if there is room.
 */
export function untertitelLegen(
  projekt: Projekt,
  zeilen: readonly Untertitelzeile[],
  stil: Partial<TextStil>,
  animation?: Partial<ClipAnimation>,
  spur?: string,
): { projekt: Projekt; neue: Clip[] } {
  const { tracks, clips, settings } = projekt;
  const belegung = belegungVon(projekt);
  const anfang = zeilen.reduce((frueh, zeile) => Math.min(frueh, zeile.start), Infinity);
  const ende = zeilen.reduce((spaet, zeile) => Math.max(spaet, zeile.ende), 0);
  const zwischen =
    spur !== undefined && zeilen.every((zeile) => spurFrei(belegung, spur, zeile.start, zeile.ende));
  const { spurId } = zwischen
    ? { spurId: spur }
    : spurFinden(belegung, {
        art: 'video',
        // The film that is still to come belongs under its subtitles.
        wunschSpur: clips.length ? obersteBelegte(belegung, 'video', anfang, ende) : obersteVideospur(tracks),
        start: anfang,
        dauer: ende - anfang,
        untertitel: true,
      });
  const sicher = inSichererFlaeche(stil, settings);
  const aussehen = { ...sicher, y: freieHoehe(projekt, zeilen, sicher) };
  const neue = nieZugleich(zeilen).map((zeile, i, alle) => {
    const clip = untertitelClip(zeile, spurId, aussehen, alle[i + 1]);
    return {
      ...clip,
      text: inSichererFlaeche(clip.text!, settings),
      ...(animation && { animation: animationVoll(animation) }),
    };
  });
  const gelegte = untertitelUeberNamen(projekt, neue);
  return { projekt: mitNeuenClips(projekt, gelegte, belegung.neue), neue: gelegte };
}
