import { freeze, produce } from 'immer';
import { gleicheIds } from '../../lib/projekt/id.ts';
import type { Projekt } from '../../lib/projekt/typen.ts';
import type { Projektstand } from './zustand.ts';

/** Edits a working copy of the project in place. */
export type Rezept = (projekt: Projekt) => void;

/** Gives the project as it shall be. */
export type Regel = (projekt: Projekt) => Projekt;

/** The project as it is, as it was before each step, and as it will be when steps are repeated. */
export type Verlauf = Pick<Projektstand, 'past' | 'project' | 'future'>;

/** Steps that undo and redo keep, each. */
const MAX_SCHRITTE = 80;

/** A command whose results arrive bit by bit. All of them are one step. */
export interface Befehlslauf {
  /** The project that was open when the user gave the command. */
  readonly marke: symbol;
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
  const laeufe = lauf ? [...(bisher ?? []), lauf] : bisher;
  if (laeufe && neu !== von) laeufeIn.set(neu, laeufe);
  return neu;
}

/** The project with the recipe's changes. It shares every record that the recipe left alone. */
export function angewandt(projekt: Projekt, rezept: Rezept): Projekt {
  return produce(projekt, (entwurf: Projekt) => {
    rezept(entwurf);
  });
}

/**
 * Applies a rule to many states, but not to those that the command's result doesn't fit. States that shared their
 * media go on doing so: there can be thousands.
 */
function fuerViele(regel: Regel, { gut }: Befehlslauf): Regel {
  const neue = new Map<Projekt['assets'], Projekt['assets']>();
  const mitIds = gleicheIds();
  return (projekt) => {
    if (gut && !gut.has(projekt)) return projekt;
    const neu = freeze(
      mitIds(() => regel(projekt)),
      true,
    );
    const assets = neue.get(projekt.assets) ?? neu.assets;
    neue.set(projekt.assets, assets);
    const fertig = assets === neu.assets ? neu : freeze({ ...neu, assets });
    gut?.add(fertig);
    return fertig;
  };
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
  return zurueck
    ? { past: past.slice(0, -1), project: ziel, future: [project, ...future].slice(0, MAX_SCHRITTE) }
    : { past: [...past, project].slice(-MAX_SCHRITTE), project: ziel, future: future.slice(1) };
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

/** Whether the user has taken back what a command has written so far. */
export const zurueckgenommen = ({ project }: Verlauf, lauf: Befehlslauf): boolean =>
  lauf.begonnen && !enthaelt(project, lauf);

/** Whether any state has the results of a command: not once the user took it back and went on without it. */
export function enthalten({ past, project, future }: Verlauf, lauf: Befehlslauf): boolean {
  return [project, ...past, ...future].some((projekt) => enthaelt(projekt, lauf));
}

/** Adds to the step of a command, wherever it stands by now; later steps stay on top of it. */
export function nachgereicht({ past, project, future }: Verlauf, lauf: Befehlslauf, regel: Regel): Verlauf {
  const schreiben = fuerViele(regel, lauf);
  const dazu = (projekt: Projekt) =>
    enthaelt(projekt, lauf) ? abgeleitet(schreiben(projekt), projekt) : projekt;
  return { past: past.map(dazu), project: dazu(project), future: future.map(dazu) };
}

/**
 * Makes the step of such a command. With `unter` it goes under the last one, which is still being written. Steps
 * that were taken back can still be repeated.
 */
export function eingeschoben(
  { past, project, future }: Verlauf,
  lauf: Befehlslauf,
  regel: Regel,
  unter: boolean,
): Verlauf {
  const schreiben = fuerViele(regel, lauf);
  const neu = (projekt: Projekt) => abgeleitet(schreiben(projekt), projekt, lauf);
  const vorher = unter ? past.at(-1) : undefined;
  return {
    past: [...past, vorher ? neu(vorher) : project].slice(-MAX_SCHRITTE),
    project: neu(project),
    future: future.map(neu),
  };
}
