import { duplikate } from '../../lib/clip/duplizieren.ts';
import { einfuegen } from '../../lib/clip/einfuegen.ts';
import { clipsMitIds, mitNeuenClips } from '../../lib/clip/patchen.ts';
import type { Clip, Spur } from '../../lib/projekt/typen.ts';
import { letztesEnde } from '../../lib/tempo/dauer.ts';
import { type Ersatz, filmwechsel } from '../../lib/zeitachse/filmwechsel.ts';
import { ersetzen, type Nachgerueckt } from '../../lib/zeitachse/nachruecken.ts';
import type { Schreibweg } from '../store/schreibweg.ts';
import { freieAuswahl } from './freieauswahl.ts';
import { nachrueckenMelden } from './nachrueckmeldung.ts';

const LUECKE = 'Lücke geblieben — Umschalt+Entf schließt sie.';

/** Deleting, copying and pasting. The clipboard outlives the project that it was filled from. */
export function ablageAktionen({ lesen, setzen, melden, warnen, waehlen, commitRegel }: Schreibweg) {
  /** The clips before the last deletion that left a gap between them, and those since then. */
  let luecke: { davor: Clip[]; ersatz: Ersatz; clips: readonly Clip[] } | null = null;

  /** The tracks of the copied clips. Another timeline may lack them, and split sound must not become a picture there. */
  let herkunft: ReadonlyMap<string, Spur> = new Map();

  function entfernen(clips: readonly Clip[], aufruecken: boolean): Nachgerueckt {
    const davor = lesen().project;
    const ersatz = new Map(clips.map(({ id }) => [id, []]));
    const ergebnis = commitRegel((projekt) => ersetzen(projekt, ersatz, aufruecken));
    waehlen([]);
    const { clips: rest } = lesen().project;
    const offen =
      !aufruecken && filmwechsel(davor, ersatz).luecken.some(({ ende }) => ende < letztesEnde(rest));
    luecke = offen ? { davor: davor.clips, ersatz, clips: rest } : null;
    return ergebnis;
  }

  /** Closes the gap that the last deletion has left, while nothing has moved since. */
  function lueckeSchliessen(): void {
    if (luecke?.clips !== lesen().project.clips) return;
    const { davor, ersatz } = luecke;
    const ergebnis = commitRegel((projekt) => ersetzen({ ...projekt, clips: davor }, ersatz, true));
    nachrueckenMelden({ melden, warnen }, ergebnis);
  }

  return {
    /**
     * Deletes the selected clips with their transitions; with `aufruecken` later clips close the gaps, also that of a
     * deletion just before.
     */
    deleteSelected(aufruecken = false) {
      const { frei, rest } = freieAuswahl(lesen());
      const satz = rest && `${rest}.`;
      if (frei.length) {
        const ergebnis = entfernen(frei, aufruecken);
        nachrueckenMelden({ melden, warnen }, ergebnis, satz, luecke !== null && LUECKE);
      } else if (satz) melden(satz);
      else if (aufruecken) lueckeSchliessen();
    },

    copySelected(ausschneiden = false) {
      const { project, selectedClipIds } = lesen();
      const { frei, rest } = freieAuswahl(lesen());
      const clips = ausschneiden ? frei : clipsMitIds(project, selectedClipIds);
      if (!clips.length) {
        melden(ausschneiden && rest ? `${rest}.` : 'Nichts ausgewählt.');
        return;
      }
      const spuren = new Map(project.tracks.map((spur) => [spur.id, spur]));
      herkunft = new Map(clips.map(({ id, trackId }) => [id, spuren.get(trackId)!]));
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
      const { clipboard, playhead } = lesen();
      if (!clipboard?.length) {
        melden('Zwischenablage ist leer.');
        return;
      }
      const { clips, ausgewichen, ohneMedium } = commitRegel((projekt) =>
        einfuegen(projekt, clipboard, playhead, herkunft),
      );
      if (!clips.length) {
        melden('Nichts eingefügt: Die Medien dieser Clips fehlen in diesem Projekt.');
        return;
      }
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
      const { ziele, rest } = freieAuswahl(lesen());
      if (!ziele.length) return;
      const ids = ziele.map(({ id }) => id);
      const { kopien } = commitRegel((projekt) => {
        const kopien = duplikate(projekt.clips, clipsMitIds(projekt, ids));
        return { projekt: mitNeuenClips(projekt, kopien), kopien };
      });
      if (rest) melden(`${rest} ohne Kopie.`);
      waehlen(kopien.map(({ id }) => id));
    },
  };
}
