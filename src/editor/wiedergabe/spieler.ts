import { editorStore } from '../store/store.ts';

/**
 * Plays the open timeline. While one is registered it alone writes `playing`; without one nothing plays, whatever
 * is pressed, so that background work never yields to a film that doesn't run.
 */
export interface Spieler {
  abspielen(): void;
  anhalten(): void;
}

let angemeldet: Spieler | null = null;

/** Registers the player; gives the way to take it away, which also stops it. */
export function spielerAnmelden(spieler: Spieler): () => void {
  angemeldet?.anhalten();
  angemeldet = spieler;
  return () => {
    spieler.anhalten();
    if (angemeldet === spieler) angemeldet = null;
  };
}

export const abspielen = () => angemeldet?.abspielen();
export const anhalten = () => angemeldet?.anhalten();
export const abspielenUmschalten = () => (editorStore.getState().playing ? anhalten() : abspielen());
