import { duplikate } from '../../lib/clip/duplizieren.ts';
import { einfuegen } from '../../lib/clip/einfuegen.ts';
import { ohneClips } from '../../lib/clip/entfernen.ts';
import { clipsMitIds } from '../../lib/clip/patchen.ts';
import { letztesEnde } from '../../lib/tempo/dauer.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

/** Deleting, copying and pasting. The clipboard outlives the project that it was filled from. */
export function ablageAktionen({ lesen, setzen, melden, waehlen, commitProjekt }: Schreibweg) {
  /** Deletes the selected clips with their transitions; with `aufruecken` later clips close the gaps. */
  function deleteSelected(aufruecken = false) {
    const { project, selectedClipIds } = lesen();
    if (!clipsMitIds(project, selectedClipIds).length) return;
    const weg = new Set(selectedClipIds);
    commitProjekt({
      ...project,
      clips: ohneClips(project.clips, selectedClipIds, aufruecken),
      transitions: project.transitions.filter(
        ({ aClipId, bClipId }) => !weg.has(aClipId) && !weg.has(bClipId),
      ),
    });
    waehlen([]);
  }

  return {
    deleteSelected,

    copySelected(ausschneiden = false) {
      const { project, selectedClipIds } = lesen();
      const clips = clipsMitIds(project, selectedClipIds);
      if (!clips.length) {
        melden('Nichts ausgewählt.');
        return;
      }
      setzen({ clipboard: clips });
      melden(`${clips.length} Clip(s) ${ausschneiden ? 'ausgeschnitten' : 'kopiert'}.`);
      if (ausschneiden) deleteSelected();
    },

    /** Puts the copied clips at the playhead, in the same order and distance, and moves it behind them. */
    pasteAtPlayhead() {
      const { project, clipboard, playhead } = lesen();
      if (!clipboard?.length) {
        melden('Zwischenablage ist leer.');
        return;
      }
      const { projekt, clips, ausgewichen, ohneMedium } = einfuegen(project, clipboard, playhead);
      if (!clips.length) {
        melden('Nichts eingefügt: Die Medien dieser Clips fehlen in diesem Projekt.');
        return;
      }
      commitProjekt(projekt);
      waehlen(clips.map(({ id }) => id));
      setzen({ playhead: letztesEnde(clips) });
      const teile = [
        `${clips.length} Clip(s) eingefügt`,
        ausgewichen && `${ausgewichen} auf eine Spur darüber`,
        ohneMedium && `${ohneMedium} ausgelassen, weil das Medium in diesem Projekt fehlt`,
      ];
      melden(`${teile.filter(Boolean).join(', ')}.`);
    },

    duplicateSelected() {
      const { project, selectedClipIds } = lesen();
      const kopien = duplikate(project.clips, clipsMitIds(project, selectedClipIds));
      if (!kopien.length) return;
      commitProjekt({ ...project, clips: [...project.clips, ...kopien] });
      waehlen(kopien.map(({ id }) => id));
    },
  };
}
