import { enableArrayMethods, freeze } from 'immer';
import { eingefasst } from '../../lib/clip/eingefasst.ts';
import { clipMitId } from '../../lib/clip/finden.ts';
import { clipsErsetzen, mitFeldern } from '../../lib/clip/patchen.ts';
import { gleich } from '../../lib/projekt/gleich.ts';
import type { Clip, Projekt } from '../../lib/projekt/typen.ts';
import { hauptSequenzSichern, sequenzWechseln } from '../../lib/zeitachse/sequenzen.ts';
import { spaeteErgebnisse } from './spaeteergebnisse.ts';
import { angewandt, gesprungen, type Projektregel, type Rezept, ueberall, weiter } from './verlauf.ts';
import { sperrenAchten, Verweigerung } from './verweigerung.ts';
import { BEREIT, type Editorzustand, offenerFehler, type Sichtzustand, wieVerlassen } from './zustand.ts';

// Lets a recipe search a long list without waking a draft for every element on the way.
enableArrayMethods();

/** Writes of the same key within this many milliseconds make one step. */
const VERSCHMELZEN_MS = 700;

/** For so many milliseconds a failure stays readable, whatever the user does meanwhile. */
const FEHLER_LESEN_MS = 4000;

export type { Rezept };

/**
 * All that an action group may do with the store. `commit` is the usual way: a recipe writes into a working copy.
 * Rules that give a new project, and changes to hundreds of clips at once, go through `commitRegel`: there a
 * working copy would cost more than the change.
 *
 * Both read whatever they need from the project that they are given: a result that arrives late is also written into the
 * states before and after the present one, where clips, tracks and files can be others.
 */
export interface Schreibweg {
  /** The state as it stands now. Its records are frozen: read from here, write in a recipe. */
  lesen(): Editorzustand;
  /** Changes the view. No undo step, and the project stays as saved or unsaved as it was. */
  setzen(felder: Partial<Sichtzustand>): void;
  /** Tells the user something in the status line. */
  melden(text: string): void;
  /** Tells him of a failure, which stands out there. */
  warnen(text: string): void;
  /** Selects these clips and nothing else: clips and a transition are never selected together. */
  waehlen(clipIds: string[]): void;
  /** Changes the project in one undo step; rapid writes of one key share a step. */
  commit(rezept: Rezept, schluessel?: string): void;
  /**
   * Writes fields into a clip of the open timeline in such a step; one given as undefined is taken out. A rule makes them
   * of the clip as its editor sees it.
   */
  clipAendern(
    clipId: string,
    felder: Partial<Clip> | ((clip: Clip) => Partial<Clip>),
    schluessel?: string,
  ): void;
  /** The same step by a rule; gives what that has found out about the present project. */
  commitRegel<E extends { projekt: Projekt }>(regel: Projektregel<E>, schluessel?: string): E;
  /**
   * The same for a slider whose value moves other clips: its rule begins each time with the project as it was before the
   * slider's step, so that everything returns on its way back.
   */
  commitVonVorn<E extends { projekt: Projekt }>(regel: Projektregel<E>, schluessel: string): E;
  /**
   * Changes a field behind the history's back, so that no undo takes it back: for facts, which nobody edited. With
   * `sichern` it is something of the user's, and the project isn't saved until it is.
   */
  nachtragen<F extends keyof Projekt>(
    feld: F,
    aendern: (wert: Projekt[F]) => Projekt[F],
    sichern?: boolean,
  ): void;
  /** Opens another timeline where it was left. A look is no edit: there is nothing to save or to undo. */
  zeitachseZeigen(id: string): void;
  /** Puts another project in the place of the open one and forgets all history. `neu` is one that no file holds as it is. */
  einsetzen(projekt: Projekt, felder: Partial<Sichtzustand>, neu?: boolean): void;
}

type Setzen = (felder: Partial<Editorzustand>) => void;

