import type { Arbeitsbereich, Medium } from '../../lib/projekt/typen.ts';

/** The tabs of a media clip, in their order. */
const REITER = [
  { id: 'video', name: 'Video' },
  { id: 'audio', name: 'Audio' },
  { id: 'tempo', name: 'Tempo' },
  { id: 'animation', name: 'Anim.' },
  { id: 'anpassen', name: 'Farbe' },
] as const;

export type Reitername = (typeof REITER)[number]['id'];

/** Tabs that a work area opens in place of the usual one. */
export type Reitervorgabe = 'video' | 'audio';

const nurTon = (medium: Medium | undefined) => medium?.kind === 'audio';

/** The tabs that a clip has something for: a sound has no picture, and many a video no sound. */
export function reiterFuer(medium: Medium | undefined): readonly (typeof REITER)[number][] {
  return REITER.filter(({ id }) => {
    if (id === 'audio') return medium?.hasAudio === true;
    return id === 'tempo' || !nurTon(medium);
  });
}

interface Reiterlage {
  /** The tab that was open; null at first. */
  offen: Reitername | null;
  medium: Medium | undefined;
  bereich: Arbeitsbereich;
  vorgabe?: Reitervorgabe | undefined;
}

/** The tab that shows when another clip or work area comes. */
export function reiterWahl({ offen, medium, bereich, vorgabe }: Reiterlage): Reitername {
  const angeboten = reiterFuer(medium).map(({ id }) => id);
  const gewuenscht = vorgabe ?? (bereich === 'audio' || nurTon(medium) ? 'audio' : offen);
  return [gewuenscht, offen].find((id) => id && angeboten.includes(id)) ?? angeboten[0]!;
}
