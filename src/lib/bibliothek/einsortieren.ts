import { pfadteile } from '../medien/pfad.ts';
import type { Kategorie } from './kategorien.ts';
import type { Bibliotheksart } from './typen.ts';

/** What a folder's name says about the files in it; the first that fits counts. */
const ORDNER_HINWEIS: readonly [Kategorie, RegExp][] = [
  ['greenscreen', /green.?screen|chroma/i],
  ['meme', /\bmeme/i],
  ['overlay', /overlay|alpha|transparen/i],
  ['reaktion', /laugh|lach|reaction|reaktion/i],
  ['gaming', /\bmlg\b|gaming|game.?sound/i],
  ['soundeffekt', /sound.?effect|soundeffekt|\bsfx\b|effekte?\b/i],
  ['musik', /music|musik|\bbgm\b|song/i],
  ['bild', /image|bilder|\bpng\b|picture|foto/i],
  ['video', /video|clips?\b/i],
];

/** A sound can't be an overlay, and a still picture no sound effect, whatever the folder is called. */
const PASSEND: Record<Bibliotheksart, readonly Kategorie[]> = {
  audio: ['musik', 'soundeffekt', 'gaming', 'reaktion'],
  video: ['video', 'meme', 'greenscreen', 'overlay'],
  image: ['bild', 'overlay', 'meme'],
};

/** Shorter sounds are effects rather than music. */
const MUSIK_AB = 12;

/** The category that the folders of a path hint at, the innermost first. */
export function ausOrdnern(relativ: string): Kategorie | null {
  for (const ordner of pfadteile(relativ).slice(0, -1).reverse()) {
    const hinweis = ORDNER_HINWEIS.find(([, muster]) => muster.test(ordner));
    if (hinweis) return hinweis[0];
  }
  return null;
}

/**
 * The category of a file by its path below the library's folder, and where that says nothing, by what is certain about
 * the file itself. A green wall in the picture makes no green-screen element, so that one is never guessed.
 */
export function einsortieren(
  relativ: string,
  art: Bibliotheksart,
  { duration, hasAlpha }: { duration: number; hasAlpha: boolean },
): Kategorie {
  const hinweis = ausOrdnern(relativ);
  if (hasAlpha && (hinweis === 'bild' || hinweis === 'video')) return 'overlay';
  if (hinweis && PASSEND[art].includes(hinweis)) return hinweis;
  if (art === 'audio') return duration >= MUSIK_AB ? 'musik' : 'soundeffekt';
  if (hasAlpha) return 'overlay';
  return art === 'image' ? 'bild' : 'video';
}
