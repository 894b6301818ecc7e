import { clipWert } from '../keyframes/clipwert.ts';
import { linearisiere } from '../keyframes/linear.ts';
import { kfListe, wertAus } from '../keyframes/liste.ts';
import { aufMillisekunden } from '../medien/zeit.ts';
import type { Clip, Keyframe } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer } from '../tempo/dauer.ts';
import { quelleZuClipZeit } from '../tempo/zeiten.ts';
import { STUMM_RAMPE } from './schimpfwoerter.ts';

interface Dateistelle {
  von: Sekunden<'datei'>;
  bis: Sekunden<'datei'>;
}

/** Those spots of a file that a clip plays. */
export const stellenImClip = <S extends Dateistelle>(clip: Clip, stellen: readonly S[]): S[] =>
  stellen.filter(({ von, bis }) => bis > clip.in && von < clip.out);

/** Whether nothing is heard of a spot that a clip plays. */
export function stelleStumm(clip: Clip, { von, bis }: Dateistelle): boolean {
  const mitte = (Math.max(von, clip.in) + Math.min(bis, clip.out)) / 2;
  return clipWert(clip, 'volume', quelleZuClipZeit(clip, mitte)) === 0;
}

/** The spots in clip time, where fast clips bring them together. */
function stummeZeiten(clip: Clip, stellen: readonly Dateistelle[]): [Sekunden<'clip'>, Sekunden<'clip'>][] {
  const ende = clipDauer(clip);
  const zeiten: [number, number][] = [];
  const sortiert = stellenImClip(clip, stellen).toSorted((a, b) => a.von - b.von);
  for (const stelle of sortiert) {
    const von = Math.max(0, quelleZuClipZeit(clip, stelle.von));
    const schluss = quelleZuClipZeit(clip, stelle.bis);
    // What is left of the clip then is no longer than a ramp.
    const bis = schluss > ende - STUMM_RAMPE ? ende : schluss;
    const vorige = zeiten.at(-1);
    // Less between them is no room for both ramps.
    if (vorige && von - vorige[1] <= 2 * STUMM_RAMPE) vorige[1] = Math.max(vorige[1], bis);
    else zeiten.push([von, bis]);
  }
  return zeiten;
}

/** Keyframes for the volume of a clip that is silent at some spots of its file, and elsewhere as loud as before. */
export function stummKeyframes(clip: Clip, stellen: readonly Dateistelle[]): Keyframe[] {
  const ende = clipDauer(clip);
  const alte = kfListe(clip, 'volume');
  // New points would bend a curve or end a hold: straight lines stay what they are.
  const gerade = alte.some(({ rein, raus, halt }) => rein || raus || halt) ? linearisiere(alte, 0.002) : alte;
  const laut = (zeit: Sekunden<'clip'>): Keyframe => {
    const t = aufMillisekunden(zeit);
    return { t, v: gerade.length ? wertAus(gerade, t) : (clip.volume ?? 1) };
  };
  const still = (t: Sekunden<'clip'>): Keyframe => ({ t: aufMillisekunden(t), v: 0 });

  const zeiten = stummeZeiten(clip, stellen);
  const neue = zeiten.flatMap(([von, bis]) => [
    ...(von > 0 ? [laut(Math.max(0, von - STUMM_RAMPE))] : []),
    still(von),
    still(bis),
    ...(bis < ende ? [laut(Math.min(ende, bis + STUMM_RAMPE))] : []),
  ]);
  const bleibt = ({ t }: Keyframe) =>
    !zeiten.some(([von, bis]) => t >= von - STUMM_RAMPE - 0.001 && t <= bis + STUMM_RAMPE + 0.001);
  return [...gerade.filter(bleibt), ...neue].sort((a, b) => a.t - b.t);
}
