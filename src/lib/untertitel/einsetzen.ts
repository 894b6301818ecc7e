import { animationVoll } from '../animation/standard.ts';
import { halbeTexthoehe } from '../bild/sichereflaeche.ts';
import { mitNeuenClips } from '../clip/patchen.ts';
import type { ClipAnimation, TextStil } from '../projekt/stile.ts';
import type { Clip, Projekt, Spur, Untertitelzeile } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { textStilNormal } from '../text/stil.ts';
import { belegungVon, obersteBelegte, spurFinden } from '../zeitachse/platzierung.ts';
import { untertitelClip } from './clip.ts';
import { nieZugleich } from './gleichzeitig.ts';
import { sichtbareUntertitel } from './sprachen.ts';

const obersteVideospur = (tracks: readonly Spur[]): string | null =>
  tracks.filter(({ kind }) => kind === 'video').sort((a, b) => b.index - a.index)[0]?.id ?? null;

/** Lines that most subtitles have at most. */
const ZEILEN = 2;

/** The height at which new lines stand: over those of another language that are seen with them. */
function freieHoehe(projekt: Projekt, zeilen: readonly Untertitelzeile[], stil: Partial<TextStil>): number {
  const { height } = projekt.settings;
  const halb = halbeTexthoehe(stil, height, ZEILEN);
  return sichtbareUntertitel(projekt)
    .filter((clip) => zeilen.some(({ start, ende }) => start < clipEnde(clip) && ende > clip.start))
    .map(({ text = {}, posY }) => ({
      y: textStilNormal(text).y + posY,
      platz: halb + halbeTexthoehe(text, height, ZEILEN),
    }))
    .sort((a, b) => b.y - a.y)
    .reduce(
      (hoehe, { y, platz }) => (Math.abs(hoehe - y) < platz ? Math.max(halb, y - platz) : hoehe),
      textStilNormal(stil).y,
    );
}

/** The project with subtitles, on one track above what they belong to, which is new where none is free. */
export function untertitelLegen(
  projekt: Projekt,
  zeilen: readonly Untertitelzeile[],
  stil: Partial<TextStil>,
  animation?: Partial<ClipAnimation>,
): { projekt: Projekt; neue: Clip[] } {
  const { tracks, clips } = projekt;
  const belegung = belegungVon(projekt);
  const anfang = zeilen.reduce((frueh, zeile) => Math.min(frueh, zeile.start), Infinity);
  const ende = zeilen.reduce((spaet, zeile) => Math.max(spaet, zeile.ende), 0);
  const { spurId } = spurFinden(belegung, {
    art: 'video',
    // The film that is still to come belongs under its subtitles.
    wunschSpur: clips.length ? obersteBelegte(belegung, 'video', anfang, ende) : obersteVideospur(tracks),
    start: anfang,
    dauer: ende - anfang,
  });
  const aussehen = { ...stil, y: freieHoehe(projekt, zeilen, stil) };
  const neue = nieZugleich(zeilen).map((zeile, i, alle) => {
    const clip = untertitelClip(zeile, spurId, aussehen, alle[i + 1]);
    return animation ? { ...clip, animation: animationVoll(animation) } : clip;
  });
  return { projekt: mitNeuenClips(projekt, neue, belegung.neue), neue };
}
