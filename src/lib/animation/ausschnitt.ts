import type { ClipAnimation } from '../projekt/stile.ts';
import type { Sekunden } from '../sekunden.ts';
import { animationszeiten } from './stand.ts';
import { animationVoll, type GespeicherteAnimation, KEINE_ANIMATION } from './standard.ts';

/** The record with the seconds that lie beyond the clip's ends; none where there are none. */
export function mitUmgebung(
  { vorher: _, nachher: __, ...animation }: ClipAnimation,
  vorher: number,
  nachher: number,
): ClipAnimation {
  return { ...animation, ...(vorher > 0 && { vorher }), ...(nachher > 0 && { nachher }) };
}

/**
 * The animation of a piece that plays from one time of a clip of length `laenge` to another. What was on its way at a cut
 * goes on there; what was over, or is yet to come, belongs to the other piece.
 */
export function animationAusschnitt(
  animation: GespeicherteAnimation,
  von: Sekunden<'clip'>,
  bis: Sekunden<'clip'>,
  laenge: number,
): ClipAnimation {
  const voll = animationVoll(animation);
  const { ein, aus } = animationszeiten(voll, laenge);
  const [kommt, geht] = [von <= 0 || ein > von, bis >= laenge || aus > laenge - bis];
  const teil = {
    ...voll,
    ein: kommt ? voll.ein : KEINE_ANIMATION,
    aus: geht ? voll.aus : KEINE_ANIMATION,
  };
  const schwingt = voll.kombo !== KEINE_ANIMATION;
  // Only who is still on his way needs to know how far he has come.
  const vorher = (kommt && ein > 0) || schwingt || aus > laenge - von ? (voll.vorher ?? 0) + von : 0;
  const nachher = (geht && aus > 0) || ein > bis ? (voll.nachher ?? 0) + laenge - bis : 0;
  return mitUmgebung(teil, vorher, nachher);
}

/** The record with fields that the user has set. What he chooses begins and ends with the clip, wherever that was cut. */
export function animationMit(
  animation: GespeicherteAnimation | undefined,
  felder: Partial<ClipAnimation>,
): ClipAnimation {
  const { vorher, nachher, ...voll } = animationVoll(animation);
  if (!('ein' in felder || 'aus' in felder || 'kombo' in felder))
    return { ...animationVoll(animation), ...felder };
  return {
    ...voll,
    ...(vorher && { ein: KEINE_ANIMATION }),
    ...(nachher && { aus: KEINE_ANIMATION }),
    ...felder,
  };
}
