import { begrenzt } from '../begrenzt.ts';
import type { Keyframe, Keyframegriff } from '../projekt/typen.ts';
import { DRITTEL } from './abschnitt.ts';

function ersetzt(liste: Keyframe[], i: number, aendern: (punkt: Keyframe) => Keyframe): Keyframe[] {
  const punkt = liste[i];
  return punkt ? liste.with(i, aendern(punkt)) : liste;
}

/** Sets one handle of point `i`; mirrored, the other one turns along and keeps its length. */
export function anfasserSetzen(
  liste: Keyframe[],
  i: number,
  seite: 'rein' | 'raus',
  x: number,
  y: number,
  gespiegelt = false,
): Keyframe[] {
  const neu: Keyframegriff = [begrenzt(x, 0, 1), begrenzt(y, -4, 4)];
  return ersetzt(liste, i, (punkt) => {
    if (!gespiegelt) return { ...punkt, [seite]: neu };
    const andere = seite === 'raus' ? 'rein' : 'raus';
    const laenge = Math.hypot(...(punkt[andere] ?? [DRITTEL, DRITTEL]));
    const faktor = laenge / (Math.hypot(...neu) || 1);
    return { ...punkt, [seite]: neu, [andere]: [begrenzt(neu[0] * faktor, 0, 1), neu[1] * faktor] };
  });
}

/** Takes handles and hold from point `i`. */
export function anfasserWeg(liste: Keyframe[], i: number): Keyframe[] {
  return ersetzt(liste, i, ({ rein, raus, halt, ...punkt }) => punkt);
}

/** Lets point `i` hold its value until the next one, or no longer. */
export function haltUmschalten(liste: Keyframe[], i: number): Keyframe[] {
  return ersetzt(liste, i, ({ halt, ...punkt }) => (halt ? punkt : { ...punkt, halt: true }));
}