/** The one way by which a project changes, with its undo history. */
export function schreibwegAnlegen(setzen: Setzen, lesen: () => Editorzustand) {
  /** A gesture without a key takes in every write that has one. */
  let offeneGeste: { schluessel?: string; geschrieben: boolean } | null = null;
  /** `allein`: whether its step has only writes of this key. */
  let letzteSchreibung = { schluessel: '', zeit: 0, allein: false };
  /** Whether something was refused just now. */
  let verweigert = false;
  /** When the status line was last written, and whether what happens now belongs to that. */
  let gesagt = { um: 0, eben: false };

  function merkenVergessen() {
    letzteSchreibung = { schluessel: '', zeit: 0, allein: false };
  }

  function gehoertZurGeste(schluessel: string): boolean {
    if (!offeneGeste) return false;
    const { schluessel: eigener } = offeneGeste;
    return eigener === undefined ? schluessel !== '' : schluessel === eigener;
  }

  /** Writes the status line. What the same command still changes belongs to what it says. */
  function sagen(felder: Partial<Sichtzustand>) {
    const neu = { um: performance.now(), eben: true };
    gesagt = neu;
    queueMicrotask(() => {
      neu.eben = false;
    });
    setzen(felder);
  }

  /** Whether the status line still tells of what was done before the present write. */
  function ueberholt(stand: Editorzustand): boolean {
    if (gesagt.eben) return false;
    return !offenerFehler(stand) || performance.now() - gesagt.um > FEHLER_LESEN_MS;
  }

  function verschmilzt(schluessel: string): boolean {
    if (offeneGeste) {
      const { schluessel: eigener, geschrieben } = offeneGeste;
      const gehoertDazu = gehoertZurGeste(schluessel);
      // A command that comes between ends what the hand has done so far.
      if (gehoertDazu || eigener === undefined) offeneGeste.geschrieben = gehoertDazu;
      if (gehoertDazu) return geschrieben;
    }
    return kannVerschmelzen(schluessel);
  }

  const kannVerschmelzen = (schluessel: string): boolean =>
    schluessel !== '' &&
    schluessel === letzteSchreibung.schluessel &&
    performance.now() - letzteSchreibung.zeit < VERSCHMELZEN_MS;

  function schreiben(projekt: Projekt, schluessel: string) {
    const stand = lesen();
    if (gleich(projekt, stand.project)) return;
    sperrenAchten(stand.project, projekt);
    const selber = letzteSchreibung.allein && letzteSchreibung.schluessel === schluessel;
    const dazu = verschmilzt(schluessel);
    letzteSchreibung = { schluessel, zeit: performance.now(), allein: !dazu || selber };
    const neu = weiter(stand, projekt, dazu);
    // Until a gesture ends it may be taken back, and what could be repeated before can be again.
    const future = gehoertZurGeste(schluessel) ? stand.future : [];
    setzen({
      ...neu,
      future,
      dirty: true,
      revision: stand.revision + 1,
      ...(ueberholt(stand) && { statusMessage: BEREIT }),
    });
  }

  /** Ends the open gesture. Only now nothing of before can be repeated any more, unless it has changed nothing. */
  function gesteSchliessen() {
    const { past, project, future } = lesen();
    const vorher = past.at(-1);
    if (offeneGeste?.geschrieben && vorher) {
      if (gleich(project, vorher)) setzen({ past: past.slice(0, -1) });
      else if (future.length) setzen({ future: [] });
    }
    offeneGeste = null;
    merkenVergessen();
  }

  /** Whether the next write of a key joins a step that has only such writes. */
  function setztFort(schluessel: string): boolean {
    if (!letzteSchreibung.allein || letzteSchreibung.schluessel !== schluessel) return false;
    if (!offeneGeste) return kannVerschmelzen(schluessel);
    return offeneGeste.geschrieben && (offeneGeste.schluessel ?? schluessel) === schluessel;
  }

  /** Tells why something was refused. Whoever wanted it may go on to tell of a success, which nobody reads then. */
  function verweigern(grund: Verweigerung) {
    weg.warnen(grund.message);
    verweigert = true;
    queueMicrotask(() => {
      verweigert = false;
    });
  }

  const spaete = spaeteErgebnisse({
    setzen,
    lesen,
    verweigern,
    mittendrin: () => (offeneGeste ? offeneGeste.geschrieben : kannVerschmelzen(letzteSchreibung.schluessel)),
  });

  /** Writes what a rule makes of the present project, or of the one from which the present step began. */
  function nachRegel<E extends { projekt: Projekt }>(
    regel: Projektregel<E>,
    schluessel: string,
    grundlage = lesen().project,
  ): E {
    const spaetes = spaete.alsErgebnis(regel);
    if (spaetes) return spaetes;
    const ergebnis = regel(grundlage);
    schreiben(freeze(ergebnis.projekt, true), schluessel);
    return ergebnis;
  }

  const weg: Schreibweg = {
    lesen,
    setzen: (felder) => (felder.statusMessage === undefined ? setzen(felder) : sagen(felder)),
    melden(statusMessage) {
      if (!verweigert) sagen({ statusMessage });
    },
    warnen(text) {
      sagen({ statusMessage: text, statusFehler: text });
    },
    waehlen(selectedClipIds) {
      setzen({ selectedClipIds, selectedTransitionId: null });
    },
    commit(rezept, schluessel = '') {
      nachRegel((projekt) => ({ projekt: angewandt(projekt, rezept) }), schluessel);
    },
    clipAendern(clipId, felder, schluessel = '') {
      nachRegel((projekt) => {
        const clip = clipMitId(projekt.clips, clipId);
        if (!clip) return { projekt };
        const neue = typeof felder === 'function' ? felder(eingefasst(clip)) : felder;
        const neuer = mitFeldern(clip, neue, projekt.settings);
        return { projekt: clipsErsetzen(projekt, [neuer]) };
      }, schluessel);
    },
    commitRegel: (regel, schluessel = '') => nachRegel(regel, schluessel),
    commitVonVorn(regel, schluessel) {
      return nachRegel(regel, schluessel, setztFort(schluessel) ? lesen().past.at(-1) : undefined);
    },
    nachtragen(feld, aendern, sichern) {
      const stand = lesen();
      const neu = ueberall(stand, feld, aendern);
      setzen(sichern ? { ...neu, dirty: true, revision: stand.revision + 1 } : neu);
    },
    zeitachseZeigen(id) {
      gesteSchliessen();
      const stand = lesen();
      const { playhead, selectedClipIds: auswahl, zoom, scrollX } = stand;
      const project = sequenzWechseln(stand.project, id, { playhead, auswahl, zoom, scrollX });
      if (!project || id === stand.project.aktiveSequenz) return;
      const { future } = stand;
      setzen({ ...weiter(stand, freeze(project, true), true), future, ...wieVerlassen(stand, id) });
    },
    einsetzen(projekt, felder, neu = false) {
      offeneGeste = null;
      merkenVergessen();
      setzen({
        ...felder,
        // A timeline that got its id only in the file would be another one at each save.
        project: freeze(hauptSequenzSichern(projekt), true),
        projektMarke: Symbol('Projekt'),
        past: [],
        future: [],
        dirty: neu,
      });
    },
  };

  function springen(zurueck: boolean) {
    gesteSchliessen();
    const stand = lesen();
    const neu = gesprungen(stand, zurueck);
    if (!neu) return;
    const da = new Set(neu.project.clips.map(({ id }) => id));
    const { aktiveSequenz } = neu.project;
    const blick = aktiveSequenz === stand.project.aktiveSequenz ? null : wieVerlassen(stand, aktiveSequenz);
    setzen({
      ...neu,
      ...blick,
      dirty: true,
      revision: stand.revision + 1,
      // A clip that the step had brought is gone, and so is what the status line told about it.
      selectedClipIds: (blick ?? stand).selectedClipIds.filter((id) => da.has(id)),
      statusMessage: zurueck ? 'Rückgängig gemacht.' : 'Wiederhergestellt.',
    });
  }

  const verlauf = {
    /** Takes the last step back. */
    undo: () => springen(true),

    /** Repeats the step that was last taken back. */
    redo: () => springen(false),

    /**
     * Opens a gesture: until it ends, all writes with its key make one step, however slow; without a key, all writes
     * that have one.
     */
    gesteStarten(schluessel?: string) {
      gesteSchliessen();
      offeneGeste = { schluessel, geschrieben: false };
    },

    /** Ends the gesture; the next write makes a step of its own. */
    gesteBeenden: gesteSchliessen,

    /** Takes back what the open gesture has written so far, as if it had never been. The gesture goes on. */
    gesteVerwerfen() {
      const stand = lesen();
      const vorher = offeneGeste?.geschrieben && gesprungen(stand, true);
      if (!offeneGeste || !vorher) return;
      offeneGeste.geschrieben = false;
      setzen({
        ...vorher,
        future: stand.future,
        dirty: true,
        revision: stand.revision + 1,
        ...(ueberholt(stand) && { statusMessage: BEREIT }),
      });
    },

    /**
     * Notes that the project was written to a file. `marke` and `revision` are those from when the save
     * began: another project takes no notice, and changes made since then stay unsaved.
     */
    markSaved(filePath: string, marke: symbol, revision?: number) {
      const stand = lesen();
      if (marke !== stand.projektMarke) return;
      weg.nachtragen('filePath', () => filePath);
      setzen({ dirty: revision !== undefined && revision !== stand.revision });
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

    ...spaete.aktionen,
  };

  /** The actions as others call them: one whose write is refused ends there, tells why and gives undefined. */
  function verweigerbar<A extends object>(aktionen: A): A {
    const umhuellt = Object.entries(aktionen).map(([name, aktion]) => [
      name,
      (...argumente: unknown[]) => {
        try {
          return aktion(...argumente);
        } catch (grund) {
          // A late result is refused as a whole.
          if (spaete.schreibtGerade() || !(grund instanceof Verweigerung)) throw grund;
          verweigern(grund);
        }
      },
    ]);
    return Object.fromEntries(umhuellt);
  }

  return { weg, verlauf, verweigerbar };
}
