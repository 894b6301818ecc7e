import { einpassen } from '../formatwechsel/einpassen.ts';
import { formatGroesse } from '../projekt/ausgabeformate.ts';
import { felderSetzen } from '../projekt/felder.ts';
import type { Plankette, Schnittplan } from '../projekt/plantypen.ts';
import type { Clip, Medium, Projekt } from '../projekt/typen.ts';
import { zeitachseMit } from '../zeitachse/sequenzen.ts';

/** The frame of an ad, and how its takes lie in it. */

export type Bildform = Pick<Medium, 'width' | 'height'>;

/** 1 for an upright picture, −1 for a wide one; a square fits both. */
const form = ({ width, height }: Bildform) => Math.sign(height - width);

export const andereForm = (a: Bildform, b: Bildform): boolean => form(a) * form(b) < 0;

/** Whether some pictures are upright and others wide. */
export const gemischteFormen = (bilder: readonly Bildform[]): boolean =>
  new Set(bilder.map(form).filter(Boolean)).size > 1;

/** The shape of most pictures. */
export const formDerMeisten = (bilder: readonly Bildform[]): number =>
  Math.sign(bilder.reduce((summe, bild) => summe + form(bild), 0));

const gerade = (laenge: number) => 2 * Math.ceil(laenge / 2);

/**
 * An ad without a format of its own is upright or wide as most of its takes are. Within that the frame of the project's
 * film decides, once there is something in it; before, nobody has chosen one.
 */
export function anzeigenrahmen(
  projekt: Projekt,
  { format }: Pick<Schnittplan, 'format'>,
  { kette }: Pick<Plankette, 'kette'>,
): Bildform {
  const { clips, settings } = zeitachseMit(projekt, undefined) ?? projekt;
  const { width, height } = { ...settings, ...formatGroesse(format) };
  const bilder = kette.flatMap(({ assetId }) => {
    const medium = projekt.assets[assetId];
    return medium?.width && medium.height ? medium : [];
  });
  const gewollt = formDerMeisten(bilder);
  const erstes = bilder.find((bild) => form(bild) === gewollt);
  if (format || !erstes) return { width, height };
  if (!clips.length) return { width: gerade(erstes.width), height: gerade(erstes.height) };
  return gewollt * form({ width, height }) < 0 ? { width: height, height: width } : { width, height };
}

/**
 * A take in the frame. One of the other shape fills it, with its speaker in it: whole it would be a strip between black
 * bars.
 */
export function imRahmen(clip: Clip, medium: Medium | undefined, { width, height }: Bildform): Clip {
  if (!medium?.width || !medium.height || !andereForm(medium, { width, height })) return clip;
  const rahmen = { b: width, h: height };
  const wechsel = { alt: rahmen, neu: rahmen, fuellen: true, folgen: false };
  const motive = medium.motiv ? [{ t: 0, ...medium.motiv }] : [];
  const gefuellt = { ...clip };
  felderSetzen(gefuellt, einpassen(clip, { b: medium.width, h: medium.height }, wechsel, motive));
  return gefuellt;
}
