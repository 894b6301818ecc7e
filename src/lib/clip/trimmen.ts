import { ausgangVerschieben, hatAusgang } from '../keyframes/karte.ts';
import type { Clip, Medium } from '../projekt/typen.ts';
import { clipDauer, clipEnde, KLEINSTE_DAUER } from '../tempo/dauer.ts';
import { clipzeitNachTempo, hatTempoKurve, kurvenDauer } from '../tempo/zeiten.ts';
import { clipzeitAendern } from './clipzeit.ts';

/** The edge of a clip that is being dragged. */
export type Clipkante = 'left' | 'right';

/** Least seconds of its source that a trimmed clip keeps; one that is shorter already stays so. */
const KLEINSTER_BEREICH = 0.08;

/** Source time at which stills, titles and stickers end: they have no end of their own. */
const OHNE_ENDE = 10_000_000;

/**
 * The clip after one of its edges moved, as `kanteVersetzen` does it. One that comes in and goes out goes on doing so at
 * its new ends.
 */
export function trimmen(clip: Clip, medium: Medium | undefined, kante: Clipkante, sekunden: number): Clip {
  const neu = kanteVersetzen(clip, medium, kante, sekunden);
  return clip.kf && hatAusgang(clip)
    ? { ...neu, kf: ausgangVerschieben(clip.kf, clipDauer(clip), clipDauer(neu)) }
    : neu;
}

/**
 * The clip after one of its edges moved by `sekunden` on the timeline, as far as its source and the time 0
 * allow. The other edge stays, and everything in between keeps its moment.
 */
function kanteVersetzen(clip: Clip, medium: Medium | undefined, kante: Clipkante, sekunden: number): Clip {
  const tempo = mittleresTempo(clip);
  // A fast clip needs more of its source: below the shortest length its end would no longer follow its range.
  const mindestens = Math.max(KLEINSTER_BEREICH, KLEINSTE_DAUER * tempo);
  const frei = clip.type !== 'media' || !medium || medium.kind === 'image';
  const gerampt = !frei && hatTempoKurve(clip);

  if (kante === 'right') {
    const quellende = frei ? OHNE_ENDE : medium.duration;
    const out = Math.max(
      Math.min(clip.out, clip.in + mindestens),
      Math.min(quellende, clip.out + sekunden * tempo),
    );
    return { ...(gerampt ? mitRampe(clip, { out }) : clip), out };
  }

  const ende = clipEnde(clip);
  const fruehestens = frei ? 0 : Math.max(0, clip.start - clip.in / tempo);
  const spaetestens = Math.max(clip.start, ende - mindestens / tempo);
  const start = Math.max(fruehestens, Math.min(spaetestens, clip.start + sekunden));
  const bereich = frei
    ? { out: clip.in + (ende - start) * tempo }
    : { in: Math.max(0, clip.in + (start - clip.start) * tempo) };
  const bewegt = gerampt ? mitRampe(clip, bereich) : clipzeitAendern(clip, (t) => t - (start - clip.start));
  return { ...bewegt, start, ...bereich };
}

/** The clip with whatever it keeps in clip time on its picture: a ramp stretches with its range, and moves them all. */
const mitRampe = (clip: Clip, bereich: Partial<Pick<Clip, 'in' | 'out'>>): Clip =>
  clipzeitAendern(clip, clipzeitNachTempo(clip, { ...clip, ...bereich }));

/**
 * Seconds of the source per second on the timeline. A ramp stretches with its range, so its mean tempo says
 * how far an edge of the range lies from the pointer.
 */
function mittleresTempo(clip: Clip): number {
  return hatTempoKurve(clip) ? (clip.out - clip.in) / kurvenDauer(clip) : clip.speed || 1;
}
