import { createStore } from 'zustand/vanilla';

/** Files of the last import that couldn't be read: their names by the reason. */
type Unlesbare = ReadonlyMap<string, readonly string[]>;

/** They stay here until the user has seen them: nothing in the project tells which they were. */
export const unlesbareStore = createStore<{ marke: symbol | null; gruende: Unlesbare }>()(() => ({
  marke: null,
  gruende: new Map(),
}));
