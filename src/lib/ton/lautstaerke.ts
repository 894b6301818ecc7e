import { prozentText } from '../anzeige/werte.ts';
import { begrenzt } from '../begrenzt.ts';
import { geber } from '../clip/geber.ts';
import { eingeblendet } from '../einblenden.ts';
import { clipWert } from '../keyframes/clipwert.ts';
import { kfListe } from '../keyframes/liste.ts';
import type { Clip } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer, clipEnde } from '../tempo/dauer.ts';
import { DUCK_RAMPE, duckFaktor, duckFenster, type Tonprojekt } from './ducking.ts';
import { istHoerbar } from './stumm.ts';

/** A clip can be made twice as loud as its file. */
export const LAUTESTE = 2;

/** A clip made louder by a step. Where its volume has keyframes only those are heard: they all go along. */
export function lauter({ volume = 1, kf }: Clip, schritt: number): Pick<Clip, 'volume' | 'kf'> {
  const neu = (wert: number) => Math.round(begrenzt(wert + schritt, 0, LAUTESTE) * 1000) / 1000;
  const verlauf = kfListe({ kf }, 'volume').map((punkt) => ({ ...punkt, v: neu(punkt.v) }));
  return { volume: neu(volume), ...(verlauf.length > 0 && { kf: { ...kf, volume: verlauf } }) };
}

/** What the status line says of such a step with keyframes. */
export const keyframesLauterText = (schritt: number): string =>
  `Lautstärke der Keyframes ${schritt < 0 ? '−' : '+'}${prozentText(Math.abs(schritt))}`;

/** How loud a clip is heard over its time. */
export interface Lautstaerke {
  /** Factor at a clip time. */
  bei: (u: Sekunden<'clip'>) => number;
  /** Clip times at which it may bend or jump; between them it runs smoothly. */
  knicke: () => number[];
}

/**
 * Who is heard how loud, in monitor and film alike: the clip's own volume, its fades, and what speech over it leaves.
 * Null when nothing of it is heard. A clip that shares the sound of another adds none of its own.
 */
export function clipLautstaerke(clip: Clip, projekt: Tonprojekt): Lautstaerke | null {
  if (!istHoerbar(projekt)(clip)) return null;
  const { start, fadeIn, fadeOut, teiltMit } = clip;
  const dauer = clipDauer(clip);
  const fenster = clip.ducking ? duckFenster(projekt, clip) : [];
  const partner = teiltMit ? projekt.clips.filter(({ id }) => id === teiltMit) : [];
  return {
    bei(u) {
      if (teiltMit && geber(projekt, clip, start + u)) return 0;
      const blende = eingeblendet(u, fadeIn) * eingeblendet(dauer - u, fadeOut);
      const wert = begrenzt(clipWert(clip, 'volume', u), 0, LAUTESTE) * blende;
      return fenster.length ? wert * duckFaktor(fenster, u) : wert;
    },
    knicke: () => [
      ...[0, fadeIn, dauer - fadeOut, dauer],
      ...kfListe(clip, 'volume').map(({ t }) => t),
      ...fenster.flatMap(([von, bis]) => [von - DUCK_RAMPE, von, bis, bis + DUCK_RAMPE]),
      ...partner.flatMap((anderer) => [anderer.start - start, clipEnde(anderer) - start]),
    ],
  };
}
