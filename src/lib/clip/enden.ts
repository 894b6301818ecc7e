import { KEINE_ANIMATION } from '../animation/standard.ts';
import type { Clip } from '../projekt/typen.ts';
import { KEIN_ANIMATOR } from '../text/animatoren.ts';

/** A part of a clip that was cut: where the other part goes on, nothing comes in or goes out. */
export function teilAnEnden(teil: Clip, erstes: boolean, letztes: boolean): Clip {
  const { animation, text } = teil;
  return {
    ...teil,
    ...(!erstes && { fadeIn: 0, ...(teil.bildEin && { bildEin: 0 }) }),
    ...(!letztes && { fadeOut: 0, ...(teil.bildAus && { bildAus: 0 }) }),
    ...(animation && {
      animation: {
        ...animation,
        ein: erstes ? animation.ein : KEINE_ANIMATION,
        aus: letztes ? animation.aus : KEINE_ANIMATION,
      },
    }),
    ...(text?.animator && !erstes && { text: { ...text, animator: KEIN_ANIMATOR } }),
  };
}
