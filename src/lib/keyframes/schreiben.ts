import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { hatKf, type KfFeld, kfListe, kfSetzen } from './liste.ts';

/**
 * The fields to write so that properties of a clip have new values at a clip time: a keyframe there for each one that
 * has any, else the plain value.
 */
export function werteFelder(
  clip: Clip,
  zeit: Sekunden<'clip'>,
  werte: Partial<Record<KfFeld, number>>,
): Partial<Clip> {
  const alle = Object.entries(werte) as [KfFeld, number][];
  const bewegte = alle.filter(([feld]) => hatKf(clip, feld));
  const feste = Object.fromEntries(alle.filter(([feld]) => !hatKf(clip, feld)));
  if (!bewegte.length) return feste;
  const listen = bewegte.map(([feld, wert]) => [feld, kfSetzen(kfListe(clip, feld), zeit, wert)]);
  return { ...feste, kf: { ...clip.kf, ...Object.fromEntries(listen) } };
}
