import { freeze } from 'immer';
import { createStore } from 'zustand/vanilla';
import { ordnerAktionen } from '../aktionen/ordner.ts';
import { type Schreibweg, schreibwegAnlegen } from './schreibweg.ts';
import { anfangszustand, type Editorzustand } from './zustand.ts';

/**
 * The action groups, one file each in `aktionen/`. A group is a function that takes the write path and
 * gives its actions. An action reads the state once (`lesen`), lets rules of `src/lib` decide on those
 * plain records, writes once (`commit`) and reports in the status line (`setzen`). Inside a recipe,
 * only write: a rule that walks all clips belongs before it, where the lists are plain and cached.
 */
function alleAktionen(weg: Schreibweg) {
  return {
    ...ordnerAktionen(weg),
  };
}

export type Editoraktionen = ReturnType<typeof alleAktionen> &
  ReturnType<typeof schreibwegAnlegen>['verlauf'];

/** State and actions of the editor window. */
export type EditorStore = Editorzustand & Editoraktionen;

/** A store of its own; tests make one each. */
export function neuerEditorStore() {
  return createStore<EditorStore>()((set, get) => {
    const { weg, verlauf } = schreibwegAnlegen(set, get);
    return { ...freeze(anfangszustand(), true), ...verlauf, ...alleAktionen(weg) };
  });
}

/** The store of this window. */
export const editorStore = neuerEditorStore();
