import { mitTempo } from '../clip/patchen.ts';
import { clipAusschnitt } from '../clip/schneiden.ts';
import { felderSetzen } from '../projekt/felder.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { filmzeiten } from './filmzeit.ts';
import { freiraum } from './freiraum.ts';
import { ersetzen, type Nachgerueckt } from './nachruecken.ts';

/** The fields of a clip that say how fast it plays. */
export type Tempofelder = Pick<Partial<Clip>, 'speed' | 'tempoKurve'>;

/**
 * Gives a clip another tempo. With `aufruecken` the rest of the film makes room or closes up; else a slower clip ends where
 * the next one begins, as one always does that isn't the film but lies over it.
 */
export function tempoWechseln(
  projekt: Projekt,
  clip: Clip,
  felder: Tempofelder,
  aufruecken: boolean,
): Nachgerueckt & { gekuerzt: boolean } {
  const neu = { ...clip };
  felderSetzen(neu, mitTempo(clip, felder));
  const { bis } = freiraum(projekt.clips, clip);
  const rueckt = aufruecken && clip.type === 'media' && filmzeiten(projekt, new Set([clip])).size > 0;
  const gekuerzt = !rueckt && clipEnde(neu) > bis;
  const stueck = gekuerzt ? clipAusschnitt(neu, 0, bis - neu.start, Number.POSITIVE_INFINITY) : neu;
  return { ...ersetzen(projekt, new Map([[clip.id, [stueck]]]), rueckt), gekuerzt };
}
