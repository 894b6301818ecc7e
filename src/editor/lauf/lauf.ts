import { createStore, type StoreApi } from 'zustand/vanilla';
import { abbrechbar } from '../../lib/abbrechbar.ts';
import { Abgebrochen } from '../../lib/abbruch.ts';
import type { Arbeit } from '../../lib/arbeit.ts';
import type { Ergebnis } from '../../lib/ergebnis.ts';
import { fehlerworte } from '../../lib/fehlerworte.ts';
import type { Arbeitsbereich } from '../../lib/projekt/typen.ts';
import { ZURUECKGENOMMEN } from '../store/spaeteergebnisse.ts';
import { editorStore } from '../store/store.ts';
import { laufStand, passendeClips, passtZu, projektGleich, verwerfGrund } from './schnappschuss.ts';
import { type Stueckpruefung, stueckeSammeln } from './stuecke.ts';

/** What a tool's panel shows of its run. It stays when the panel is closed, and after the run until the next one. */
export interface Laufbild<E = unknown> {
  phase: 'einstellen' | 'laeuft' | 'ergebnis' | 'fehler';
  /** What is being done, and how much of it is over; null while nobody can tell. */
  text: string;
  prozent: number | null;
  /** When the work began, in milliseconds since 1970. */
  seit: number;
  /** What the work has given. */
  ergebnis: E | null;
  /** One sentence on why there is no result, or why it wasn't written. */
  fehler: string;
  /** The run itself, to end it and to write its result. */
  lauf: Lauf<E> | null;
}

/** How far a run is; not every work can tell. */
export type Laufschritt = Pick<Laufbild, 'text' | 'prozent'>;

/** Where a tool's run lives: a store for its panel. One at a time; a new run ends the one before. */
export type Laufplatz<E = unknown> = StoreApi<Laufbild<E>>;

const RUHE = { phase: 'einstellen', text: '', prozent: null, seit: 0, ergebnis: null, fehler: '' } as const;

export const laufplatz = <E>(): Laufplatz<E> => createStore<Laufbild<E>>()(() => ({ ...RUHE, lauf: null }));

/** A run that works now. */
export interface Laufend
  extends Pick<Laufwunsch<unknown>, 'was' | 'ueberdauert' | 'still' | 'bereich' | 'hostFragt' | 'imFilm'> {
  platz: Laufplatz;
  /** The clips that it is about, with what was made of them since if that matters to it. */
  clips: ReadonlySet<string>;
  /** Settles when it has ended, however that was. */
  ende: Promise<unknown>;
}

/** Whether its result is lost when the window closes. */
export const gehtVerloren = ({ hostFragt }: Laufend): boolean => !hostFragt;

/** All runs that work now. */
export const laufendeStore = createStore<readonly Laufend[]>()(() => []);

export interface Laufwunsch<E> {
  /** What is computed, as the subject of „… wurde verworfen“. */
  was: string;
  /** The clips that it is about; none when that is the open timeline. */
  clipIds?: readonly string[];
  /** What in its clip it is about, such as one of the steps of a grade: a name by which the panel knows it. */
  stelle?: string | null;
  /** For results that fit whatever timeline is open. */
  jedeZeitachse?: boolean;
  /** For work that is of use without its project, such as a file: it goes on when another one is opened. */
  ueberdauert?: boolean;
  /** Its panel tells its failures: it stays open as long as the work goes on. */
  still?: boolean;
  /** The work area that tells how far it is. */
  bereich?: Arbeitsbereich;
  /** The host itself asks about it before the program ends, as about an export. */
  hostFragt?: boolean;
  /** Its clips don't show in the film as they shall before its result is there, which it writes by itself. */
  imFilm?: boolean;
  /**
   * For results that are fitted to whatever has become of the clips: no cut, trim or tempo speaks against them then, and
   * their step lies below all that the user does meanwhile, so that he can take that back without them.
   */
  istStueck?: Stueckpruefung;
  /** What the user reads when the result doesn't belong to what is open any more. */
  verworfen?: (grund: string) => string;
  platz?: Laufplatz<E>;
}

export interface Lauf<E = unknown> {
  readonly clipIds: readonly string[];
  /** The same with the pieces and copies that were made of them since, for results that are fitted to those. */
  readonly clips: ReadonlySet<string>;
  readonly stelle: string | null;
  readonly signal: AbortSignal;
  /**
   * Does the work and gives its result. Null when it was cancelled, which needs no word, or when it has failed, which is
   * told. The work hands `signal` on to whatever takes long; what it gives after a cancel is dropped.
   */
  tun<T extends E>(arbeit: (arbeit: Arbeit<Laufschritt>) => T | Promise<T>): Promise<T | null>;
  /** Whether a result could still be written. */
  gilt(): boolean;
  /** Whether another timeline of its project is open than when it began: for results that fit any but have a place in that. */
  woanders(): boolean;
  /**
   * Writes a result if it still belongs to what is open, and gives what `schreiben` gives. That calls store actions, and
   * gets those clips that are still what they were. `betrifft` names the clips of a result that is only about some. All
   * writes of a run are one undo step. A refused result leaves nothing behind; why, the user is told, and so is the caller.
   */
  schreiben<T>(
    schreiben: (clipIds: readonly string[]) => T,
    betrifft?: readonly string[],
  ): Ergebnis<{ wert: T }>;
  /** Refuses its result for a reason that only the tool knows. */
  verwerfen(grund: string): { ok: false; fehler: string };
  /** Ends it without a word, or forgets its result. */
  abbrechen(): void;
}

const geaendert = (anzahl: number) =>
  anzahl === 1
    ? 'Ein Clip hat sich inzwischen geändert oder ist gesperrt und bleibt, wie er ist.'
    : `${anzahl} Clips haben sich inzwischen geändert oder sind gesperrt und bleiben, wie sie sind.`;

