import { duplikate } from '../../lib/clip/duplizieren.ts';
import { einfuegen } from '../../lib/clip/einfuegen.ts';
import { clipsMitIds } from '../../lib/clip/patchen.ts';
import type { Clip } from '../../lib/projekt/typen.ts';
import { letztesEnde } from '../../lib/tempo/dauer.ts';
import { ersetzen, type Nachgerueckt } from '../../lib/zeitachse/nachruecken.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import { freieAuswahl } from './freieauswahl.ts';
import { nachrueckenMelden } from './nachrueckmeldung.ts';

/** Deleting, copying and pasting. The clipboard outlives the project that it was filled from. */
export function ablageAktionen({ lesen, setzen, melden, warnen, waehlen, commitRegel }: Schreibweg) {
  function entfernen(clips: readonly Clip[], aufruecken: boolean): Nachgerueckt {
    const ersatz = new Map(clips.map(({ id }) => [id, []]));
    const ergebnis = commitRegel((projekt) => ersetzen(projekt, ersatz, aufruecken));
    waehlen([]);
    return ergebnis;
  }

  return {
    /** Deletes the selected clips with their transitions; with `aufruecken` later clips close the gaps. */
    deleteSelected(aufruecken = false) {
      const { frei, rest } = freieAuswahl(lesen());
      const satz = rest && `${rest}.`;
      if (frei.length) nachrueckenMelden({ melden, warnen }, entfernen(frei, aufruecken), satz);
      else if (satz) melden(satz);
    },

    copySelected(ausschneiden = false) {
      const { project, selectedClipIds } = lesen();
      const { frei, rest } = freieAuswahl(lesen());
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
      commitRegel(() => ({ projekt }));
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
      const { project } = lesen();
      const { ziele, rest } = freieAuswahl(lesen());
      const kopien = duplikate(project.clips, ziele);
      if (!kopien.length) return;
      commitRegel((projekt) => ({ projekt: { ...projekt, clips: [...projekt.clips, ...kopien] } }));
      if (rest) melden(`${rest} ohne Kopie.`);
      waehlen(kopien.map(({ id }) => id));
    },
  };
}
