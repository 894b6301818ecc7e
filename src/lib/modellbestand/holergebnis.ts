import type { Fortschritt } from '../ergebnis.ts';

/** How the fetch of a model ended. */
export type Holergebnis =
  | {
      ok: true;
      /** Files that were downloaded. */
      geholt: number;
      /** The model was complete before. */
      schonDa?: true;
    }
  | { ok: false; geholt: number; grund: string };

/** How far the fetch of a model is. */
export interface Holfortschritt extends Fortschritt {
  modell: string;
}