/** Begins something that takes long and whose result may come too late. */
export function laufBeginnen<E = unknown>({
  was,
  clipIds = [],
  stelle = null,
  jedeZeitachse,
  ueberdauert,
  still,
  bereich,
  hostFragt,
  imFilm,
  istStueck,
  verworfen = (grund) => `${was} wurde verworfen: ${grund}`,
  platz = laufplatz<E>(),
}: Laufwunsch<E>): Lauf<E> {
  const abbruch = new AbortController();
  const { signal } = abbruch;
  const clips = new Set(clipIds);
  /** The clips that have to be what they were. */
  const feste = istStueck ? [] : clipIds;
  let stand = laufStand(feste, jedeZeitachse);
  const beginn = laufStand([]);
  const befehlBeginnen = () => editorStore.getState().befehlBeginnen(Boolean(istStueck));
  let befehl = befehlBeginnen();

  const zeigen = (bild: Partial<Laufbild<E>>) => {
    if (platz.getState().lauf === lauf) platz.setState(bild);
  };
  const verwerfen = (grund: string) => {
    const fehler = verworfen(grund);
    // Work that still goes on may have more to write.
    zeigen(platz.getState().phase === 'laeuft' ? { fehler } : { ...RUHE, phase: 'fehler', fehler });
    editorStore.getState().setFehler(fehler);
    return { ok: false, fehler } as const;
  };

  /** Why a result for these clips can't be written; empty when it can. */
  const hindernis = (betrifft: readonly string[]): string => {
    const { projektMarke, befehlStand } = editorStore.getState();
    const anfang = befehl.marke === projektMarke ? befehlStand(befehl) : 'da';
    // What is about no clip, such as an imported file, comes back with a redo.
    if (anfang === 'verloren' || (anfang === 'zurueckgenommen' && betrifft.length)) return ZURUECKGENOMMEN;
    return verwerfGrund(stand, betrifft);
  };

  const lauf: Lauf<E> = {
    clipIds,
    clips,
    stelle,
    signal,
    verwerfen,

    async tun(arbeit) {
      let verlassen = false;
      let beenden = () => {};
      const ende = new Promise<void>((fertig) => {
        beenden = fertig;
      });
      const abmelden = editorStore.subscribe(({ projektMarke }, alt) => {
        if (projektMarke === alt.projektMarke || ueberdauert || projektGleich(stand)) return;
        verlassen = true;
        abbruch.abort(new Abgebrochen());
      });
      const sammelnBeenden = istStueck && stueckeSammeln(clips, istStueck);
      zeigen({ ...RUHE, phase: 'laeuft', seit: Date.now() });
      const laufend = {
        was,
        ueberdauert,
        still,
        bereich,
        hostFragt,
        imFilm,
        clips,
        ende,
        platz: platz as Laufplatz,
      };
      laufendeStore.setState((alle) => [...alle, laufend], true);
      const melden = ({ text, prozent }: Laufschritt) => {
        if (!signal.aborted) zeigen({ text, prozent });
      };
      try {
        signal.throwIfAborted();
        const ergebnis = await abbrechbar(Promise.resolve(arbeit({ signal, melden })), signal);
        const { fehler } = platz.getState();
        zeigen({ ...RUHE, phase: fehler ? 'fehler' : 'ergebnis', ergebnis, fehler });
        return ergebnis;
      } catch (grund) {
        if (verlassen) {
          zeigen(RUHE);
          verwerfen(verwerfGrund(stand));
        } else if (!signal.aborted) {
          const fehler = fehlerworte(grund) || `${was}: Das ist nicht gelungen.`;
          zeigen({ ...RUHE, phase: 'fehler', fehler });
          if (!still) editorStore.getState().setFehler(fehler);
        }
        return null;
      } finally {
        abmelden();
        sammelnBeenden?.();
        laufendeStore.setState((alle) => alle.filter((einer) => einer !== laufend), true);
        beenden();
      }
    },

    gilt: () => !signal.aborted && !hindernis(feste),
    woanders: () => projektGleich(beginn) && verwerfGrund(beginn) !== '',

    schreiben(schreiben, betrifft = feste) {
      if (signal.aborted) return { ok: false, fehler: '' };
      const { projektMarke, nachreichen } = editorStore.getState();
      const grund = hindernis(betrifft);
      if (grund) return verwerfen(grund);
      // Its project was closed meanwhile, and opened again.
      if (befehl.marke !== projektMarke) befehl = befehlBeginnen();
      const vorher = stand;
      const gute = passendeClips(vorher, betrifft);
      const { statusMessage } = editorStore.getState();
      const ergebnis = nachreichen(
        befehl,
        () => schreiben(gute),
        (projekt) => passtZu(vorher, projekt, gute),
      );
      if (!ergebnis.ok) {
        zeigen({ fehler: ergebnis.fehler });
        return ergebnis;
      }
      // What the run itself has changed is no reason against its next result.
      const neu = laufStand(gute, jedeZeitachse);
      stand = { ...neu, clips: new Map([...vorher.clips, ...neu.clips]) };
      if (gute.length < betrifft.length) {
        const { statusMessage: danach, setStatus } = editorStore.getState();
        const satz = geaendert(betrifft.length - gute.length);
        setStatus(danach === statusMessage ? satz : `${danach} ${satz}`);
      }
      return ergebnis;
    },

    abbrechen() {
      if (signal.aborted) return;
      abbruch.abort(new Abgebrochen());
      zeigen(RUHE);
    },
  };
  platz.getState().lauf?.abbrechen();
  platz.setState({ ...RUHE, lauf });
  return lauf;
}
