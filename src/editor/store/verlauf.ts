import { freeze, produce } from 'immer';
import type { Projekt } from '../../lib/projekt/typen.ts';
import { beiOffener, mitUnterschiedOffen } from '../../lib/zeitachse/sequenzen.ts';
import { sperreVerletzt } from '../../lib/zeitachse/sperre.ts';
import type { Projektstand } from './zustand.ts';

/** Edits a working copy of the project in place. */
export type Rezept = (projekt: Projekt) => void;

/** Gives the project as it shall be. */
export type Regel = (projekt: Projekt) => Projekt;

/** The same with whatever else it finds out on the way. */
export type Projektregel<E extends { projekt: Projekt }> = (projekt: Projekt) => E;

/** The project as it is, as it was before each step, and as it will be when steps are repeated. */
export type Verlauf = Pick<Projektstand, 'past' | 'project' | 'future'>;

/** Steps that undo and redo keep, each. */
const MAX_SCHRITTE = 80;

/** A command whose results arrive bit by bit. All of them are one step. */
export interface Befehlslauf {
  /** The project that was open when the user gave the command. */
  readonly marke: symbol;
  /**
   * Whether its step lies where the command was given, under whatever the user has done since: that can be taken back
   * without the result. Otherwise it lies on top.
   */
  readonly darunter: boolean;
  /** Whether there is a step yet. */
  begonnen: boolean;
  /** The states that the present result fits; missing when that is any. */
  gut?: WeakSet<Projekt> | undefined;
}

/** Commands that may still add to their step, by the states that contain them. */
const laeufeIn = new WeakMap<Projekt, readonly Befehlslauf[]>();

const enthaelt = (projekt: Projekt, lauf: Befehlslauf) => laeufeIn.get(projekt)?.includes(lauf) ?? false;

/** Notes which commands a state contains: those of the state that it comes from, and perhaps a new one. */
function abgeleitet(neu: Projekt, von: Projekt, lauf?: Befehlslauf): Projekt {
  const bisher = laeufeIn.get(von);
  const laeufe = lauf && !enthaelt(von, lauf) ? [...(bisher ?? []), lauf] : bisher;
  if (laeufe && neu !== von) laeufeIn.set(neu, laeufe);
  return neu;
}

/** Notes in which state a command is given whose step shall lie there; all that come from it remember. */
export function befehlVermerken(projekt: Projekt, lauf: Befehlslauf): void {
  laeufeIn.set(projekt, [...(laeufeIn.get(projekt) ?? []), lauf]);
}

/** The state before the step of a command: it has none of its results. */
function ohneBefehl(projekt: Projekt, lauf: Befehlslauf): Projekt {
  const laeufe = laeufeIn.get(projekt);
  if (laeufe)
    laeufeIn.set(
      projekt,
      laeufe.filter((einer) => einer !== lauf),
    );
  return projekt;
}

/** The project with the recipe's changes. It shares every record that the recipe left alone. */
export function angewandt(projekt: Projekt, rezept: Rezept): Projekt {
  return produce(projekt, (entwurf: Projekt) => {
    rezept(entwurf);
  });
}

/** A new state after the present one; with `verschmelzen` as part of the step that led there. */
export function weiter({ past, project }: Verlauf, neu: Projekt, verschmelzen: boolean): Verlauf {
  return {
    past: verschmelzen ? past : [...past, project].slice(-MAX_SCHRITTE),
    project: abgeleitet(neu, project),
    future: [],
  };
}

/** One step back or forth; null when there is none. */
export function gesprungen({ past, project, future }: Verlauf, zurueck: boolean): Verlauf | null {
  const ziel = zurueck ? past.at(-1) : future[0];
  if (!ziel) return null;
  const danach = abgeleitet(freeze(mitUnterschiedOffen(ziel, project), true), ziel);
  return zurueck
    ? { past: past.slice(0, -1), project: danach, future: [project, ...future].slice(0, MAX_SCHRITTE) }
    : { past: [...past, project].slice(-MAX_SCHRITTE), project: danach, future: future.slice(1) };
}

