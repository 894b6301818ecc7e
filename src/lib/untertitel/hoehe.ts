import { halbeTexthoehe } from '../bild/sichereflaeche.ts';
import type { TextStil } from '../projekt/stile.ts';
import type { Clip, Projekt, Untertitelzeile } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { textStilNormal } from '../text/stil.ts';
import { sichtbareUntertitel } from './sprachen.ts';

/** Lines that most subtitles have at most. */
const ZEILEN = 2;

const hoeheVon = ({ text, posY }: Clip): number => textStilNormal(text ?? {}).y + posY;

/** The height at which lines stand clear of all subtitles that are seen with them: where they should, or above those. */
export function freieHoehe(
  projekt: Projekt,
  zeilen: readonly Pick<Untertitelzeile, 'start' | 'ende'>[],
  stil: Partial<TextStil>,
): number {
  const { height } = projekt.settings;
  const halb = halbeTexthoehe(stil, height, ZEILEN);
  return sichtbareUntertitel(projekt)
    .filter((clip) => zeilen.some(({ start, ende }) => start < clipEnde(clip) && ende > clip.start))
    .map((clip) => ({ y: hoeheVon(clip), platz: halb + halbeTexthoehe(clip.text ?? {}, height, ZEILEN) }))
    .sort((a, b) => b.y - a.y)
    .reduce(
      (hoehe, { y, platz }) => (Math.abs(hoehe - y) < platz ? Math.max(halb, y - platz) : hoehe),
      textStilNormal(stil).y,
    );
}

/**
 * By how much the subtitles of a track have to move so that they stand clear of all others: two languages that are shown
 * together at last may have one place.
 */
export function ausweichweg(projekt: Projekt, spurId: string): number {
  const alle = sichtbareUntertitel(projekt);
  const eigene = alle.filter(({ trackId }) => trackId === spurId);
  const [erster] = eigene;
  if (!erster) return 0;
  const andere = { ...projekt, clips: alle.filter(({ trackId }) => trackId !== spurId) };
  const zeilen = eigene.map((clip) => ({ start: clip.start, ende: clipEnde(clip) }));
  const y = hoeheVon(erster);
  return freieHoehe(andere, zeilen, { ...erster.text, y }) - y;
}
