import { mitUmgebung } from '../animation/ausschnitt.ts';
import { ausgangVerschieben, hatAusgang } from '../keyframes/karte.ts';
import type { ClipAnimation } from '../projekt/stile.ts';
import type { Clip, Medium } from '../projekt/typen.ts';
import type { Sekunden } from '../sekunden.ts';
import { clipDauer, clipEnde, KLEINSTE_DAUER } from '../tempo/dauer.ts';
import { TEMPO_MAX, type Tempokurve, tempoKurveAusschnitt } from '../tempo/kurve.ts';
import { hatTempoKurve } from '../tempo/zeiten.ts';
import { clipzeitAendern } from './clipzeit.ts';

/** The edge of a clip that is being dragged. */
export type Clipkante = 'left' | 'right';

/** The time of the film at which a clip has an edge. */
export const kantenzeit = (clip: Clip, kante: Clipkante): Sekunden<'film'> =>
  kante === 'left' ? clip.start : clipEnde(clip);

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
  const kuerzer = clipDauer(clip) - clipDauer(neu);
  return {
    ...neu,
    ...(clip.kf && hatAusgang(clip) && { kf: ausgangVerschieben(clip.kf, clipDauer(clip), clipDauer(neu)) }),
    ...(clip.animation && { animation: animationGetrimmt(clip.animation, kante, kuerzer) }),
  };
}

/** What goes on at an edge that somebody has cut still does when that is pulled. */
function animationGetrimmt(animation: ClipAnimation, kante: Clipkante, kuerzer: number): ClipAnimation {
  const { vorher = 0, nachher = 0 } = animation;
  if (kante === 'left') return vorher ? mitUmgebung(animation, vorher + kuerzer, nachher) : animation;
  return nachher ? mitUmgebung(animation, vorher, nachher + kuerzer) : animation;
}

/**
 * The clip after one of its edges moved by `sekunden` on the timeline, as far as its source and the time 0
 * allow. The other edge stays, and everything in between keeps its moment and its tempo.
 */
function kanteVersetzen(clip: Clip, medium: Medium | undefined, kante: Clipkante, sekunden: number): Clip {
  const frei = clip.type !== 'media' || !medium || medium.kind === 'image';
  if (!frei && hatTempoKurve(clip)) return rampenkanteVersetzen(clip, medium, kante, sekunden);
  const tempo = clip.speed || 1;
  // A fast clip needs more of its source: below the shortest length its end would no longer follow its range.
  const mindestens = Math.max(KLEINSTER_BEREICH, KLEINSTE_DAUER * tempo);

  if (kante === 'right') {
    const quellende = frei ? OHNE_ENDE : medium.duration;
    const out = Math.max(
      Math.min(clip.out, clip.in + mindestens),
      Math.min(quellende, clip.out + sekunden * tempo),
    );
    return { ...clip, out };
  }

  const ende = clipEnde(clip);
  const fruehestens = frei ? 0 : Math.max(0, clip.start - clip.in / tempo);
  const spaetestens = Math.max(clip.start, ende - mindestens / tempo);
  const start = Math.max(fruehestens, Math.min(spaetestens, clip.start + sekunden));
  const bereich = frei
    ? { out: clip.in + (ende - start) * tempo }
    : { in: Math.max(0, clip.in + (start - clip.start) * tempo) };
  return { ...clipzeitAendern(clip, (t) => t - (start - clip.start)), start, ...bereich };
}

/** The same with a ramp: it stays on its file, and what was cut off comes back with the edge. */
function rampenkanteVersetzen(
  clip: Clip & { tempoKurve: Tempokurve },
  medium: Medium,
  kante: Clipkante,
  sekunden: number,
): Clip {
  const rechts = kante === 'right';
  const ziel = Math.max(
    KLEINSTE_DAUER,
    clipDauer(clip) + (rechts ? sekunden : -Math.max(sekunden, -clip.start)),
  );
  const mit = (quelle: number) =>
    mitQuellbereich(clip, rechts ? { in: clip.in, out: quelle } : { in: quelle, out: clip.out });
  // The edge lies where the clip is as long as it shall be; the longer range gives the longer clip.
  let [kurz, lang] = rechts
    ? [Math.min(clip.out, clip.in + KLEINSTER_BEREICH), medium.duration]
    : [Math.max(clip.in, clip.out - KLEINSTER_BEREICH), 0];
  const weit = rechts
    ? clip.out + Math.max(0, sekunden) * TEMPO_MAX
    : clip.in + Math.min(0, sekunden) * TEMPO_MAX;
  lang = rechts ? Math.min(lang, weit) : Math.max(lang, weit);
  if (clipDauer(mit(lang)) <= ziel) kurz = lang;
  for (let i = 0; i < 40 && Math.abs(lang - kurz) > 1e-9; i++) {
    const mitte = (kurz + lang) / 2;
    if (clipDauer(mit(mitte)) < ziel) kurz = mitte;
    else lang = mitte;
  }
  const neu = mit(kurz);
  if (rechts) return neu;
  const start = clipEnde(clip) - clipDauer(neu);
  return { ...clipzeitAendern(neu, (t) => t - (start - clip.start)), start };
}

/** The clip with another range of its file, in which its ramp plays each moment as before. */
export function mitQuellbereich(clip: Clip, bereich: Pick<Clip, 'in' | 'out'>): Clip {
  if (!clip.tempoKurve) return { ...clip, ...bereich };
  const anteil = (quelle: number) => (quelle - clip.in) / (clip.out - clip.in);
  const tempoKurve = tempoKurveAusschnitt(clip.tempoKurve, anteil(bereich.in), anteil(bereich.out));
  return { ...clip, ...bereich, tempoKurve };
}