/** Changes a field in every state, so that no undo takes the change back. States that share its value go on doing so. */
export function ueberall<F extends keyof Projekt>(
  { past, project, future }: Verlauf,
  feld: F,
  aendern: (wert: Projekt[F]) => Projekt[F],
): Verlauf {
  const neue = new Map<Projekt[F], Projekt[F]>();
  const geaendert = (projekt: Projekt): Projekt => {
    const alt = projekt[feld];
    if (!neue.has(alt)) neue.set(alt, aendern(alt));
    const wert = neue.get(alt);
    return wert === alt ? projekt : abgeleitet(freeze({ ...projekt, [feld]: wert }, true), projekt);
  };
  return { past: past.map(geaendert), project: geaendert(project), future: future.map(geaendert) };
}

/**
 * The state that a command's next result is about: the present one or, when the user has taken back what it has written so
 * far, the one that a redo would bring. Null once he has gone on without it.
 */
export function bezugsstand({ project, future }: Verlauf, lauf: Befehlslauf): Projekt | null {
  if (!lauf.begonnen || enthaelt(project, lauf)) return project;
  return future.find((projekt) => enthaelt(projekt, lauf)) ?? null;
}

/** A late result in the state that it is about, and what a rule makes of the others. */
export interface Nachtrag {
  bezug: Projekt;
  neu: Projekt;
  regel: Regel;
}

/**
 * What a late result makes of any state, as if the same timeline were open there. States that it doesn't fit stay, and
 * those where a lock forbids it. Those that shared their media go on doing so: there can be thousands.
 */
function jeStand({ bezug, neu, regel }: Nachtrag, { gut }: Befehlslauf): Regel {
  const medien = new Map([[bezug.assets, neu.assets]]);
  const fuerAnderen = (projekt: Projekt): Projekt => {
    const { settings, tracks, clips, transitions, markers } = projekt;
    const anders = beiOffener(projekt, bezug.aktiveSequenz, regel) ?? {
      ...regel(projekt),
      // Without that timeline no other one gets what belongs on it.
      settings,
      tracks,
      clips,
      transitions,
      markers,
    };
    if (anders === projekt || sperreVerletzt(projekt, anders)) return projekt;
    const assets = medien.get(projekt.assets) ?? anders.assets;
    medien.set(projekt.assets, assets);
    return freeze({ ...anders, assets }, true);
  };
  return (projekt) => {
    if (projekt !== bezug && gut && !gut.has(projekt)) return projekt;
    const danach = projekt === bezug ? neu : fuerAnderen(projekt);
    gut?.add(danach);
    return danach;
  };
}

/**
 * The history with a late result. It joins the step of its command, wherever that stands by now; later steps stay on top
 * of it. The first one makes that step. With `unter` it goes under the last one, which is still being written. Steps that
 * were taken back can still be repeated.
 */
export function nachgereicht(
  { past, project, future }: Verlauf,
  lauf: Befehlslauf,
  nachtrag: Nachtrag,
  unter: boolean,
): Verlauf {
  const schreiben = jeStand(nachtrag, lauf);
  if (lauf.begonnen) {
    const dazu = (projekt: Projekt) =>
      enthaelt(projekt, lauf) ? abgeleitet(schreiben(projekt), projekt) : projekt;
    return { past: past.map(dazu), project: dazu(project), future: future.map(dazu) };
  }
  const begonnen = (projekt: Projekt) => abgeleitet(schreiben(projekt), projekt, lauf);
  const danach = { project: begonnen(project), future: future.map(begonnen) };
  const gegeben = past.findIndex((projekt) => enthaelt(projekt, lauf));
  if (gegeben >= 0) {
    const davor = past[gegeben]!;
    const seither = past.slice(gegeben).map(begonnen);
    // A state that the result doesn't change makes no step.
    if (seither[0] !== davor) seither.unshift(ohneBefehl(davor, lauf));
    return { ...danach, past: [...past.slice(0, gegeben), ...seither].slice(-MAX_SCHRITTE) };
  }
  const vorher = unter ? past.at(-1) : undefined;
  const darunter = vorher ? begonnen(vorher) : ohneBefehl(project, lauf);
  // Where it doesn't fit under that step it becomes a part of it.
  const ohneSchritt = darunter === vorher || danach.project === project;
  return { ...danach, past: ohneSchritt ? past : [...past, darunter].slice(-MAX_SCHRITTE) };
}
