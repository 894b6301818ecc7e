import type { Clip, Projekt } from '../projekt/typen.ts';
import { jeSpur } from '../zeitachse/jespur.ts';

/** Share of the words of a text that another one has, too: those of one language share their little words. */
const GEMEINSAM = 0.2;

/** Words; of scripts without blanks between them each sign. */
const WORTE = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}]|[\p{L}\p{M}]+/gu;
const worte = (zeilen: readonly string[]): string[] => zeilen.join('\n').toLowerCase().match(WORTE) ?? [];

/** Whether two texts are in one language. They may say the same or not. */
function gleicheSprache(eine: readonly string[], andere: readonly string[]): boolean {
  const [a, b] = [worte(eine), worte(andere)];
  if (!a.length || !b.length) return true;
  const anteil = (liste: readonly string[], bekannte: ReadonlySet<string>) =>
    liste.filter((wort) => bekannte.has(wort)).length / liste.length;
  return Math.max(anteil(a, new Set(b)), anteil(b, new Set(a))) >= GEMEINSAM;
}

export const untertiteltexte = (clips: readonly Clip[]): string[] =>
  clips.map(({ text }) => text?.content ?? '');

/** The subtitles in sight. A hidden track holds a language for later. */
export function sichtbareUntertitel({ clips, tracks }: Pick<Projekt, 'clips' | 'tracks'>): Clip[] {
  const versteckt = new Set(tracks.filter(({ hidden }) => hidden).map(({ id }) => id));
  return clips.filter(({ istUntertitel, trackId }) => istUntertitel && !versteckt.has(trackId));
}

/** The subtitles in sight that are in the language of a text. Each track has one. */
export function untertitelInSprache(
  projekt: Pick<Projekt, 'clips' | 'tracks'>,
  zeilen: readonly string[],
): Clip[] {
  const spuren = jeSpur(sichtbareUntertitel(projekt), ({ trackId }) => trackId);
  return [...spuren.values()].filter((clips) => gleicheSprache(untertiteltexte(clips), zeilen)).flat();
}
