import { begrenzt } from '../begrenzt.ts';
import type { Pixelmass } from '../bild/zelle.ts';
import type { Clippatch } from '../clip/patchen.ts';
import { hatAusgang } from '../keyframes/karte.ts';
import type { StickerStil } from '../projekt/stile.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { linienlaenge } from '../sticker/standard.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { textStilNormal } from '../text/stil.ts';
import { kurzeKante } from '../textvorlagen/vorlage.ts';
import { istGesperrt } from '../zeitachse/sperre.ts';
import { kleinererText, textInRahmen } from './titel.ts';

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

/** A bar that keeps its length in pixels, and its distance from the side of the frame. */
function balkenInRahmen(sticker: StickerStil, alt: Pixelmass, neu: Pixelmass, hoeher: number): StickerStil {
  const { x } = sticker;
  const laenge = linienlaenge(sticker);
  if (!laenge) return sticker;
  const rand = ((laenge * hoeher * neu.h) / neu.b - (laenge * alt.h) / alt.b) / 2;
  return {
    ...sticker,
    laenge: laenge * hoeher,
    x: begrenzt(x < 0.5 ? x + rand : x > 0.5 ? x - rand : x, 0, 1),
  };
}

/** Height of a title or sticker in its frame. */
const hoeheVon = ({ text, sticker }: Clip): number => sticker?.y ?? textStilNormal(text ?? {}).y;

/**
 * The middle heights of what comes in and goes out together, such as the parts of a lower third: in another frame they
 * stay about that.
 */
export function kompositionsmitten(clips: readonly Clip[]): ReadonlyMap<Clip, number> {
  const gruppen: { ende: number; teile: Clip[] }[] = [];
  for (const clip of clips.toSorted((a, b) => a.start - b.start)) {
    if (!(clip.text || clip.sticker) || !hatAusgang(clip)) continue;
    const letzte = gruppen.at(-1);
    if (letzte && clip.start < letzte.ende) {
      letzte.teile.push(clip);
      letzte.ende = Math.max(letzte.ende, clipEnde(clip));
    } else gruppen.push({ ende: clipEnde(clip), teile: [clip] });
  }
  return new Map(
    gruppen.flatMap(({ teile }) => {
      const mitte = teile.reduce((summe, teil) => summe + hoeheVon(teil), 0) / teile.length;
      return teile.map((teil) => [teil, mitte] as const);
    }),
  );
}

/** What a frame of another shape makes of titles and stickers. */
export interface Rahmenwechsel {
  alt: Pixelmass;
  neu: Pixelmass;
  /** How much larger pictures get, and stickers with them. */
  faktor: number;
  mitten: ReadonlyMap<Clip, number>;
}

/** What to write into a title or sticker that gets a frame of another shape. */
export function auflageInRahmen(clip: Clip, { alt, neu, faktor, mitten }: Rahmenwechsel): Partial<Clip> {
  const { text, sticker, kf } = clip;
  const kurz = kurzeKante(neu.b, neu.h) / kurzeKante(alt.b, alt.h);
  const [breiter, hoeher] = [(kurz * alt.b) / neu.b, (kurz * alt.h) / neu.h];
  const weiter = (feld: 'posX' | 'posY', mal: number) =>
    kf?.[feld] && { [feld]: kf[feld].map((punkt) => ({ ...punkt, v: punkt.v * mal })) };
  const mitte = mitten.get(clip);
  if (mitte !== undefined) {
    const y = mitte + (hoeheVon(clip) - mitte) * hoeher;
    return {
      kf: { ...kf, ...weiter('posX', breiter), ...weiter('posY', hoeher) },
      ...(text && { text: { ...kleinererText(text, kurz), y } }),
      ...(sticker && {
        sticker: {
          ...balkenInRahmen(sticker, alt, neu, hoeher),
          y,
          groesse: sticker.groesse * hoeher,
          strichstaerke: sticker.strichstaerke * hoeher,
        },
      }),
    };
  }
  if (text) return { text: textInRahmen(text, alt, neu) };
  if (!sticker) return {};
  if (linienlaenge(sticker) && sticker.strichstaerke >= BALKEN)
    return {
      sticker: balkenInRahmen(sticker, alt, neu, hoeher),
      ...(kf?.posX && { kf: { ...kf, ...weiter('posX', breiter) } }),
    };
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
  const wechsel = { alt, neu, faktor, mitten: kompositionsmitten(clips) };
  return clips.flatMap((clip) =>
    (clip.text || clip.sticker) && !gesperrt(clip)
      ? [{ id: clip.id, patch: auflageInRahmen(clip, wechsel) }]
      : [],
  );
}
