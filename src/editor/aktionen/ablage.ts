import { duplikate } from '../../lib/clip/duplizieren.ts';
import { einfuegen } from '../../lib/clip/einfuegen.ts';
import { ohneClips } from '../../lib/clip/entfernen.ts';
import { clipsMitIds } from '../../lib/clip/patchen.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { letztesEnde } from '../../lib/tempo/dauer.ts';
import { untertitelNachruecken } from '../../lib/untertitel/nachruecken.ts';
import { istGesperrt } from '../../lib/zeitachse/sperre.ts';
import type { Schreibweg } from '../store/schreibweg.ts';

function bleibenText(anzahl: number): string {
  if (anzahl === 1) return '1 Clip auf einer gesperrten Spur bleibt';
  return anzahl ? `${anzahl} Clips auf gesperrten Spuren bleiben` : '';
}

/** Deleting, copying and pasting. The clipboard outlives the project that it was filled from. */
export function ablageAktionen({ lesen, setzen, melden, waehlen, commitProjekt }: Schreibweg) {
  /** The selected clips that may go, and what to say of those that stay on locked tracks. */
  function entfernbare() {
    const { project, selectedClipIds } = lesen();
    const gesperrt = istGesperrt(project.tracks);
    const gewaehlte = clipsMitIds(project, selectedClipIds);
    const frei = gewaehlte.filter((clip) => !gesperrt(clip));
    return { frei, rest: bleibenText(gewaehlte.length - frei.length) };
  }

  function entfernen(clips: readonly Clip[], aufruecken: boolean) {
    const { project } = lesen();
    const weg = new Set(clips.map(({ id }) => id));
    const danach = ohneClips(project.clips, [...weg], aufruecken);
    commitProjekt({
      ...project,
      clips: aufruecken ? untertitelNachruecken(project, weg, danach) : danach,
      transitions: project.transitions.filter(
        ({ aClipId, bClipId }) => !weg.has(aClipId) && !weg.has(bClipId),
      ),
    });
    waehlen([]);
  }

  return {
    /** Deletes the selected clips with their transitions; with `aufruecken` later clips close the gaps. */
    deleteSelected(aufruecken = false) {
      const { frei, rest } = entfernbare();
      if (frei.length) entfernen(frei, aufruecken);
      if (rest) melden(`${rest}.`);
    },

    copySelected(ausschneiden = false) {
      const { project, selectedClipIds } = lesen();
      const { frei, rest } = entfernbare();
      const clips = ausschneiden ? frei : clipsMitIds(project, selectedClipIds);
      if (!clips.length) {
        melden(ausschneiden && rest ? `${rest}.` : 'Nichts ausgewählt.');
        return;
      }
      setzen({ clipboard: clips });
      if (ausschneiden) entfernen(clips, false);
      const teile = [
        `${clips.length} Clip(s) ${ausschneiden ? 'ausgeschnitten' : 'kopiert'}`,
        ausschneiden && rest,
      ];
      melden(`${teile.filter(Boolean).join(', ')}.`);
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
