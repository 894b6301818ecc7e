import { KEINE_ANIMATION } from '../animation/standard.ts';
import type { ClipAnimation } from '../projekt/stile.ts';
import type { Clip } from '../projekt/typen.ts';
import { KEIN_ANIMATOR } from '../text/animatoren.ts';

/** A piece of a clip with only those fades whose end of the clip it still has. */
export function blendenAnEnden<T extends Clip>(stueck: T, erstes: boolean, letztes: boolean): T {
  const neu = { ...stueck };
  if (!erstes) {
    neu.fadeIn = 0;
    if (neu.bildEin) neu.bildEin = 0;
  }
  if (!letztes) {
    neu.fadeOut = 0;
    if (neu.bildAus) neu.bildAus = 0;
  }
  return neu;
}

/** The animation that a piece of a clip keeps, so that the pieces together move as the clip did. */
export function animationAnEnden(
  animation: ClipAnimation | undefined,
  erstes: boolean,
  letztes: boolean,
): ClipAnimation | undefined {
  return (
    animation && {
      ...animation,
      ein: erstes ? animation.ein : KEINE_ANIMATION,
      aus: letztes ? animation.aus : KEINE_ANIMATION,
      kombo: erstes && letztes ? animation.kombo : KEINE_ANIMATION,
    }
  );
}

/** A part of a clip that was cut: where the other part goes on, nothing comes in or goes out. */
export function teilAnEnden(teil: Clip, erstes: boolean, letztes: boolean): Clip {
  const { animation, text } = teil;
  return {
    ...blendenAnEnden(teil, erstes, letztes),
    ...(animation && {
      animation: { ...animationAnEnden(animation, erstes, letztes)!, kombo: animation.kombo },
    }),
    ...(text?.animator && !erstes && { text: { ...text, animator: KEIN_ANIMATOR } }),
  };
}
