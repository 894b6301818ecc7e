import { geltendeUebergaenge, stossenAneinander } from '../bild/uebergang.ts';
import { inZeichenfolge } from '../bild/unterkopf.ts';
import type { Clip, Projekt } from '../projekt/typen.ts';

/** Source seconds between two clips that nobody can tell from none. */
const SPRUNG = 0.002;

type Schnitt = Pick<Projekt, 'clips' | 'transitions'>;

const gefunden = new WeakMap<
  readonly Clip[],
  { transitions: Schnitt['transitions']; koepfe: Map<string, string> }
>();

/** Whether a clip goes on exactly where the one before it stops, in the same file. */
function geht(a: Clip, b: Clip): boolean {
  const spielt = a.assetId !== null && a.assetId === b.assetId && !a.disabled && !b.disabled;
  return spielt && stossenAneinander(a, b) && Math.abs(b.in - a.out) <= SPRUNG;
}

/**
 * For each clip that goes on where others stopped, the id of the first of them. One media element plays them all,
 * so a cut that changes nothing is neither seen nor heard. Across a transition both sides show at once.
 */
export function fortsetzungen({ clips, transitions }: Schnitt): ReadonlyMap<string, string> {
  const bekannt = gefunden.get(clips);
  if (bekannt?.transitions === transitions) return bekannt.koepfe;
  const geblendet = new Set(geltendeUebergaenge({ clips, transitions }).map(({ b }) => b.id));
  const koepfe = new Map<string, string>();
  const letzter = new Map<string, Clip>();
  for (const clip of inZeichenfolge(clips)) {
    const vorher = letzter.get(clip.trackId);
    if (vorher && !geblendet.has(clip.id) && geht(vorher, clip))
      koepfe.set(clip.id, koepfe.get(vorher.id) ?? vorher.id);
    letzter.set(clip.trackId, clip);
  }
  gefunden.set(clips, { transitions, koepfe });
  return koepfe;
}
