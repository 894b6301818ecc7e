import { mitTempo } from '../clip/patchen.ts';
import { clipAusschnitt } from '../clip/schneiden.ts';
import { felderSetzen } from '../projekt/felder.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';
import { clipEnde } from '../tempo/dauer.ts';
import { freiraum } from './freiraum.ts';
import { ersetzen, type Nachgerueckt } from './nachruecken.ts';

/** The fields of a clip that say how fast it plays. */
export type Tempofelder = Pick<Partial<Clip>, 'speed' | 'tempoKurve'>;

/**
 * Gives a clip another tempo. With `aufruecken` the rest of its track keeps its distance; else a slower clip ends where
 * the next one begins, as a title always does: the film doesn't go by it.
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
  const rueckt = aufruecken && clip.type === 'media';
  const gekuerzt = !rueckt && clipEnde(neu) > bis;
  const stueck = gekuerzt ? clipAusschnitt(neu, 0, bis - neu.start, Number.POSITIVE_INFINITY) : neu;
  return { ...ersetzen(projekt, new Map([[clip.id, [stueck]]]), rueckt), gekuerzt };
}
