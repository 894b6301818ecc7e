/*
 * Turns a clip's handle values at a given clip time into the German texts for its place and size,
 * and an angle into one for its turn.
 */
import { griffwert } from '../../../lib/bild/griffwerte.ts';
import type { Clip, Rechteck } from '../../../lib/projekt/typen.ts';
import { zahlText } from '../../../ui/zahl.ts';

const prozent = (anteil: number) => `${zahlText(anteil * 100, 1)} %`;

/** Where a clip has come to while it is moved. */
export function zugText(clip: Clip, u: number, zelle: Rechteck): string {
  const x = griffwert(clip, 'x', u);
  const y = griffwert(clip, 'y', u);
  // Clips that aren't media get bare shares; the cell's size plays no part in their text.
  if (clip.type !== 'media') return `X: ${prozent(x)} · Y: ${prozent(y)} der Projektgröße`;
  const raum = clip.platz ? ['Feldbreite', 'Feldhöhe'] : ['Projektbreite', 'Projekthöhe'];
  // The value is a share of the cell's side: 0.25 in a cell 1920 wide gives 480 px, followed by
  // the 25 %.
  const weg = (wert: number, laenge: number, wovon: string) =>
    `${zahlText(wert * laenge, 0)} px (${prozent(wert)} der ${wovon})`;
  return `X: ${weg(x, zelle.b, raum[0]!)} · Y: ${weg(y, zelle.h, raum[1]!)}`;
}

/** How large a clip has become; titles and stickers show it themselves. */
export function groessenText(clip: Clip, u: number): string | undefined {
  if (clip.type !== 'media') return undefined;
  return `Größe: ${zahlText(griffwert(clip, 'groesse', u) * 100, 0)} % (Skalierung, kein Zuschnitt)`;
}

export const winkelText = (grad: number) => `Drehung: ${zahlText(grad, 0)}°`;
