import { maskenAktiv } from '../bild/masken.ts';
import type { Pixelmass } from '../bild/zelle.ts';
import { clipSchritte } from '../effekte/looks.ts';
import { vfxAktiv, vfxInFfmpeg } from '../effekte/vfxkette.ts';
import { unschaerfeBewegt } from '../farbe/korrektur.ts';
import type { Clip, Medium } from '../projekt/typen.ts';

/** Pictures of a clip that only the page can finish on their way into a film: it has the graphics card. */
export interface Malauftrag {
  clip: Clip;
  medium: Medium;
  /** The project's frame. */
  rahmen: Pixelmass;
  /** Size of the pictures; each pixel has four bytes. */
  mass: Pixelmass;
  /** Size of what comes back: the part that the clip shows. */
  gezeigt: Pixelmass;
  /** Clip time of each picture. */
  zeiten: number[];
}

/** Looks that spread colours; beside a cut-out edge they must not spread what was cut away. */
const verwischt = (clip: Clip) => clipSchritte(clip).some(([art]) => art === 'blur' || art === 'sharpen');

/** Whether effects find no transparent places: a clip without its background gets them last. */
const deckend = ({ masken, chroma }: Clip, medium: Medium | undefined) =>
  medium?.hasAlpha === false && !maskenAktiv(masken) && !chroma?.an;

/** Whether FFmpeg can't compute the picture of a media clip by itself, but only much more slowly with the page's help. */
export const brauchtMaler = (clip: Clip, medium: Medium | undefined): boolean =>
  (vfxAktiv(clip) && !vfxInFfmpeg(clip, deckend(clip, medium))) ||
  Boolean(clip.kiMaske?.an) ||
  unschaerfeBewegt(clip) ||
  ((clip.chroma?.an === true || maskenAktiv(clip.masken)) && verwischt(clip));
