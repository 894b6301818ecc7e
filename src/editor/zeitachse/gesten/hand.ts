/*
 * Translates pointer events on the lanes into gestures, hover and menu state. Each handler but the
 * leaving one first asks `gemeintes` what lies under the pointer, then hands over to a clip
 * gesture, a transition's selection or the selection rectangle. Hover and the menu's clip are kept
 * on the shared `achse`.
 */
import type { MouseEvent, PointerEvent } from 'react';
import { titeltextSchreiben } from '../../ansicht/titeltext.ts';
import { editorStore } from '../../store/store.ts';
import type { Achse } from '../achse.ts';
import { auswahlRahmenZug } from './auswahlrahmen.ts';
import { clipGreifen, gemeintes, griffLoeschen, waehltDazu } from './greifen.ts';
import { zugVerfolgen } from './zug.ts';

/** What the hand does on the lanes. One set of handlers serves all clips; geometry tells which one is meant. */
export function handAufBahnen(achse: Achse) {
  const schweben = (id: string | null) => {
    if (id !== achse.anzeige.getState().schwebend) achse.anzeige.setState({ schwebend: id });
  };

  return {
    onPointerDown(ereignis: PointerEvent<HTMLElement>) {
      if (ereignis.button !== 0) return;
      const { clip, uebergang } = gemeintes(achse, ereignis);
      // At a clip's edge under a transition mark both are set; the clip goes first and takes the
      // transition along for a mere click.
      if (clip) clipGreifen(achse, ereignis, { clip, uebergang }, ereignis.currentTarget);
      else if (uebergang) editorStore.getState().selectTransition(uebergang.id);
      else {
        const rahmen = auswahlRahmenZug(achse, ereignis, waehltDazu(ereignis));
        zugVerfolgen(achse.blick, ereignis, ereignis.currentTarget, rahmen);
      }
    },

    onPointerMove(ereignis: PointerEvent) {
      if (ereignis.buttons !== 0) return;
      schweben(gemeintes(achse, ereignis).clip?.id ?? null);
    },

    onPointerLeave() {
      schweben(null);
    },

    onDoubleClick(ereignis: MouseEvent) {
      const { clip } = gemeintes(achse, ereignis);
      // The order matters: a double click on a fade or keyframe handle deletes it and must not
      // open the title text as well.
      if (clip && !griffLoeschen(achse, ereignis, clip) && clip.text) titeltextSchreiben();
    },

    /** A right press takes a keyframe away; elsewhere it chooses the clip that the menu will be about. */
    onContextMenuCapture(ereignis: MouseEvent) {
      const { clip } = gemeintes(achse, ereignis);
      // Set before the early return, so that a press beside all clips clears the previous one.
      achse.menueClip = clip?.id ?? null;
      if (!clip) return;
      if (griffLoeschen(achse, ereignis, clip, 'keyframe')) {
        ereignis.preventDefault();
        ereignis.stopPropagation();
        return;
      }
      const { selectedClipIds, select } = editorStore.getState();
      // A clip that is already selected keeps its whole group selected.
      if (!selectedClipIds.includes(clip.id)) select([clip.id]);
    },
  };
}
