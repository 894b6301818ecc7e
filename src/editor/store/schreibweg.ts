import { enableArrayMethods, freeze, produce } from 'immer';
import { clipFelderSetzen } from '../../lib/clip/patchen.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import type { Editorzustand, Sichtzustand } from './zustand.ts';

// Lets a recipe search a long list without waking a draft for every element on the way.
enableArrayMethods();

/** Steps that undo and redo keep, each. */
const MAX_SCHRITTE = 80;

/** Writes of the same key within this many milliseconds make one step. */
const VERSCHMELZEN_MS = 700;

/** Edits a working copy of the project in place. */
export type Rezept = (projekt: Projekt) => void;

/**
 * All that an action group may do with the store. `commit` is the usual way: a recipe writes into a working copy.
 * Rules that give a new project, and changes to hundreds of clips at once, go through `commitProjekt`: there a
 * working copy would cost more than the change.
 */
export interface Schreibweg {
  /** The state as it stands now. Its records are frozen: read from here, write in a recipe. */
  lesen(): Editorzustand;
  /** Changes the view. No undo step, and the project stays as saved or unsaved as it was. */
  setzen(felder: Partial<Sichtzustand>): void;
  /** Tells the user something in the status line. */
  melden(text: string): void;
  /** Selects these clips and nothing else: clips and a transition are never selected together. */
  waehlen(clipIds: string[]): void;
  /** Changes the project in one undo step; rapid writes of one key share a step. */
  commit(rezept: Rezept, schluessel?: string): void;
  /** Writes fields into a clip of the open timeline in such a step; one given as undefined is taken out. */
  clipAendern(clipId: string, felder: Partial<Clip>, schluessel?: string): void;
  /** The same step with a project that rules have already built from the one before. */
  commitProjekt(projekt: Projekt, schluessel?: string): void;
  /** Changes the project behind the history's back: for facts that were measured, not edited. */
  nachtragen(rezept: Rezept): void;
  /** Puts another project in the place of the open one and forgets all history. */
  einsetzen(projekt: Projekt, felder: Partial<Sichtzustand>): void;
}

type Setzen = (felder: Partial<Editorzustand>) => void;

/** The one way by which a project changes, with its undo history. */
export function schreibwegAnlegen(setzen: Setzen, lesen: () => Editorzustand) {
  let offeneGeste: { schluessel: string; geschrieben: boolean } | null = null;
  let letzteSchreibung = { schluessel: '', zeit: 0 };

  function merkenVergessen() {
    letzteSchreibung = { schluessel: '', zeit: 0 };
  }

  function verschmilzt(schluessel: string): boolean {
    if (offeneGeste && schluessel === offeneGeste.schluessel) {
      const schonGeschrieben = offeneGeste.geschrieben;
      offeneGeste.geschrieben = true;
      return schonGeschrieben;
    }
    return (
      schluessel !== '' &&
      schluessel === letzteSchreibung.schluessel &&
      performance.now() - letzteSchreibung.zeit < VERSCHMELZEN_MS
    );
  }

  /** The project with the recipe's changes. It shares every record that the recipe left alone. */
  function angewandt(rezept: Rezept): Projekt {
    return produce(lesen().project, (entwurf: Projekt) => {
      rezept(entwurf);
    });
  }

  function schreiben(projekt: Projekt, schluessel: string) {
    const { project, past, revision } = lesen();
    const schritte = verschmilzt(schluessel) ? past : [...past, project].slice(-MAX_SCHRITTE);
    letzteSchreibung = { schluessel, zeit: performance.now() };
    setzen({ project: projekt, past: schritte, future: [], dirty: true, revision: revision + 1 });
  }

  const weg: Schreibweg = {
    lesen,
    setzen,
    melden(statusMessage) {
      setzen({ statusMessage });
    },
    waehlen(selectedClipIds) {
      setzen({ selectedClipIds, selectedTransitionId: null });
    },
    commit(rezept, schluessel = '') {
      schreiben(angewandt(rezept), schluessel);
    },
    clipAendern(clipId, felder, schluessel) {
      weg.commit((projekt) => clipFelderSetzen(projekt, clipId, felder), schluessel);
    },
    commitProjekt(projekt, schluessel = '') {
      schreiben(freeze(projekt, true), schluessel);
    },
    nachtragen(rezept) {
      setzen({ project: angewandt(rezept) });
    },
    einsetzen(projekt, felder) {
      offeneGeste = null;
      merkenVergessen();
      setzen({
        ...felder,
        project: freeze(projekt, true),
        projektMarke: Symbol('Projekt'),
        past: [],
        future: [],
        dirty: false,
      });
    },
  };

  /** Moves to another snapshot. Where the project is stored is no part of its history. */
  function springen(ziel: Projekt, past: Projekt[], future: Projekt[]) {
    const { project, revision } = lesen();
    offeneGeste = null;
    merkenVergessen();
    setzen({
      project: ziel.filePath === project.filePath ? ziel : freeze({ ...ziel, filePath: project.filePath }),
      past,
      future,
      dirty: true,
      revision: revision + 1,
    });
  }

  const verlauf = {
    /** Takes the last step back. */
    undo() {
      const { project, past, future } = lesen();
      const ziel = past.at(-1);
      if (ziel) springen(ziel, past.slice(0, -1), [project, ...future].slice(0, MAX_SCHRITTE));
    },

    /** Repeats the step that was last taken back. */
    redo() {
      const { project, past, future } = lesen();
      const ziel = future[0];
      if (ziel) springen(ziel, [...past, project].slice(-MAX_SCHRITTE), future.slice(1));
    },

    /** Opens a gesture: until it ends, all writes with its key make one step, however slow. */
    gesteStarten(schluessel: string) {
      offeneGeste = { schluessel, geschrieben: false };
      merkenVergessen();
    },

    /** Ends the gesture; the next write makes a step of its own. */
    gesteBeenden() {
      offeneGeste = null;
      merkenVergessen();
    },

    /**
     * Notes that the project was written to a file. `marke` and `revision` are those from when the save
     * began: another project takes no notice, and changes made since then stay unsaved.
     */
    markSaved(filePath: string, marke: symbol, revision?: number) {
      const stand = lesen();
      if (marke !== stand.projektMarke) return;
      setzen({
        project: freeze({ ...stand.project, filePath }),
        dirty: revision !== undefined && revision !== stand.revision,
      });
    },

    /**
     * Runs the writes of a result that arrives late, if the project it was made for is still open. Tells
     * whether it is.
     */
    fuerProjekt(marke: symbol, schreiben: () => void): boolean {
      const offen = marke === lesen().projektMarke;
      if (offen) schreiben();
      return offen;
    },
  };

  return { weg, verlauf };
}
