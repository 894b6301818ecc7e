import { type Farbstand, hatFarbKf, standBei } from '../../lib/farbe/farbkeyframes.ts';
import { farbziel } from '../../lib/farbe/farbziel.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { useEditor } from '../store/useEditor.ts';
import { clipZeit } from './schreiben.ts';

/** What the colour tools work on. */
export interface Farbblick {
  clip: Clip;
  /** Clip time of the playhead; 0 while the colours stay the same all along the clip. */
  zeit: Sekunden<'clip'>;
  /** The grade that the clip has there. */
  stand: Farbstand;
}

/** The clip that is graded; null while there is none. */
export function useFarbziel(): Farbblick | null {
  const clip = useEditor(farbziel);
  const zeit = useEditor(({ playhead }) => (clip && hatFarbKf(clip) ? clipZeit(clip, playhead) : 0));
  return clip && { clip, zeit, stand: standBei(clip, zeit) };
}
