import { freeze } from 'immer';
import type { Ergebnis } from '../../lib/ergebnis.ts';
import { gleich } from '../../lib/projekt/gleich.ts';
import { gleicheIds } from '../../lib/projekt/id.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import {
  type Befehlslauf,
  befehlVermerken,
  bezugsstand,
  nachgereicht,
  type Projektregel,
} from './verlauf.ts';
import { sperrenAchten, Verweigerung } from './verweigerung.ts';
import type { Editorzustand } from './zustand.ts';

/** Why a late result has nothing to join any more. */
export const ZURUECKGENOMMEN = 'Der Anfang davon wurde rückgängig gemacht.';

interface Umfeld {
  setzen: (felder: Partial<Editorzustand>) => void;
  lesen: () => Editorzustand;
  /** Whether the user is in the middle of a step of his own, such as a drag. */
  mittendrin: () => boolean;
  /** Tells him why something was refused. */
  verweigern: (grund: Verweigerung) => void;
}

/** The writes of results that arrive late, while the user goes on. */
export function spaeteErgebnisse({ setzen, lesen, mittendrin, verweigern }: Umfeld) {
  /** The command whose result is being written just now. */
  let jetziger: Befehlslauf | null = null;

  /** Writes into the step of a command that still runs. Whatever the user is doing meanwhile stays one step. */
  function einreihen<E extends { projekt: Projekt }>(lauf: Befehlslauf, regel: Projektregel<E>): E {
    const stand = lesen();
    const bezug = bezugsstand(stand, lauf) ?? stand.project;
    const mitIds = gleicheIds();
    const ergebnis = mitIds(() => regel(bezug));
    // Below later steps a result may be of use where the present state has none for it.
    if (!lauf.darunter && gleich(ergebnis.projekt, bezug)) return ergebnis;
    sperrenAchten(bezug, ergebnis.projekt);
    const nachtrag = {
      bezug,
      neu: freeze(ergebnis.projekt, true),
      regel: (projekt: Projekt) => mitIds(() => regel(projekt).projekt),
    };
    const verlauf = nachgereicht(stand, lauf, nachtrag, mittendrin());
    lauf.begonnen = true;
    setzen({ ...verlauf, dirty: true, revision: stand.revision + 1 });
    return ergebnis;
  }

  return {
    /** Whether what is written now is a late result. */
    schreibtGerade: () => jetziger !== null,

    /** Writes what a rule makes of the project, as a part of the late result that is written now; null without one. */
    alsErgebnis: <E extends { projekt: Projekt }>(regel: Projektregel<E>): E | null =>
      jetziger && einreihen(jetziger, regel),

    /** For runs alone (`lauf/`). */
    aktionen: {
      /** Begins a command whose results arrive bit by bit; with `darunter` its step lies below all that follows now. */
      befehlBeginnen(darunter = false): Befehlslauf {
        const { projektMarke: marke, project } = lesen();
        const lauf = { marke, darunter, begonnen: false };
        if (darunter) befehlVermerken(project, lauf);
        return lauf;
      },

      /** Whether what such a command has written so far is there, or was taken back, perhaps for good. */
      befehlStand(lauf: Befehlslauf): 'da' | 'zurueckgenommen' | 'verloren' {
        const bezug = bezugsstand(lesen(), lauf);
        if (!bezug) return 'verloren';
        return bezug === lesen().project ? 'da' : 'zurueckgenommen';
      },

      /**
       * Runs the writes of a result of such a command, and gives what they give: all results are one undo step, and it never
       * comes between the user's own. One that is refused leaves nothing behind, and the reason is the answer. Steps around
       * it that `passt` refuses, because a clip is another one there, stay without the result.
       */
      nachreichen<T>(
        lauf: Befehlslauf,
        schreiben: () => T,
        passt?: (projekt: Projekt) => boolean,
      ): Ergebnis<{ wert: T }> {
        const stand = lesen();
        const { past, project, future, dirty, selectedClipIds } = stand;
        if (lauf.marke !== stand.projektMarke)
          return { ok: false, fehler: 'Es ist ein anderes Projekt offen.' };
        if (!bezugsstand(stand, lauf)) return { ok: false, fehler: ZURUECKGENOMMEN };
        const { begonnen } = lauf;
        lauf.gut = passt && new WeakSet([...past, project, ...future].filter(passt));
        jetziger = lauf;
        try {
          return { ok: true, wert: schreiben() };
        } catch (grund) {
          lauf.begonnen = begonnen;
          setzen({ past, project, future, dirty, selectedClipIds });
          if (!(grund instanceof Verweigerung)) throw grund;
          verweigern(grund);
          return { ok: false, fehler: grund.message };
        } finally {
          jetziger = null;
        }
      },
    },
  };
}
