import { begrenzt } from '../begrenzt.ts';
import type { Pixelmass } from '../bild/zelle.ts';
import type { Clippatch } from '../clip/patchen.ts';
import type { StickerStil } from '../projekt/stile.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { linienlaenge } from '../sticker/standard.ts';
import { kurzeKante } from '../textvorlagen/vorlage.ts';
import { istGesperrt } from '../zeitachse/sperre.ts';
import { textInRahmen } from './titel.ts';

/** Heights of stickers, in shares of the frame. */
const STICKERMASS = { min: 0.02, max: 1.4 };

/** A sticker that keeps its size beside the picture; its lengths are shares of the frame's height. */
export function kleinererSticker(sticker: StickerStil, faktor: number): StickerStil {
  const laenge = (wert: number) => begrenzt(wert * faktor, STICKERMASS.min, STICKERMASS.max);
  return {
    ...sticker,
    groesse: laenge(sticker.groesse),
    ...(sticker.laenge && { laenge: laenge(sticker.laenge) }),
  };
}

/** From this thickness on, in shares of the frame's height, a line is a bar that carries text. */
const BALKEN = 0.05;

/** A bar that carries text stays as long as that needs, and as far from its side of the frame. */
function balkenInRahmen(
  { kf }: Clip,
  sticker: StickerStil & { laenge: number },
  alt: Pixelmass,
  neu: Pixelmass,
): Partial<Clip> {
  const kurz = kurzeKante(neu.b, neu.h) / kurzeKante(alt.b, alt.h);
  const laenge = (sticker.laenge * alt.h * kurz) / neu.h;
  const [vorher, nachher] = [(sticker.laenge * alt.h) / alt.b, (laenge * neu.h) / neu.b];
  const { x } = sticker;
  const rand = (nachher - vorher) / 2;
  const weiter = (kurz * alt.b) / neu.b;
  const posX = kf?.posX?.map((punkt) => ({ ...punkt, v: punkt.v * weiter }));
  return {
    sticker: { ...sticker, laenge, x: begrenzt(x < 0.5 ? x + rand : x > 0.5 ? x - rand : x, 0, 1) },
    ...(posX && { kf: { ...kf, posX } }),
  };
}

/** What to write into a title or sticker that gets a frame of another shape; `faktor` is how much larger pictures get. */
export function auflageInRahmen(clip: Clip, alt: Pixelmass, neu: Pixelmass, faktor: number): Partial<Clip> {
  const { text, sticker } = clip;
  if (text) return { text: textInRahmen(text, alt, neu) };
  if (!sticker) return {};
  const laenge = linienlaenge(sticker);
  if (laenge && sticker.strichstaerke >= BALKEN)
    return balkenInRahmen(clip, { ...sticker, laenge }, alt, neu);
  return { sticker: kleinererSticker(sticker, (faktor * alt.h) / neu.h) };
}

/** The same for all titles and stickers of a timeline. Those on locked tracks stay. */
export function auflagenPatches(
  { clips, tracks, settings }: Pick<Projekt, 'clips' | 'tracks' | 'settings'>,
  neu: Pixelmass,
): Clippatch[] {
  const gesperrt = istGesperrt(tracks);
  const alt = { b: settings.width, h: settings.height };
  // Whoever only tries a format finds all as it was when he goes back.
  const faktor = kurzeKante(neu.b, neu.h) / kurzeKante(alt.b, alt.h);
  return clips.flatMap((clip) =>
    (clip.text || clip.sticker) && !gesperrt(clip)
      ? [{ id: clip.id, patch: auflageInRahmen(clip, alt, neu, faktor) }]
      : [],
  );
}
