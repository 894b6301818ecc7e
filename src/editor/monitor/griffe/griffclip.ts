import { useEffect, useReducer } from 'react';
import { istImBild } from '../../../lib/bild/filmclips.ts';
import { maskenAnimiert } from '../../../lib/bild/masken.ts';
import { bildumriss, titelumriss, type Umriss } from '../../../lib/bild/umriss.ts';
import type { Pixelmass } from '../../../lib/bild/zelle.ts';
import { hatBild } from '../../../lib/clip/bauen.ts';
import { eingefasst } from '../../../lib/clip/eingefasst.ts';
import { clipMitId } from '../../../lib/clip/finden.ts';
import { hatIrgendKf } from '../../../lib/keyframes/liste.ts';
import type { Clip, Projekt } from '../../../lib/projekt/typen.ts';
import type { Sekunden } from '../../../lib/sekunden.ts';
import { eigenbild } from '../../../zeichnen/eigenbild.ts';
import type { EditorStore } from '../../store/store.ts';
import { useEditor } from '../../store/useEditor.ts';
import { auffrischenAnmelden } from '../../wiedergabe/auffrischen.ts';

/** Size of the open timeline's frame. */
export const projektrahmen = ({ settings }: Projekt): Pixelmass => ({
  b: settings.width,
  h: settings.height,
});

/** Size of a media clip's picture; without a known one it counts as large as the frame. */
export function quelleVon(projekt: Projekt, { assetId }: Clip): Pixelmass {
  const medium = projekt.assets[assetId ?? ''];
  return medium?.width && medium.height ? { b: medium.width, h: medium.height } : projektrahmen(projekt);
}

/** The clip whose handles lie over the picture: the only one selected, as long as the picture shows it. */
export function griffclip({
  project,
  playhead,
  selectedClipIds: [id, ...weitere],
}: EditorStore): Clip | null {
  const clip = id && !weitere.length ? clipMitId(project.clips, id) : undefined;
  if (!clip || !istImBild(project, clip, playhead)) return null;
  const medium = project.assets[clip.assetId ?? ''];
  const zuSehen = clip.type === 'media' ? medium && hatBild(medium) : clip.text || clip.sticker;
  return zuSehen ? eingefasst(clip) : null;
}

/** A clip's outline at clip time `u`, as the monitor draws it. */
export function umrissVon(projekt: Projekt, clip: Clip, u: number): Umriss {
  const rahmen = projektrahmen(projekt);
  return clip.type === 'media'
    ? bildumriss(clip, u, rahmen, quelleVon(projekt, clip))
    : titelumriss(clip, u, rahmen, eigenbild(clip, rahmen));
}

const bewegtSich = (clip: Clip) =>
  hatIrgendKf(clip) || maskenAnimiert(clip.masken) || Boolean(clip.animation ?? clip.zuschnittKf);

/** The clip with the handles and its clip time; what stands still isn't drawn again with every frame that plays. */
export function useGriffclip(): { clip: Clip; u: Sekunden<'clip'> } | null {
  const clip = useEditor(griffclip);
  const u = useEditor(({ playhead }) => (clip && bewegtSich(clip) ? playhead - clip.start : 0));
  // A font that has just come makes its title wider.
  const [, nochmal] = useReducer((n: number) => n + 1, 0);
  useEffect(() => auffrischenAnmelden(nochmal), []);
  return clip && { clip, u };
}
