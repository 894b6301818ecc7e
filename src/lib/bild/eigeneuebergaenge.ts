import { CLIP_GRUNDWERTE } from '../clip/standard.ts';
import type { Clip, Projekt, Spur } from '../projekt/typen.ts';
import { EIGENER_UEBERGANG } from '../uebergaenge/tabelle.ts';
import { bildspuren } from './bildspuren.ts';
import { geltendeUebergaenge } from './uebergang.ts';

type Schnitt = Pick<Projekt, 'clips' | 'tracks' | 'transitions' | 'assets'>;

const spur = (id: string, index: number): Spur => ({
  id,
  index,
  kind: 'video',
  name: '',
  height: 0,
  muted: true,
  hidden: false,
  locked: true,
});

/** The user's own videos that lie over the cuts, each as a clip that covers the frame. */
function ueberSchnitten(schnitt: Schnitt, trackId: string): Clip[] {
  const spuren = new Set(bildspuren(schnitt).map(({ id }) => id));
  return geltendeUebergaenge(schnitt).flatMap(({ uebergang, spurId, bis }) => {
    const { id, type, duration, assetId } = uebergang;
    const medium = schnitt.assets[assetId ?? ''];
    if (type !== EIGENER_UEBERGANG || !medium?.hasVideo || !spuren.has(spurId)) return [];
    return {
      ...CLIP_GRUNDWERTE,
      id: `uebergang ${id}`,
      type: 'media',
      assetId: medium.id,
      trackId,
      label: medium.name,
      color: '',
      start: Math.max(0, bis - duration / 2),
      // Where its file ends before the transition, the film goes on without it.
      out: medium.kind === 'video' ? Math.min(duration, medium.duration) : duration,
      muted: true,
      platz: { x: 0, y: 0, b: 1, h: 1, fuellen: true },
      // Without transparency its black lets the film through.
      ...(!medium.hasAlpha && { mischen: 'negativMultiplizieren' }),
    };
  });
}

const bekannte = new WeakMap<Schnitt['clips'], { schnitt: Schnitt; mit: Schnitt }>();

/**
 * A timeline on which own transitions are what one sees of them: a plain cut, and over it the user's video on a track
 * above all others. Without any it comes back as it is.
 */
export function mitEigenenUebergaengen<T extends Schnitt>(schnitt: T): T {
  if (!schnitt.transitions.some(({ type }) => type === EIGENER_UEBERGANG)) return schnitt;
  const bekannt = bekannte.get(schnitt.clips);
  if (bekannt?.schnitt === schnitt) return bekannt.mit as T;
  const oberste = Math.max(...schnitt.tracks.map(({ index }) => index));
  // The empty track in between keeps the highest clips from taking the videos for their mattes.
  const spuren = [spur('leer über allem', oberste + 1), spur('übergänge', oberste + 2)];
  const mit = {
    ...schnitt,
    tracks: [...schnitt.tracks, ...spuren],
    // Only in a list that says that nobody changes it are clips at a time found without looking at all of them.
    clips: Object.freeze([...schnitt.clips, ...ueberSchnitten(schnitt, spuren[1]!.id)]) as Clip[],
    transitions: schnitt.transitions.filter(({ type }) => type !== EIGENER_UEBERGANG),
  };
  bekannte.set(schnitt.clips, { schnitt, mit });
  return mit;
}
