import { useEffect, useRef } from 'react';
import { eingefasst } from '../../lib/clip/eingefasst.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { type Farbstand, hatFarbKf, standBei } from '../../lib/farbe/farbkeyframes.ts';
import { clipZeit, farbziel } from '../../lib/farbe/farbziel.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import type { Sekunden } from '../../lib/sekunden.ts';
import { useEditor } from '../store/useEditor.ts';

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
  // The film may play on into the next clip while the hand still holds a slider of this one.
  const gehalten = useRef('');
  const ziel = useEditor(
    (stand) => (stand.vorschauGrob && clipMitId(stand.project.clips, gehalten.current)) || farbziel(stand),
  );
  const clip = ziel && eingefasst(ziel);
  useEffect(() => {
    gehalten.current = clip?.id ?? '';
  });
  const zeit = useEditor(({ playhead }) => (clip && hatFarbKf(clip) ? clipZeit(clip, playhead) : 0));
  return clip && { clip, zeit, stand: standBei(clip, zeit) };
}
