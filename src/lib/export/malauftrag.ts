import { maskenAktiv } from '../bild/masken.ts';
import type { Pixelmass } from '../bild/zelle.ts';
import { GANZES_BILD } from '../bild/zuschnitt.ts';
import { vfxAktiv, vfxBlickfeld, vfxInFfmpeg, vfxWerteBei } from '../effekte/vfxkette.ts';
import { unschaerfeBewegt } from '../farbe/korrektur.ts';
import type { Clip, Medium, Rechteck } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';

/** Pictures of a clip that only the page can finish on their way into a film: it has the graphics card. */
export interface Malauftrag {
  clip: Clip;
  medium: Medium;
  /** The project's frame. */
  rahmen: Pixelmass;
  /** Size of the clip's whole picture. */
  mass: Pixelmass;
  /** The pixels of it that are sent, four bytes each: no others are looked at. */
  teil: Rechteck;
  /** Size of what comes back: the part that the clip shows. */
  gezeigt: Pixelmass;
  /** Clip time of each picture. */
  zeiten: number[];
}

/**
 * What the page has to know of a clip's picture at clip time `u` to finish what shows of it, in shares of its size; the
 * picture is `form` times as wide as high.
 */
export function gesehenerTeil(clip: Clip, u: Sekunden<'clip'>, ausschnitt: Rechteck, form: number): Rechteck {
  // A model looks at everything, and with a green screen the effects come after the crop.
  if (clip.kiMaske?.an) return GANZES_BILD;
  return vfxBlickfeld(clip.chroma?.an ? [] : vfxWerteBei(clip, u), ausschnitt, form);
}

/** Whether effects find no transparent places: a clip without its background gets them last. */
const deckend = ({ masken, chroma }: Clip, medium: Medium | undefined) =>
  medium?.hasAlpha === false && !maskenAktiv(masken) && !chroma?.an;

/** Whether FFmpeg can't compute the picture of a media clip by itself, but only much more slowly with the page's help. */
export const brauchtMaler = (clip: Clip, medium: Medium | undefined): boolean =>
  (vfxAktiv(clip) && !vfxInFfmpeg(clip, deckend(clip, medium))) ||
  Boolean(clip.kiMaske?.an) ||
  unschaerfeBewegt(clip);
